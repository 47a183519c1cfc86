import { AppConfig } from '@/core/config'

const { MAP_TILE_URL, MAP_ATTRIBUTION } = import.meta.env

/** Where the pictures of the map come from, and whom to name for them: both are settings of the build. */
export const tileSource = {
  url: MAP_TILE_URL || `${AppConfig.baseUrl}/map/tiles/{z}/{x}/{y}`,
  attribution: MAP_ATTRIBUTION || 'Brintova',
}
