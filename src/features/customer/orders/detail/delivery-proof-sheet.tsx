import type { DeliveryProof } from '@/data/orders/delivery/delivery-proof'
import { friendlyDate } from '@/data/orders/order-date'
import { deliveryProofQuery } from '@/data/orders/orders-queries'
import { showSecureFilePreview } from '@/shell/files/show-secure-file-preview'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import EyeIcon from '~icons/material-symbols/visibility-outline-rounded'

export const showDeliveryProof = (orderId: string) => ask(DeliveryProofSheet, { orderId })

function DeliveryProofSheet({ orderId, answer }: { orderId: string } & Asked<void>) {
  const proof = usePageData(deliveryProofQuery(orderId))
  return (
    <AppDialog kind="sheet" title="إثبات التسليم الآمن" onDismiss={() => answer()}>
      <PageState of={proof} errorTitle="تعذر تحميل إثبات التسليم">
        {({ file, ...told }) => (
          <>
            <AppFacts
              facts={[
                ['المستلم', told.recipientName],
                ['وقت التسليم', friendlyDate(told.deliveredAt)],
                ['طريقة الإثبات', told.method],
                ifAny('التوقيع', told.signatureName),
                file !== null && ['ملف الإثبات', file.name || 'ملف محمي'],
              ]}
            />
            {file && <ProofFile file={file} />}
          </>
        )}
      </PageState>
    </AppDialog>
  )
}

function ProofFile({ file }: { file: NonNullable<DeliveryProof['file']> }) {
  const { name, mimeType, dataUrl, accessUrl } = file
  const preview = () =>
    showSecureFilePreview({ title: 'إثبات التسليم', fileName: name || 'delivery-proof', mimeType, dataUrl })
  return (
    <div className="grid gap-3">
      <p className="text-sm text-muted">ملف إثبات التسليم محفوظ بشكل محمي، ويظهر فقط للحساب المخول.</p>
      {dataUrl && <AppButton outlined icon={EyeIcon} label="عرض ملف الإثبات" onPress={preview} />}
      {accessUrl && (
        <>
          <bdi className="line-clamp-2 text-sm break-all select-all">{accessUrl}</bdi>
          <AppCopyButton
            named
            outlined
            text={accessUrl}
            label="نسخ الرابط المؤقت"
            done="تم نسخ رابط إثبات التسليم المؤقت"
          />
        </>
      )}
    </div>
  )
}
