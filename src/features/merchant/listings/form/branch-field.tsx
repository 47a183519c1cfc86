import { listingBranchesQuery } from '@/data/merchant/listings/listings-queries'
import { usePageData } from '@/shell/page/use-page-data'
import { useBranchScope } from '@/shell/rights/use-rights'
import { AppButton } from '@/ui/buttons/app-button'
import { useListingRights } from '../use-listing-rights'
import { AsyncDropdown } from './async-dropdown'
import { chosenBranch, type ListingForm } from './listing-values'

/** The branches that the person may put a listing in, and the one that `branchId` means. */
export function useListingBranch(branchId = '') {
  const all = usePageData(listingBranchesQuery())
  const scope = useBranchScope(undefined)
  const data = all.data?.filter(({ ids }) => scope.manages(...ids))
  return { branches: { ...all, data }, branch: chosenBranch(data, branchId) }
}

interface BranchFieldProps {
  form: ListingForm
  label?: string
  failure?: string
  /** For an employee without a branch. */
  unassigned?: string
}

export function BranchField({
  form,
  label = 'الفرع *',
  failure = 'تعذر تحميل الفروع، أعد المحاولة',
  unassigned = 'لا يوجد فرع مسند لحسابك. اطلب من مالك المتجر أن يسند إليك فرعًا، ثم سجّل الدخول مجددًا.',
}: BranchFieldProps) {
  const { branches, branch } = useListingBranch(form.values.branchId)
  const { isLimited } = useListingRights()
  const empty = isLimited ? unassigned : 'يجب إضافة فرع قبل إضافة المنتجات'
  return (
    <>
      <AsyncDropdown
        label={label}
        of={branches}
        failure={failure}
        empty={empty}
        {...form.choice('branchId')}
        value={branch?.id}
        onChange={id => form.set({ branchId: id ?? '', cityId: chosenBranch(branches.data, id ?? '')?.cityId ?? null })}
      />
      {!isLimited && branches.data?.length === 0 && (
        <AppButton outlined label="إضافة فرع" href="/merchant/branches/create" />
      )}
    </>
  )
}
