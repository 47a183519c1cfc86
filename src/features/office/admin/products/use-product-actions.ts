import { counted } from '@/core/format/counted'
import type { AdminProduct } from '@/data/admin/products/admin-product'
import { adminProductsQuery } from '@/data/admin/products/admin-products-queries'
import { adminProductsRepository } from '@/data/admin/products/admin-products-repository'
import { withSaved } from '@/data/admin/products/product-form'
import { productTitle } from '@/data/admin/products/product-labels'
import { productStoreName } from '@/data/admin/products/provider-choices'
import { queryClient } from '@/data/query/query-client'
import { useAction } from '@/shell/saving/use-action'
import { ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { someOf } from '../some-of'
import { AdminProductFormPage } from './admin-product-form-page'

/** What the server has accepted shows at once; the long list takes seconds to come again. */
const changeList = (change: (products: AdminProduct[]) => AdminProduct[]) =>
  queryClient.setQueryData(adminProductsQuery().queryKey, products => products && change(products))

const dropFromList = (ids: string[]) => changeList(all => all.filter(product => !ids.includes(product.id)))

/** When some are left it is a failure, which is told even to somebody who has moved on. */
async function deleteAll(ids: string[]) {
  const deleted = await adminProductsRepository.deleteAdminProducts(ids)
  dropFromList(deleted)
  if (deleted.length < ids.length)
    throw new Error(
      `تم حذف ${counted(deleted.length, 'منتج', 'منتجات')}، وتعذر حذف ${counted(ids.length - deleted.length, 'منتج', 'منتجات')}`,
    )
  return deleted.length
}

const lookIn = 'قائمة المنتجات'

/** Who can no longer sell them, those with the most first. */
function sellersOf(products: readonly AdminProduct[]) {
  const counts = new Map<string, number>()
  for (const { raw } of products) counts.set(productStoreName(raw), (counts.get(productStoreName(raw)) ?? 0) + 1)
  const sellers = [...counts].sort(([, one], [, other]) => other - one)
  const names = sellers.map(([name, count]) => (products.length > 1 ? `${name} (${count})` : name))
  return `يتوقف بيعه لدى: ${someOf(names)}.`
}

export type ProductActions = ReturnType<typeof useProductActions>

export function useProductActions() {
  const remove = useAction((id: string) => adminProductsRepository.deleteAdminProduct(id), {
    done: 'تم حذف المنتج',
    fallback: 'تعذر حذف المنتج',
    lookIn,
    onDone: (_result, id) => dropFromList([id]),
  })
  const removeAll = useAction(deleteAll, {
    done: count => `تم حذف ${counted(count, 'منتج مطابق للفلاتر', 'منتجات مطابقة للفلاتر')}`,
    lookIn,
  })

  return {
    isDeleting: remove.busyWith,
    isDeletingAll: removeAll.busy,

    async openForm(product?: AdminProduct) {
      if (removeAll.busy) return
      const saved = await ask(AdminProductFormPage, { product })
      if (saved) changeList(all => withSaved(all, saved, product?.id))
    },

    async archiveProduct(product: AdminProduct) {
      const sure = await confirm({
        title: 'حذف المنتج',
        message: `هل تريد حذف "${productTitle(product)}"؟ سيتم إخفاؤه من السوق مع بقاء أثره في الطلبات السابقة وسجل التدقيق.\n\n${sellersOf([product])}`,
        confirmLabel: 'حذف',
        danger: true,
      })
      if (sure) await remove.run(product.id)
    },

    async deleteFilteredProducts(products: readonly AdminProduct[]) {
      const sure = await confirm({
        title: 'حذف المنتجات حسب الفلترة',
        message: `سيتم حذف ${counted(products.length, 'منتج مطابق للفلاتر', 'منتجات مطابقة للفلاتر')} الحالية فقط، ولن يتم حذف المنتجات غير الظاهرة في هذه القائمة. هل تريد المتابعة؟\n\n${sellersOf(products)}`,
        confirmLabel: 'حذف المطابق فقط',
        danger: true,
      })
      if (sure) await removeAll.run(products.map(product => product.id))
    },
  }
}
