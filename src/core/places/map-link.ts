import type { Coordinates } from '@/platform/position'

/** Opens the point in whatever map the person uses. */
export const mapLink = ({ latitude, longitude }: Coordinates, write = (degrees: number) => degrees.toFixed(7)) =>
  `https://www.google.com/maps/search/?api=1&query=${write(latitude)},${write(longitude)}`
