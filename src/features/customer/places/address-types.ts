import HomeIcon from '~icons/material-symbols/home-outline-rounded'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'
import WorkIcon from '~icons/material-symbols/work-outline-rounded'

export const addressTypes = [
  { code: 'HOME', chip: 'المنزل', icon: HomeIcon },
  { code: 'WORK', chip: 'العمل', icon: WorkIcon },
  { code: 'OTHER', chip: 'أخرى', icon: PlaceIcon },
]
export const addressTypeIcon = (code: string) => addressTypes.find(type => type.code === code)?.icon ?? PlaceIcon
