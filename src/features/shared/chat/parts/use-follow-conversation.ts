import { useEffect } from 'react'
import { toWhole } from '@/core/read/read'
import { realtimeClient } from '@/core/realtime/realtime-client'

/** Asks for the live events of a conversation. The channel knows numbers only; any other is left to polling. */
export function useFollowConversation(id: string | undefined) {
  useEffect(() => {
    const number = toWhole(id)
    if (number !== null) realtimeClient.subscribeConversation(number)
  }, [id])
}
