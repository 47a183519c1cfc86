import { queryOptions } from '@tanstack/react-query'
import { authController } from '@/data/auth/auth-controller'
import { may } from '@/data/auth/rights/member-scope'
import { importReviewer } from './import-review'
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

export const reviewImport = (jobId: string) =>
  importReviewer.review(jobId, {
    readsListings: may(authController.state, 'merchant.products.view', 'merchant.inventory.view'),
  })

/** Nothing is kept: the branch may have got the same parts meanwhile. */
export const importReviewQuery = (jobId: string) =>
  queryOptions({ queryKey: ['product-imports', 'review', jobId], queryFn: () => reviewImport(jobId), gcTime: 0 })
