import { attachmentTypeOf } from '@/core/files/attachment-types'
import { scaleImage } from '@/platform/image-scaling'
import type { PickedFile } from '@/platform/pick-files'

/** Text on a photographed paper stays readable. */
const limits = { maxWidth: 2200, quality: 88 }

/** A whole photograph does not get over a slow line before the server hangs up. Any other file stays as it is. */
export const scaledPhoto = async (file: PickedFile) =>
  attachmentTypeOf(file.name) === 'application/pdf' ? file : ((await scaleImage(file, limits)) ?? file)
