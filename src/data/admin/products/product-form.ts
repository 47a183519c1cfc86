import { parseTypedNumber } from '@/core/format/number'
import { nothingLeft } from '@/core/http/body'
import { imageBlock } from '@/data/marketplace/listing/listing-description'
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

/**
 * An edit has only what was changed: sales go on while the form is open, and so do its store and other clerks. `changes`
 * also names what an earlier try has sent and was put back since.
 */
export function productPayload(
  values: ProductValues,
  provider: ProviderChoice,
  product?: AdminProduct,
  changes: Partial<ProductValues> = {},
) {
  // The picture itself has been uploaded before.
  const { provider: _, title: typedTitle, sku, price, quantity, lowStock, description, ...more } = values
  const { status, condition, imageUrl, picture: __, ...rest } = more
  const before = productValues(product)
  const isUntouched = (name: keyof ProductValues) =>
    product !== undefined && values[name] === before[name] && !(name in changes)
  const ifChanged = <Value>(name: keyof ProductValues, value: Value) => (isUntouched(name) ? undefined : value)
  const hadBranch = product && providerChoiceFromProduct(product.raw)?.branchId
  const branchId = ifChanged('provider', provider.branchId || (hadBranch ? null : undefined))
  const title = ifChanged('title', typedTitle.trim())
  // The pictures inside a description are not in the field; they go back behind the text.
  const blocks = product?.description.match(imageBlock) ?? []
  const keepsBlocks = isUntouched('imageUrl') || !blocks.length
  return {
    ...nothingLeft(rest),
    organizationId: ifChanged('provider', provider.organizationId),
    organizationPublicId: ifChanged('provider', provider.organizationId),
    branchId,
    organizationBranchId: branchId,
    nameAr: title,
    title,
    sku: ifChanged('sku', sku.trim()),
    unitPrice: ifChanged('price', parseTypedNumber(price)),
    availableQuantity: ifChanged('quantity', parseTypedNumber(quantity)),
    lowStockThreshold: ifChanged('lowStock', parseTypedNumber(lowStock) ?? usualLowStock),
    status: ifChanged('status', status || undefined),
    condition: ifChanged('condition', condition || undefined),
    description:
      keepsBlocks && isUntouched('description')
        ? undefined
        : [description.trim(), ...(keepsBlocks ? blocks : [])].filter(Boolean).join('\n'),
    imageUrl: ifChanged('imageUrl', imageUrl.trim()),
  }
}

async function upload(repository: AdminProductsRepository, { name, bytes }: PickedFile) {
  const mimeType = `image/${/\.(png|webp)$/i.exec(name.trim())?.[1]?.toLowerCase() ?? 'jpeg'}`
  return repository.uploadAdminProductImage({ bytes, fileName: name, mimeType })
}

/** Stores the picture first; `keep` notes its link in the form, so that a second try sends the same product. */
export async function saveProduct(
  repository: AdminProductsRepository,
  values: ProductValues,
  provider: ProviderChoice,
  product: AdminProduct | undefined,
  keep: (changes: Partial<ProductValues>) => void,
  changes?: Partial<ProductValues>,
) {
  const imageUrl = values.picture ? await upload(repository, values.picture) : values.imageUrl
  if (values.picture) keep({ imageUrl, picture: null })
  const payload = productPayload({ ...values, imageUrl }, provider, product, changes)
  const { raw } = product
    ? await repository.updateAdminProduct(product.id, payload, product)
    : await repository.createAdminProduct(payload)
  const sent = Object.fromEntries(Object.entries(payload).filter(([, value]) => value !== undefined))
  return AdminProduct.fromMap({ ...product?.raw, ...sent, ...raw })
}

/** The list with a saved product in its old place, or at the top when it is new. */
export function withSaved(products: readonly AdminProduct[], saved: AdminProduct, oldId = '') {
  const isIt = ({ id }: AdminProduct) => id !== '' && (id === oldId || id === saved.id)
  return products.some(isIt) ? products.map(one => (isIt(one) ? saved : one)) : [saved, ...products]
}
