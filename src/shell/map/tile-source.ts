interface MapSettings {
  MAP_TILE_URL?: string
  MAP_ATTRIBUTION?: string
}

/**
 * Where the pictures of the map come from, and whom to name for them. Both are settings of the build. Without them it is
 * OpenStreetMap's own server, and in the sandbox the sandbox.
 */
export function readTileSource({ MAP_TILE_URL, MAP_ATTRIBUTION }: MapSettings) {
  return MAP_TILE_URL
    ? { url: MAP_TILE_URL, attribution: MAP_ATTRIBUTION || 'Brintova' }
    : { url: 'https://tile.openstreetmap.org/{z}/{x}/{y}.png', attribution: '© openstreetmap.org/copyright' }
}

export const tileSource = readTileSource(import.meta.env ?? {})
