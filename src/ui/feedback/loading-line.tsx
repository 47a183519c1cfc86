/** A thin line at the top while the next page is on its way; it waits a moment, as most pages come at once. */
export function LoadingLine() {
  return (
    <div
      role="progressbar"
      aria-label="جاري التحميل..."
      className="fixed inset-x-0 top-0 z-40 h-1 animate-[enter_0.2s_0.2s_both] overflow-hidden bg-primary-soft"
    >
      <div className="h-full w-1/3 animate-[slide_1.1s_ease-in-out_infinite] bg-primary" />
    </div>
  )
}
