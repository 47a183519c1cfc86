import { isStopped, shipmentStageIndex, shipmentStatusLabel } from '@/data/merchant/shipments/shipment-status'
import { StageBar } from '../orders/stage-bar'

const stages = ['إنشاء', 'إسناد', 'استلام', 'في الطريق', 'تسليم']

export function ShipmentStageTimeline({ status }: { status: string }) {
  const stopped = isStopped(status)
  return (
    <div className="grid grid-cols-1 gap-1">
      {stopped && <p className="text-sm font-bold text-danger">تم إيقاف مسار الشحنة: {shipmentStatusLabel(status)}</p>}
      <StageBar label="مراحل الشحنة" stages={stages} current={shipmentStageIndex(status)} stopped={stopped} />
    </div>
  )
}
