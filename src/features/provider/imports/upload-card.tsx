import { useState } from 'react'
import { parseTypedNumber } from '@/core/format/number'
import { branchesQuery, myOrganizationsQuery } from '@/data/organizations/organizations-queries'
import { spreadsheetExtensions } from '@/data/product-imports/import-job'
import { productImportsRepository } from '@/data/product-imports/product-imports-repository'
import { ImportColumns } from '@/features/shared/listings/import-columns'
import { showImportErrors } from '@/features/shared/listings/import-errors'
import { type PickedFile, pickDocument } from '@/platform/pick-files'
import { usePageData } from '@/shell/page/use-page-data'
import { useBranchScope, useOpens } from '@/shell/rights/use-rights'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppNotice } from '@/ui/feedback/app-notice'
import { showSnack } from '@/ui/feedback/snack'
import { AppDropdown, type Choice } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'

const idFrom = (typed: string) => String(parseTypedNumber(typed) ?? typed.trim())
const named = (id: string, name: string) => ({ value: id, label: `${name} (${id})` })
const onlyOne = (choices: Choice<string>[]) => (choices.length === 1 ? (choices[0]?.value ?? '') : '')

const branchesPage = '/organization/branches-employees'

export function UploadCard() {
  const opens = useOpens()
  const [typed, setTyped] = useState({ organization: '', branch: '' })
  const [file, setFile] = useState<PickedFile | null>(null)

  const own = usePageData(myOrganizationsQuery())
  const organizations = (own.data ?? []).map(one => named(one.id, one.displayName))
  const organization = typed.organization || onlyOne(organizations)
  const isOwn = organizations.some(one => one.value === organization)
  const ownBranches = usePageData({ ...branchesQuery(organization), enabled: isOwn })
  const scope = useBranchScope(ownBranches.data)
  const branches = scope.branches.filter(one => scope.manages(one.id)).map(one => named(one.id, one.branchName))
  const branch = typed.branch || onlyOne(branches)

  const upload = useAction(
    (file: PickedFile) =>
      productImportsRepository.upload({ file, organizationId: idFrom(organization), branchId: idFrom(branch) }),
    {
      done: job => `تم رفع الملف. الصفوف الصحيحة: ${job.validRows}، الأخطاء: ${job.invalidRows}`,
      onDone: job => job.invalidRows > 0 && void showImportErrors(job),
      stale: [['product-imports']],
    },
  )

  async function pickFile() {
    const picked = await pickDocument(spreadsheetExtensions).catch(() =>
      showSnack('تعذر قراءة ملف Excel', { tone: 'danger' }),
    )
    if (picked) setFile(picked)
  }

  function send() {
    if (file && organization.trim() && branch.trim()) void upload.run(file)
    else showSnack('أدخل رقم المؤسسة والفرع واختر ملف Excel أولًا')
  }

  return (
    <AppCard className="grid grid-cols-1 gap-3 sm:grid-cols-2">
      <NumberField
        label="رقم المؤسسة"
        loading={own.loading}
        choices={organizations}
        value={organization}
        onChange={organization => setTyped({ organization, branch: '' })}
      />
      <NumberField
        label="رقم الفرع"
        loading={own.loading || ownBranches.loading}
        choices={branches}
        value={branch}
        onChange={branch => setTyped({ ...typed, branch })}
      />
      {isOwn && !ownBranches.data && ownBranches.error && (
        <AppNotice
          live
          tone="danger"
          className="col-span-full"
          actionLabel="إعادة المحاولة"
          onAction={ownBranches.reload}
          busy={ownBranches.reloading}
        >
          تعذر تحميل الفروع.
        </AppNotice>
      )}
      {isOwn && ownBranches.data?.length === 0 && (
        <AppNotice
          tone="warning"
          className="col-span-full"
          actionLabel="إضافة فرع"
          actionHref={opens(branchesPage) ? branchesPage : undefined}
        >
          لا فروع لهذه المؤسسة بعد، والملف يُرفع إلى فرع.
        </AppNotice>
      )}
      <div className="col-span-full">
        <ImportColumns />
      </div>
      <p className="col-span-full text-sm text-muted">
        {file ? (
          <>
            الملف: <bdi>{file.name}</bdi>
          </>
        ) : (
          'لم يتم اختيار ملف'
        )}
      </p>
      <div className="col-span-full flex flex-wrap gap-2 max-sm:*:grow">
        <AppButton outlined={!!file} label="اختيار ملف Excel" onPress={upload.busy ? undefined : pickFile} />
        <AppButton outlined={!file} label="رفع وقراءة" busy={upload.busy} onPress={send} />
      </div>
    </AppCard>
  )
}

interface NumberFieldProps {
  label: string
  choices: Choice<string>[]
  loading: boolean
  value: string
  onChange: (id: string) => void
}

/** Few know these numbers by heart: members choose among their own, and an administrator types any. */
function NumberField({ choices, loading, onChange, ...field }: NumberFieldProps) {
  if (loading) return <AppDropdown {...field} choices={choices} hint="جاري التحميل..." />
  if (!choices.length) return <AppTextField {...field} keyboard="number" onChange={onChange} />
  return <AppDropdown {...field} choices={choices} onChange={id => onChange(id ?? '')} />
}
