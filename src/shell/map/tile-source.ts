import { AppConfig } from '@/core/config'

const { MAP_TILE_URL, MAP_ATTRIBUTION } = import.meta.env

/** Where the pictures of the map come from, and whom to name for them: both are settings of the build. */
export const tileSource =
  AppConfig.env === 'production' || MAP_TILE_URL
    ? {
        url: MAP_TILE_URL || 'https://tile.openstreetmap.org/{z}/{x}/{y}.png',
        attribution: MAP_ATTRIBUTION || '© OpenStreetMap',
      }
    : { url: `${AppConfig.baseUrl}/map/tiles/{z}/{x}/{y}`, attribution: 'Brintova' }
