/** The answer, or a failure when it takes longer. The work itself goes on. */
export async function within<T>(milliseconds: number, work: Promise<T>, failure = new Error('Timeout')): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const limit = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(failure), milliseconds)
  })
  return Promise.race([work, limit]).finally(() => clearTimeout(timer))
}
