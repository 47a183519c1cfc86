import type { ReactNode } from 'react'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import type { PageData } from '@/shell/page/use-page-data'
import { AppIconButton } from '@/ui/buttons/app-button'
import CloseIcon from '~icons/material-symbols/close-rounded'

export interface BranchFrameProps {
  title: string
  page: PageData<unknown>
  footer?: ReactNode
  children?: ReactNode
}

export function BranchFrame({ title, page, footer, children }: BranchFrameProps) {
  return (
    <DashboardShell
      sections
      title={title}
      subtitle="بيانات الفرع، الخدمات، الموقع، وأوقات العمل"
      actions={<AppIconButton icon={CloseIcon} label="إغلاق" href="/merchant/branches" />}
      footer={footer}
    >
      <PageState of={page} errorTitle="تعذر تحميل بيانات الفرع">
        {() => children}
      </PageState>
    </DashboardShell>
  )
}
