import { useState } from 'react'
import { AppConfig } from '@/core/config'
import { firstText, type JsonMap } from '@/core/read/read'
import type { CustomerIdentityModel } from '@/data/profile/account-models'
import { profileRepository } from '@/data/profile/profile-repository'
import { useAction } from '@/shell/saving/use-action'
import { showSnack } from '@/ui/feedback/snack'
import { proofTarget } from './account-rules'

/** Outside production the server tells the code itself. */
export function codeSentText(reply: JsonMap, beforeCode = 'تم إرسال الرمز. رمز التطوير: ') {
  const code = AppConfig.env !== 'production' && firstText(reply, 'dev_otp_code')
  return code ? beforeCode + code : 'تم إرسال رمز التحقق'
}

/** The one-time code by which an account without a password proves a sensitive step. */
export function useProofCode(identity: CustomerIdentityModel, beforeCode?: string) {
  const [sent, setSent] = useState(false)
  const target = proofTarget(identity)
  const request = useAction(
    () => profileRepository.requestIdentityVerification({ ...target, operation: 'SENSITIVE_ACTION' }),
    { done: reply => codeSentText(reply, beforeCode), onDone: () => setSent(true), stale: [] },
  )
  const send = () => (target.value ? request.run() : showSnack('يجب توثيق الهاتف أو البريد أولًا'))
  return { sent, busy: request.busy, send }
}
export type ProofCode = ReturnType<typeof useProofCode>
