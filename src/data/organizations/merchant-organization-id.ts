import type { ApiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { firstCode, firstText, toMap, toMaps } from '@/core/read/read'

/** The signed-in person's store. Asked anew each time: the client's read cache makes one request of a burst. */
export async function getMerchantOrganizationId(api: ApiClient) {
  const reply = await api.get(ApiEndpoints.myOrganizations)
  const store = toMaps(toMap(reply.data).data).find(one => firstCode(one, 'organization_type') === 'MERCHANT')
  return (store && firstText(store, 'id')) || null
}

export async function requireMerchantOrganizationId(api: ApiClient) {
  const id = await getMerchantOrganizationId(api)
  if (!id) throw new Error('هذا الحساب غير مرتبط بمتجر')
  return id
}
