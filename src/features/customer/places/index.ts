export { editAddress } from './edit-address'
