import { choicesOf } from '@/core/texts/labels'
import { showChangedNode } from '@/data/admin/vehicle-catalog/admin-vehicle-catalog-queries'
import { adminVehicleCatalogRepository } from '@/data/admin/vehicle-catalog/admin-vehicle-catalog-repository'
import {
  type AdminVehicleCatalogNode,
  type AdminVehicleCatalogSnapshot,
  type CatalogLevel,
  fuelTypes,
  namesById,
  transmissionTypes,
} from '@/data/admin/vehicle-catalog/catalog-node'
import { type NodeForm, nodeChecks, nodeForm, nodeOf, saveNode } from '@/data/admin/vehicle-catalog/node-form'
import { personalDraft } from '@/data/auth/personal-draft'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { type Fields, useFields } from '@/ui/fields/use-fields'
import { keptWith } from '../kept-with'
import { levels, switchingOff } from './levels'

interface NodeDialogProps {
  level: CatalogLevel
  catalog: AdminVehicleCatalogSnapshot
  /** Without it a new one is added. */
  node?: AdminVehicleCatalogNode
}

export function NodeDialog({ level, catalog, node, answer }: NodeDialogProps & Asked<true>) {
  const texts = levels[level]
  const makeNames = namesById(level === 'variants' ? catalog.makes : [])
  const parents = (texts.parent ? catalog[texts.parent.level] : []).map(({ id, parentId, nameAr }) => ({
    value: id,
    label: [makeNames.get(parentId), nameAr].filter(Boolean).join(' — '),
  }))
  const start = nodeForm(node, parents[0]?.value)
  const draft = personalDraft<NodeForm>(`brintova.new-vehicle.${level}`)
  const form = useFields(start, nodeChecks(level), {
    draft: node ? undefined : keptWith({ parentId: start.parentId }, draft),
  })

  async function send(values: NodeForm, changes: Partial<NodeForm>) {
    await saveNode(adminVehicleCatalogRepository, level, values, node, changes)
    if (node) showChangedNode(level, node.id, nodeOf(values))
  }

  return (
    <FormDialog
      title={node ? texts.edit : texts.add}
      form={form}
      send={send}
      done={node ? texts.edited : texts.added}
      lookIn={`قائمة ${texts.label}`}
      answer={answer}
    >
      {texts.parent && <AppDropdown label={texts.parent.label} choices={parents} {...form.field('parentId')} />}
      <AppTextField label={texts.nameAr} {...form.field('nameAr')} />
      <AppTextField label={texts.nameEn} {...form.field('nameEn')} />
      {level === 'variants' && <VariantFields form={form} start={nodeForm(node)} />}
      <AppSwitchRow
        label="نشط"
        help={node?.isActive && !form.values.isActive && switchingOff(catalog, level, node)}
        {...form.toggle('isActive')}
      />
    </FormDialog>
  )
}

function VariantFields({ form, start }: { form: Fields<NodeForm>; start: NodeForm }) {
  const coded = (name: 'fuelType' | 'transmissionType', labels: Record<string, string>) => {
    const stored = start[name]
    const all = stored && !labels[stored] ? { ...labels, [stored]: stored } : labels
    const choices = choicesOf(all)
    return { ...form.choice(name), choices, hint: 'غير محدد', clearable: true }
  }
  return (
    <div className="grid grid-cols-2 items-start gap-x-3 gap-y-4">
      <AppTextField label="من سنة *" keyboard="number" {...form.field('yearFrom')} />
      <AppTextField label="إلى سنة (اختياري)" keyboard="number" {...form.field('yearTo')} />
      <AppTextField label="رمز المحرك" keyboard="reference" {...form.field('engineCode')} />
      <AppTextField label="حجم المحرك" keyboard="reference" {...form.field('engineSize')} />
      <AppDropdown label="نوع الوقود" {...coded('fuelType', fuelTypes)} />
      <AppDropdown label="ناقل الحركة" {...coded('transmissionType', transmissionTypes)} />
    </div>
  )
}
