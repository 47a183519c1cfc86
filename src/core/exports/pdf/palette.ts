import type { PdfTone } from '../pdf-document'

/** The light theme's colours: paper is always light. */
export const colors = {
  ink: '#1a231b',
  muted: '#56645a',
  line: '#dbe2d8',
  panel: '#f5f7f4',
  white: '#ffffff',
  brand: '#358a3f',
  brandSoft: '#e3f1e4',
  band: '#1a4425',
  bandBox: '#2b5236',
}

export const tones: Record<PdfTone, { strong: string; soft: string }> = {
  neutral: { strong: colors.ink, soft: colors.panel },
  success: { strong: '#047857', soft: '#dcf5ea' },
  info: { strong: '#1d5fa8', soft: '#e2eefb' },
  warning: { strong: '#9a5b00', soft: '#fdf0d5' },
  danger: { strong: '#b42318', soft: '#fde8e6' },
  accent: { strong: '#343499', soft: '#ebebfa' },
}
