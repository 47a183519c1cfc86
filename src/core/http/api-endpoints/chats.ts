/*
 * Gives the chat paths for three audiences, each under its own prefix: /driver, /me for customers,
 * and /workshop. The same chat id can be put into any of the three families, so the caller must
 * pick the builder that matches the signed-in role. Blocking and reporting exist only in the
 * customer family, and the driver family has no status path.
 */
import { type Id, path } from '@/core/routes/path'

export const driverChats = '/driver/chats'
export const driverChat = (chatId: Id) => path`/driver/chats/${chatId}`
export const driverChatMessages = (chatId: Id) => path`/driver/chats/${chatId}/messages`
export const driverChatRead = (chatId: Id) => path`/driver/chats/${chatId}/read`
export const customerChats = '/me/chats'
/**
 * Occupies the position that `customerChat` fills with an id, so the word open cannot double as a
 * chat id.
 */
export const customerChatOpen = '/me/chats/open'
export const customerChat = (chatId: Id) => path`/me/chats/${chatId}`
export const customerChatBlock = (chatId: Id) => path`/me/chats/${chatId}/block`
export const customerChatMessages = (chatId: Id) => path`/me/chats/${chatId}/messages`
export const customerChatRead = (chatId: Id) => path`/me/chats/${chatId}/read`
export const customerChatReports = (chatId: Id) => path`/me/chats/${chatId}/reports`
export const customerChatStatus = (chatId: Id) => path`/me/chats/${chatId}/status`
export const workshopChats = '/workshop/chats'
export const workshopChat = (chatId: Id) => path`/workshop/chats/${chatId}`
export const workshopChatMessages = (chatId: Id) => path`/workshop/chats/${chatId}/messages`
export const workshopChatRead = (chatId: Id) => path`/workshop/chats/${chatId}/read`
export const workshopChatStatus = (chatId: Id) => path`/workshop/chats/${chatId}/status`
