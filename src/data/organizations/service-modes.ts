export const serviceModes = [
  { value: 'IN_WORKSHOP', label: 'داخل الورشة' },
  { value: 'MOBILE', label: 'خدمة متنقلة' },
  { value: 'BOTH', label: 'داخل الورشة ومتنقلة' },
]
