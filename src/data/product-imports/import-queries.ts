import { queryOptions } from '@tanstack/react-query'
import { productImportsRepository } from './product-imports-repository'
import { storeImportJobsRepository } from './store-import-jobs-repository'

/** The jobs of all the person's organisations. */
export const productImportJobsQuery = () =>
  queryOptions({ queryKey: ['product-imports', 'mine'], queryFn: () => productImportsRepository.getJobs() })

export const storeImportJobsQuery = () =>
  queryOptions({ queryKey: ['product-imports', 'store'], queryFn: () => storeImportJobsRepository.getImportJobs() })

export const importRowsQuery = (jobId: string) =>
  queryOptions({
    queryKey: ['product-imports', 'rows', jobId],
    queryFn: () => productImportsRepository.getRows(jobId),
  })
