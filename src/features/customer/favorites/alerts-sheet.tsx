import { useState } from 'react'
import { formatNumber, parseTypedNumber } from '@/core/format/number'
import { currentEntry } from '@/core/routes/go'
import type { FavoriteListingPreferences } from '@/data/favorites/favorites-models'
import { customerFavoritesRepository } from '@/data/favorites/favorites-repository'
import { type ListingSummary, priceToPay } from '@/data/marketplace/listing-summary'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppTextField } from '@/ui/fields/app-text-field'
import { AppSwitchRow } from '@/ui/fields/toggles'

interface Wishes {
  notifyPriceDrop: boolean
  notifyBackInStock: boolean
  /** As it was typed. */
  targetPrice: string
}

/** Asks when the customer wants to hear of a saved part. What could not be saved stands there again. */
export function useAlerts() {
  const save = useAction(
    (id: string, { targetPrice, ...wishes }: Wishes) =>
      customerFavoritesRepository.updateListingFavoritePreferences(id, {
        ...wishes,
        targetPrice: parseTypedNumber(targetPrice),
      }),
    { done: 'تم حفظ تنبيهات المفضلة' },
  )
  const edit = async (listing: ListingSummary, preferences: FavoriteListingPreferences) => {
    const { name } = currentEntry()
    const targetPrice = formatNumber(preferences.targetPrice ?? priceToPay(listing))
    let wishes: Wishes | undefined = { ...preferences, targetPrice }
    do {
      wishes = await ask(AlertsSheet, { wishes })
    } while (wishes && !(await save.run(listing.id, wishes)) && name === currentEntry().name)
  }
  return { edit, busyWith: save.busyWith }
}

function AlertsSheet({ wishes, answer }: { wishes: Wishes } & Asked<Wishes>) {
  const [now, setNow] = useState(wishes)
  const change = (changes: Partial<Wishes>) => setNow({ ...now, ...changes })
  return (
    <AppDialog
      kind="sheet"
      title="تنبيهات القطعة"
      onDismiss={() => answer()}
      onSubmit={() => answer(now)}
      actions={<AppButton type="submit" label="حفظ التنبيهات" />}
    >
      <div className="grid grid-cols-1 gap-2">
        <AppSwitchRow
          label="تنبيه عند انخفاض السعر"
          checked={now.notifyPriceDrop}
          onChange={notifyPriceDrop => change({ notifyPriceDrop })}
        />
        <AppTextField
          label="السعر المستهدف"
          keyboard="decimal"
          allow={/[\d٠-٩۰-۹.,٫٬]/}
          value={now.targetPrice}
          onChange={targetPrice => change({ targetPrice })}
        />
        <AppSwitchRow
          label="تنبيه عند عودة القطعة للمخزون"
          checked={now.notifyBackInStock}
          onChange={notifyBackInStock => change({ notifyBackInStock })}
        />
      </div>
    </AppDialog>
  )
}
