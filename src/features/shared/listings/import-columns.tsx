import { importColumns } from '@/data/product-imports/import-job'

/** Beside an upload: how the first line of the file must name its columns. */
export const ImportColumns = () => (
  <div className="rounded-field bg-sunken px-3 py-2 text-sm">
    <p className="font-bold">أسماء الأعمدة في السطر الأول من الملف:</p>
    <dl className="flex flex-wrap gap-x-4">
      {importColumns.map(({ name, meaning }) => (
        <div key={name} className="flex flex-wrap gap-x-1.5">
          <dt>
            <bdi className="font-mono">{name}</bdi>
          </dt>
          <dd className="text-muted">{meaning}</dd>
        </div>
      ))}
    </dl>
  </div>
)
