import type { JsonMap } from '@/core/read/read'
import { followUp, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { changedFields, hasTaken, wholeRecord } from '@/data/edits'
import { organizationManagementRepository as repository } from '@/data/organizations/organizations-repository'
import { branchBody, describesPlace } from '@/data/organizations/store-bodies'
import { type BranchFormValues, branchIn, branchValues, dayNames, weekIn } from './branch-values'

/** As the server takes them, with the blank ones. */
const bodyOf = (values: BranchFormValues): JsonMap => branchBody({ ...branchIn(values), emptied: () => true })

const place = ['addressLine1', 'latitude', 'longitude'] as const

/** What could not be saved after the branch itself: as the server still holds it, and as it was typed. */
interface Left {
  message: string
  held: Partial<BranchFormValues>
  typed: Partial<BranchFormValues>
}

/**
 * Saves what the person changed in a branch: its fields, then its place and its hours. What others change meanwhile
 * stands. Throws when the fields are not stored; what follows them cannot fail the save any more.
 */
export async function saveBranchEdit(
  organizationId: string,
  branchId: string,
  changes: Partial<BranchFormValues>,
): Promise<Left | null> {
  const read = async () => branchValues(await repository.getBranch(branchId, organizationId))
  const held = await read()
  const values = { ...held, ...changes }
  const fields = changedFields(bodyOf(held), bodyOf(values))
  if (Object.keys(fields).length)
    await writeOrConfirm(
      () => repository.updateBranch(organizationId, branchId, fields),
      async () => hasTaken(bodyOf(await read()), fields, bodyOf(held)),
    )

  const { addressLine1, cityId, latitude, longitude } = values
  const hasPlace = latitude !== null && longitude !== null && describesPlace(addressLine1)
  const days = dayNames.filter(name => name in changes)
  const steps = [
    hasPlace &&
      place.some(name => name in changes) && {
        title: 'موقعه',
        names: place,
        save: () => repository.updateMerchantBranchLocation({ addressLine1, branchId, cityId, latitude, longitude }),
      },
    days.length > 0 && {
      title: 'أوقات العمل',
      names: dayNames,
      save: () =>
        repository.updateBranchBusinessHours(
          branchId,
          wholeRecord(read, values, days, { toBody: weekIn }),
          organizationId,
        ),
    },
  ].filter(step => step !== false)

  const left: Left = { message: '', held: {}, typed: {} }
  for (const { title, names, save } of steps) {
    const reason = await followUp(save())
    if (!reason) continue
    left.message ||= `حُفظ الفرع، لكن تعذر حفظ ${title}: ${reason}`
    for (const name of names) {
      Object.assign(left.held, { [name]: held[name] })
      if (name in changes) Object.assign(left.typed, { [name]: changes[name] })
    }
  }
  return left.message ? left : null
}
