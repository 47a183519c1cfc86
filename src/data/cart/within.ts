/** The answer, or a failure when it takes longer. The work itself goes on. */
export async function within<T>(milliseconds: number, work: Promise<T>): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const limit = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('Timeout')), milliseconds)
  })
  return Promise.race([work, limit]).finally(() => clearTimeout(timer))
}
