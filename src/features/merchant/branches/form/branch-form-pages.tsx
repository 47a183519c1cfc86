import { citiesQuery } from '@/data/locations/locations-queries'
import { editBranchQuery } from '@/data/merchant/branches/branches-queries'
import { merchantOrganizationQuery } from '@/data/organizations/merchant-organization-query'
import { useSources } from '@/shell/page/use-sources'
import { useBranchScope } from '@/shell/rights/use-rights'
import { AppEmptyState } from '@/ui/feedback/states'
import LockIcon from '~icons/material-symbols/lock-outline'
import { BranchForm } from './branch-form'
import { BranchFrame } from './branch-frame'

export function CreateMerchantBranchPage() {
  const page = useSources({ store: merchantOrganizationQuery(), cities: citiesQuery() }, { needs: ['store', 'cities'] })
  const frame = { title: 'إضافة فرع جديد', page }
  return page.data ? <BranchForm frame={frame} {...page.data} /> : <BranchFrame {...frame} />
}

export function MerchantBranchEditLoaderPage({ id }: { id: string }) {
  const page = useSources({ found: editBranchQuery(id), cities: citiesQuery() }, { needs: ['found', 'cities'] })
  const scope = useBranchScope(page.data?.found.store.branches)
  const frame = { title: 'تعديل الفرع', page }
  if (!page.data) return <BranchFrame {...frame} />
  const { store, branch } = page.data.found
  if (branch && scope.manages(branch.id, branch.publicId))
    return <BranchForm key={branch.id} frame={frame} store={store} branch={branch} cities={page.data.cities} />
  return (
    <BranchFrame {...frame}>
      <AppEmptyState
        icon={LockIcon}
        title="لا تملك صلاحية تعديل هذا الفرع"
        message="تحقق من الحساب أو اختر فرعًا مرتبطًا بصلاحياتك."
      />
    </BranchFrame>
  )
}
