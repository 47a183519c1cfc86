import { formatNumber, parseTypedNumber } from '@/core/format/number'
import type { FavoriteListingPreferences } from '@/data/favorites/favorites-models'
import { customerFavoritesRepository } from '@/data/favorites/favorites-repository'
import { type ListingSummary, priceToPay } from '@/data/marketplace/listing-summary'
import { FormDialog } from '@/shell/saving/form-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number, optional } from '@/ui/fields/checks'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'

interface AlertsProps {
  listing: ListingSummary
  preferences: FavoriteListingPreferences
}

const offered = ['targetPrice'] as const

/** Asks when the customer wants to hear of a saved part. */
export const editAlerts = (question: AlertsProps) => ask<AlertsProps, true>(AlertsSheet, question)

function AlertsSheet({ listing, preferences, answer }: AlertsProps & Asked<true>) {
  const { notifyPriceDrop, notifyBackInStock, targetPrice } = preferences
  const form = useFields(
    { notifyPriceDrop, notifyBackInStock, targetPrice: formatNumber(targetPrice ?? priceToPay(listing)) },
    { targetPrice: optional(number({ min: 0 })) },
  )
  return (
    <FormDialog
      title="تنبيهات القطعة"
      about={listing.id}
      form={form}
      send={({ targetPrice, ...wishes }, changes) =>
        customerFavoritesRepository.updateListingFavoritePreferences(
          listing.id,
          { ...wishes, targetPrice: parseTypedNumber(targetPrice) },
          // The first time, the price that is offered here is accepted with the rest.
          [...(Object.keys(changes) as (keyof typeof changes)[]), ...(preferences.targetPrice === null ? offered : [])],
        )
      }
      done="تم حفظ تنبيهات المفضلة"
      lookIn="المفضلة"
      submitLabel="حفظ التنبيهات"
      answer={answer}
    >
      <AppSwitchRow label="تنبيه عند انخفاض السعر" {...form.toggle('notifyPriceDrop')} />
      <AppTextField label="السعر المستهدف" keyboard="decimal" allow={/[\d٠-٩۰-۹.,٫٬]/} {...form.field('targetPrice')} />
      <AppSwitchRow label="تنبيه عند عودة القطعة للمخزون" {...form.toggle('notifyBackInStock')} />
    </FormDialog>
  )
}
