import { GlobalWorkerOptions, getDocument, type PDFDocumentProxy } from 'pdfjs-dist/legacy/build/pdf.mjs'
import workerUrl from 'pdfjs-dist/legacy/build/pdf.worker.min.mjs?worker&url'
import { useEffect, useRef, useState } from 'react'
import { AppSkeletonBox } from '@/ui/feedback/skeletons'
import { AppErrorState, AppLoadingState } from '@/ui/feedback/states'

GlobalWorkerOptions.workerSrc = workerUrl

/** Draws a document's pages as pictures. Nothing in the file runs, whatever its sender put into it. */
export function PdfView({ bytes }: { bytes: Uint8Array }) {
  const [state, setState] = useState<PDFDocumentProxy | 'loading' | 'failed'>('loading')

  useEffect(() => {
    // The reader takes the bytes for itself, so it gets a copy.
    const task = getDocument({ data: bytes.slice(), isEvalSupported: false, enableXfa: false, disableFontFace: true })
    task.promise.then(setState, () => setState('failed'))
    return () => void task.destroy()
  }, [bytes])

  if (state === 'loading') return <AppLoadingState />
  if (state === 'failed')
    return <AppErrorState message="تعذر فتح الملف حاليًا. تأكد من الاتصال ومن صلاحية الحساب ثم جرّب مرة أخرى." />
  return (
    <div className="mx-auto grid max-w-4xl gap-3">
      {Array.from({ length: state.numPages }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a page is its number
        <PdfPage key={index} document={state} number={index + 1} />
      ))}
    </div>
  )
}

/** One page, drawn when it comes near the screen. */
function PdfPage({ document: file, number }: { document: PDFDocumentProxy; number: number }) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const [state, setState] = useState<'drawing' | 'drawn' | 'failed'>('drawing')

  useEffect(() => {
    const element = canvas.current
    if (!element) return
    let stopped = false
    const draw = async () => {
      const page = await file.getPage(number)
      const natural = page.getViewport({ scale: 1 })
      const width = (element.parentElement?.clientWidth ?? 800) * Math.min(2, devicePixelRatio)
      const viewport = page.getViewport({ scale: width / natural.width })
      if (stopped) return
      element.width = viewport.width
      element.height = viewport.height
      await page.render({ canvas: element, viewport }).promise
      setState('drawn')
    }
    const near = new IntersectionObserver(
      entries => {
        if (!entries.some(entry => entry.isIntersecting)) return
        near.disconnect()
        draw().catch(() => setState('failed'))
      },
      { rootMargin: '600px' },
    )
    near.observe(element.parentElement ?? element)
    return () => {
      stopped = true
      near.disconnect()
    }
  }, [file, number])

  if (state === 'failed') return <AppErrorState message={`تعذر عرض الصفحة ${number} من الملف.`} />
  return (
    <div className="relative min-h-40 bg-white shadow-card">
      <canvas ref={canvas} role="img" aria-label={`صفحة ${number} من ${file.numPages}`} className="block w-full" />
      {state === 'drawing' && <AppSkeletonBox className="absolute inset-0 rounded-none" />}
    </div>
  )
}
