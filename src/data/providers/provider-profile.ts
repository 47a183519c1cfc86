import { camelKeys, type JsonMap, toCode, toMaps, toTrimmed, toTruth, toWhole } from '@/core/read/read'

/** What a provider tells everybody. Facts that nobody gave are empty texts or null. */
export interface MarketplaceProviderProfile {
  /** The public id, by which it is followed, written to and booked. */
  id: string
  /** The id under which its reviews stand. */
  internalId: string
  name: string
  /** "WORKSHOP" or "MERCHANT" */
  organizationType: string
  providerTypeLabel: string
  serviceLabel: string
  cityName: string
  districtName: string
  phone: string
  supportsDelivery: boolean
  supportsInstallation: boolean
  supportsPickup: boolean
  supportsEmergencyService: boolean
  averagePreparationMinutes: number | null
  capacityPerDay: number | null
  /** One line a day. */
  businessHours: readonly string[]
}

interface KnownFacts {
  id: string
  providerName: string
  providerTypeLabel: string
  serviceLabel: string
  cityName: string | null
}

export const MarketplaceProviderProfile = {
  /** From what the page that led here knew, to be shown until the server answers. */
  fallback({ id, providerName, providerTypeLabel, serviceLabel, cityName }: KnownFacts): MarketplaceProviderProfile {
    const isWorkshop = providerTypeLabel.includes('ورشة')
    return {
      id,
      internalId: id,
      name: providerName,
      organizationType: isWorkshop ? 'WORKSHOP' : 'MERCHANT',
      providerTypeLabel: providerTypeLabel || 'مزود',
      serviceLabel: serviceLabel || 'خدمة غير محددة',
      cityName: cityName ?? '',
      districtName: '',
      phone: '',
      supportsDelivery: serviceLabel.includes('توصيل'),
      supportsInstallation: isWorkshop || serviceLabel.includes('تركيب'),
      supportsPickup: false,
      supportsEmergencyService: false,
      averagePreparationMinutes: null,
      capacityPerDay: null,
      businessHours: [],
    }
  },

  /** The server's answer; what it leaves out stays as the fallback has it. */
  fromMap(sent: JsonMap, fallback: MarketplaceProviderProfile): MarketplaceProviderProfile {
    const reply = camelKeys(sent)
    const organization = camelKeys(reply.organization)
    const branch = camelKeys(toMaps(reply.branches)[0])
    const workshop = camelKeys(reply.workshopProfile)
    const organizationType = toCode(organization.organizationType) || fallback.organizationType
    const isWorkshop = organizationType === 'WORKSHOP'
    const supportsDelivery = toTruth(branch.supportsDelivery) ?? fallback.supportsDelivery
    const installs = toTruth(branch.supportsInstallation) ?? toTruth(workshop.acceptsInstallation)
    const supportsInstallation = isWorkshop || (installs ?? fallback.supportsInstallation)
    const supportsPickup = toTruth(branch.supportsPickup) === true
    return {
      id: toTrimmed(organization.publicId ?? organization.id) || fallback.id,
      internalId: toTrimmed(organization.internalId) || fallback.id,
      name:
        toTrimmed(organization.displayName) || toTrimmed(organization.legalName) || fallback.name || 'مزود غير محدد',
      organizationType,
      providerTypeLabel: isWorkshop ? 'ورشة' : 'تاجر',
      serviceLabel: servicesText({ supportsDelivery, supportsPickup, supportsInstallation }) || fallback.serviceLabel,
      cityName: toTrimmed(branch.cityName) || fallback.cityName,
      districtName: toTrimmed(branch.districtName),
      phone: toTrimmed(branch.phone) || toTrimmed(branch.primaryPhone) || toTrimmed(organization.primaryPhone),
      supportsDelivery,
      supportsInstallation,
      supportsPickup,
      supportsEmergencyService: toTruth(workshop.supportsEmergencyService) === true,
      averagePreparationMinutes: toWhole(camelKeys(reply.merchantProfile).averagePreparationMinutes),
      capacityPerDay: toWhole(workshop.capacityPerDay),
      businessHours: toMaps(reply.businessHours).map(businessHourLabel),
    }
  },
}

type Services = Pick<MarketplaceProviderProfile, 'supportsDelivery' | 'supportsPickup' | 'supportsInstallation'>

function servicesText({ supportsDelivery, supportsPickup, supportsInstallation }: Services) {
  const offered = [supportsDelivery && 'توصيل', supportsPickup && 'استلام', supportsInstallation && 'تركيب']
  const text = offered.filter(Boolean).join(' + ')
  return text === 'توصيل' ? 'توصيل فقط' : text
}

/** "السبت: 08:00 - 17:00", or that it is closed. */
function businessHourLabel(sent: JsonMap) {
  const hours = camelKeys(sent)
  const day = toTrimmed(hours.dayName) || toTrimmed(hours.dayOfWeek) || 'يوم عمل'
  if (toTruth(hours.isClosed)) return `${day}: مغلق`
  const opens = toTrimmed(hours.opensAt ?? hours.openTime)
  const closes = toTrimmed(hours.closesAt ?? hours.closeTime)
  return opens && closes ? `${day}: ${opens} - ${closes}` : day
}
