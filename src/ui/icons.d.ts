declare module '~icons/material-symbols/*' {
  const icon: import('./icon').Icon
  export default icon
}
