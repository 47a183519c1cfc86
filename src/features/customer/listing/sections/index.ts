export { BuyingSections } from './buying-sections'
export { MoreSections } from './more-sections'
