import { parseTypedNumber } from '@/core/format/number'
import type { JsonMap } from '@/core/read/read'
import { createOnce } from '@/data/create-once'
import { imageBlock } from '@/data/marketplace/listing/listing-description'
import type { OpenTries } from '@/data/open-tries'
import type { PickedFile } from '@/platform/pick-files'
import { AdminProduct, usualLowStock } from './admin-product'
import type { AdminProductsRepository } from './admin-products-repository'
import { type ProviderChoice, providerChoiceFromProduct } from './provider-choices'

const blank = {
  provider: '',
  title: '',
  sku: '',
  price: '',
  quantity: '0',
  lowStock: String(usualLowStock),
  description: '',
  status: 'ACTIVE',
  condition: 'NEW',
  imageUrl: '',
  picture: null as PickedFile | null,
}

export type ProductValues = typeof blank

/** What is stored and nothing else: no price is rounded, and no status, name or provider is made up. */
export function productValues(product?: AdminProduct): ProductValues {
  if (!product) return blank
  return {
    provider: providerChoiceFromProduct(product.raw)?.key ?? '',
    title: product.title,
    sku: product.sku,
    price: String(product.unitPrice ?? ''),
    quantity: String(product.availableQuantity),
    lowStock: String(product.lowStockThreshold ?? ''),
    description: product.description.replace(imageBlock, '').trim(),
    status: product.status,
    condition: product.condition,
    imageUrl: product.imageUrl,
    picture: null,
  }
}

/** A picked file is too large for a draft. The link stays: of the stored picture, or of the one last uploaded. */
export const productDraftOf = ({ picture, ...changes }: Partial<ProductValues>) => changes

export function productPayload(values: ProductValues, provider: ProviderChoice, product?: AdminProduct) {
  const before = productValues(product)
  const isUntouched = (name: keyof ProductValues) => product !== undefined && values[name] === before[name]
  const keepsPicture = isUntouched('imageUrl')
  const hadBranch = product && providerChoiceFromProduct(product.raw)?.branchId
  const branchId = provider.branchId || (hadBranch ? null : undefined)
  // The pictures inside a description are not in the field; they go back behind the text.
  const blocks = keepsPicture ? (product?.description.match(imageBlock) ?? []) : []
  return {
    organizationId: provider.organizationId,
    organizationPublicId: provider.organizationId,
    branchId,
    organizationBranchId: branchId,
    nameAr: values.title.trim(),
    title: values.title.trim(),
    sku: values.sku.trim(),
    unitPrice: parseTypedNumber(values.price),
    // Sales go on while the form is open: sending the old count back would restock what has left.
    availableQuantity: isUntouched('quantity') ? undefined : parseTypedNumber(values.quantity),
    lowStockThreshold: parseTypedNumber(values.lowStock) ?? (isUntouched('lowStock') ? undefined : usualLowStock),
    status: values.status || undefined,
    condition: values.condition || undefined,
    description:
      keepsPicture && isUntouched('description')
        ? product?.description
        : [values.description.trim(), ...blocks].filter(Boolean).join('\n'),
    imageUrl: keepsPicture ? undefined : values.imageUrl.trim(),
  }
}

/** The saving of one opened form: however often it is tried, a picture goes up once and one product is made. */
export function productSaver(repository: AdminProductsRepository, product?: AdminProduct, tries?: OpenTries<JsonMap>) {
  const create = createOnce(
    {
      create: (data, key) => repository.createAdminProduct(data, key),
      correct: (saved, data) =>
        repository
          .updateAdminProduct(saved.id, data)
          .then(({ raw }) => AdminProduct.fromMap({ ...saved.raw, ...data, ...raw })),
    },
    tries,
  )
  const uploaded = new WeakMap<PickedFile, string>()

  async function upload(file: PickedFile) {
    const mimeType = `image/${/\.(png|webp)$/i.exec(file.name.trim())?.[1]?.toLowerCase() ?? 'jpeg'}`
    const url =
      uploaded.get(file) ??
      (await repository.uploadAdminProductImage({ bytes: file.bytes, fileName: file.name, mimeType }))
    uploaded.set(file, url)
    return url
  }

  return async (values: ProductValues, provider: ProviderChoice, onUploaded?: (imageUrl: string) => void) => {
    const imageUrl = values.picture ? await upload(values.picture) : values.imageUrl
    if (values.picture) onUploaded?.(imageUrl)
    const payload = productPayload({ ...values, imageUrl }, provider, product)
    const { raw } = await (product ? repository.updateAdminProduct(product.id, payload) : create(payload))
    const sent = Object.fromEntries(Object.entries(payload).filter(([, value]) => value !== undefined))
    return AdminProduct.fromMap({ ...product?.raw, ...sent, ...raw })
  }
}

/** The list with a saved product in its old place, or at the top when it is new. */
export function withSaved(products: readonly AdminProduct[], saved: AdminProduct, oldId = '') {
  const isIt = ({ id }: AdminProduct) => id !== '' && (id === oldId || id === saved.id)
  return products.some(isIt) ? products.map(one => (isIt(one) ? saved : one)) : [saved, ...products]
}
