import { lookUp } from '@/core/texts/labels'
import { AppCardStatus, type AppCardStatusTone } from '@/ui/cards/app-card-details'

interface SeverityLook {
  label: string
  tone: AppCardStatusTone
  colour: string
}

const looks: Record<string, SeverityLook> = {
  CRITICAL: { label: 'حرجة', tone: 'error', colour: 'text-danger' },
  HIGH: { label: 'عالية', tone: 'warning', colour: 'text-warning' },
  MEDIUM: { label: 'متوسطة', tone: 'info', colour: 'text-info' },
  LOW: { label: 'منخفضة', tone: 'success', colour: 'text-success' },
}

export const severityLook = (severity: string): SeverityLook =>
  lookUp(looks, severity) ?? { label: 'معلومات', tone: 'neutral', colour: 'text-muted' }

export const severityChoices = Object.entries(looks).map(([value, { label }]) => ({ value, label }))

export function SeverityBadge({ severity }: { severity: string }) {
  const { label, tone } = severityLook(severity)
  return <AppCardStatus label={label} tone={tone} />
}
