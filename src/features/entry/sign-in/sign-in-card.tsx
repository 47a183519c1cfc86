import type { ReactNode } from 'react'

/** The form of the sign-in and the code page, on their common background. */
export function SignInCard({ onSubmit, children }: { onSubmit: () => void; children: ReactNode }) {
  return (
    <div className="relative isolate flex flex-1 flex-col justify-center overflow-hidden bg-[linear-gradient(var(--primary-soft),var(--page))] px-4 py-8">
      <Ring className="-end-24 -top-20 size-52" />
      <Ring className="-start-20 -bottom-20 size-48" />
      <form
        noValidate
        onSubmit={event => {
          event.preventDefault()
          onSubmit()
        }}
        className="mx-auto flex w-full max-w-[30rem] flex-col gap-4 rounded-[1.5rem] border border-line bg-surface p-6 shadow-raised"
      >
        {children}
      </form>
    </div>
  )
}

function Ring({ className }: { className: string }) {
  return <span aria-hidden className={`absolute -z-10 rounded-full border-[1.75rem] border-primary/8 ${className}`} />
}
