/** Joins class names; what is false or missing is left out. */
export const cx = (...names: unknown[]) => names.filter(name => typeof name === 'string' && name).join(' ')
