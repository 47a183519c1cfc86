/** No more bookings or repairs than this are asked for at once: the next ones, or the latest. */
export const mostListed = 100

/** How many there are: "100+" where a list ends though there may be more. */
export const listedText = (rows?: readonly unknown[]) => (rows?.length === mostListed ? `${mostListed}+` : rows?.length)
