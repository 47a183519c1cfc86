import type { AccountDeletionStatusModel, CustomerIdentityModel } from '@/data/profile/account-models'
import { accountDeletionQuery, identityQuery } from '@/data/profile/profile-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { useSources } from '@/shell/page/use-sources'
import { useProofCode } from '../use-proof-code'
import { PendingRequest } from './pending-request'
import { RequestForm } from './request-form'

export function AccountDeletionPage() {
  const page = useSources(
    { identity: identityQuery(), status: accountDeletionQuery() },
    { needs: ['identity', 'status'] },
  )
  return (
    <AppScaffold title="حذف الحساب">
      <PageState of={page}>{data => <Deletion {...data} />}</PageState>
    </AppScaffold>
  )
}

/** Each step has its own fields, so the proof typed for the request cannot also withdraw it. */
function Deletion({ identity, status }: { identity: CustomerIdentityModel; status: AccountDeletionStatusModel }) {
  const code = useProofCode(identity)
  const Step = status.isPending ? PendingRequest : RequestForm
  return (
    <div className="mx-auto grid max-w-2xl grid-cols-1 gap-3">
      <Step identity={identity} status={status} code={code} />
    </div>
  )
}
