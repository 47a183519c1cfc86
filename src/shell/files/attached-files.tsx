import { FileCard } from './file-card'

/** The server names an attachment by its id or by its address. */
export const fileOf = (name: string) => (name.includes('/') ? { url: name } : { id: name })

export function AttachedFiles({ names }: { names: readonly string[] }) {
  if (!names.length) return null
  return (
    <div className="grid grid-cols-1 gap-2">
      <h3 className="text-sm text-muted">المرفقات</h3>
      {names.map((name, index) => (
        <FileCard key={name} file={fileOf(name)} title={`مرفق ${index + 1}`} />
      ))}
    </div>
  )
}
