import type { ReactNode } from 'react'
import { citiesQuery } from '@/data/locations/locations-queries'
import { editBranchQuery } from '@/data/merchant/branches/branches-queries'
import { merchantOrganizationQuery } from '@/data/organizations/organizations-queries'
import { MerchantManagementScaffold } from '@/shell/consoles/merchant-scaffold'
import { PageState } from '@/shell/page/page-state'
import { useSources } from '@/shell/page/use-sources'
import { useBranchScope } from '@/shell/rights/use-rights'
import { AppIconButton } from '@/ui/buttons/app-button'
import { AppEmptyState } from '@/ui/feedback/states'
import CloseIcon from '~icons/material-symbols/close-rounded'
import LockIcon from '~icons/material-symbols/lock-outline'
import { BranchForm } from './branch-form'

const errorTitle = 'تعذر تحميل بيانات الفرع'

export function CreateMerchantBranchPage() {
  const page = useSources({ store: merchantOrganizationQuery(), cities: citiesQuery() }, { needs: ['store', 'cities'] })
  return (
    <Frame title="إضافة فرع جديد">
      <PageState of={page} errorTitle={errorTitle}>
        {sources => <BranchForm {...sources} />}
      </PageState>
    </Frame>
  )
}

export function MerchantBranchEditLoaderPage({ id }: { id: string }) {
  const page = useSources({ found: editBranchQuery(id), cities: citiesQuery() }, { needs: ['found', 'cities'] })
  const scope = useBranchScope(page.data?.found.store.branches)
  return (
    <Frame title="تعديل الفرع">
      <PageState of={page} errorTitle={errorTitle}>
        {({ found: { store, branch }, cities }) =>
          branch && scope.manages(branch.id, branch.publicId) ? (
            <BranchForm key={branch.id} store={store} branch={branch} cities={cities} />
          ) : (
            <AppEmptyState
              icon={LockIcon}
              title="لا تملك صلاحية تعديل هذا الفرع"
              message="تحقق من الحساب أو اختر فرعًا مرتبطًا بصلاحياتك."
            />
          )
        }
      </PageState>
    </Frame>
  )
}

function Frame({ title, children }: { title: string; children: ReactNode }) {
  return (
    <MerchantManagementScaffold
      title={title}
      subtitle="بيانات الفرع، الخدمات، الموقع، وأوقات العمل"
      actions={<AppIconButton icon={CloseIcon} label="إغلاق" href="/merchant/branches" />}
    >
      {children}
    </MerchantManagementScaffold>
  )
}
