/*
 * Tries the finance pages by keyboard, measures what each keystroke in a search costs over long
 * lists, and photographs the same pages outside the wide setting. The keyboard test moves with
 * `tabTo` and reads the focus with `foc`, so each step starts from where the one before left the
 * focus. Results go to the console and to pictures; only a wait or an action that fails stops a
 * test.
 */
import { expect, people, signInAs, test, wide } from '../market'
const S='/tmp/b21/'
/**
 * Gives the tag, a colon and up to 24 characters of label, such as BUTTON:اعتماد. A pattern that
 * starts with the colon therefore matches only labels that begin with the word.
 */
const foc=(p:any)=>p.evaluate(()=>{const a=document.activeElement as any;return a.tagName+':'+(a.getAttribute('aria-label')||a.innerText||a.placeholder||'').slice(0,24).replace(/\n/g,' ')})
/**
 * Presses Tab before it looks, so an element that already has the focus is not found until the
 * focus comes round again. After 90 presses it logs NEVER and returns without throwing, and the
 * next key then goes to whatever has the focus.
 */
async function tabTo(p:any,re:RegExp){const seen=[];for(let i=0;i<90;i++){await p.keyboard.press('Tab');const f=await foc(p);seen.push(f);if(re.test(f)){console.log(re,seen.length,seen.slice(-6).join(' | '));return}};console.log('NEVER',re,seen.join('|'))}
test.describe('w',()=>{test.use(wide)
test('keys',async({page,control})=>{
 await control({selfWalking:{on:false}})
 await signInAs(page,people.finance,'/finance/review'); await page.getByRole('tab').first().waitFor()
 await page.screenshot({path:S+'w1.png'})
 await tabTo(page,/الملخص/); await page.keyboard.press('ArrowLeft');await page.keyboard.press('ArrowLeft');console.log(await foc(page)); await page.keyboard.press('Enter')
 // Shift+Tab steps back from the button just found, so Enter goes to the element before it.
 await tabTo(page,/فتح السند/); await page.keyboard.press('Shift+Tab'); await page.keyboard.press('Enter'); await page.waitForTimeout(1500)
 await page.screenshot({path:S+'w2.png'})
 // The focus is logged after each of the two Escapes, to show where each one leaves it.
 await tabTo(page,/فتح سند الدفع/); await page.keyboard.press('Enter'); await page.waitForTimeout(700); await page.keyboard.press('Escape'); await page.waitForTimeout(500);console.log(await foc(page)); await page.keyboard.press('Escape'); await page.waitForTimeout(500);console.log('closed',await foc(page))
 await tabTo(page,/:اعتماد/); await page.keyboard.press('Enter'); await page.getByText('تم اعتماد إثبات').waitFor(); await page.waitForTimeout(1000); console.log('after',await foc(page)); await page.screenshot({path:S+'w3.png'})
 await tabTo(page,/:اعتماد/)
 await page.getByRole('tab',{name:'الاسترداد'}).click(); await page.screenshot({path:S+'w4.png'})
 await tabTo(page,/:اعتماد/); await page.keyboard.press('Enter'); await page.waitForTimeout(1200); await tabTo(page,/المزيد/); await page.keyboard.press('Enter'); await tabTo(page,/تفاصيل/); await page.keyboard.press('Enter'); await page.waitForTimeout(900); await page.screenshot({path:S+'w5.png'})
 await page.goto('/admin/payments-bank-accounts'); await page.getByRole('tab').first().waitFor()
 await tabTo(page,/فلاتر|تصفية|فلترة/); await page.keyboard.press('Enter'); await page.waitForTimeout(800); await page.screenshot({path:S+'w6.png'}); await page.keyboard.press('Escape'); await page.waitForTimeout(400)
 await page.getByRole('tab',{name:'الأرباح'}).click(); await page.screenshot({path:S+'w7.png'})
 await page.getByRole('tab',{name:'المدفوعات'}).click(); await page.screenshot({path:S+'w8.png'})
})
for(const [path,tab] of [['/finance/review','المدفوعات'],['/admin/payments-bank-accounts','المدفوعات']]) test('long '+path,async({page,control})=>{
 test.setTimeout(120000)
 await control({selfWalking:{on:false}});await control({longLists:{}})
 // Thread ticks count the time the thread really ran, so waiting is not charged to a keystroke. A
 // CDP session needs Chromium.
 const c=await page.context().newCDPSession(page); await c.send('Performance.enable',{timeDomain:'threadTicks'})
 // TaskDuration is a running total in seconds. A cost is the difference of two readings: 1.25 and
 // then 1.31 give 1250 and 1310, hence 60 ms.
 const cpu=async()=>Math.round((await c.send('Performance.getMetrics')).metrics.find(m=>m.name==='TaskDuration')!.value*1000)
 await signInAs(page,people.finance,path); await page.getByRole('tab').first().waitFor({timeout:60000}); await page.waitForTimeout(5000)
 console.log(path,'load cpu',await cpu(),(await page.getByRole('tab').allInnerTexts()).join().replace(/\n/g,' '))
 // Filling with nothing also focuses the search box, which the bare key presses below depend on.
 for(const t of ['الملخص',tab]){ await page.getByRole('tab',{name:t}).click(); await page.getByRole('searchbox').fill(''); await page.waitForTimeout(500)
  // The 350 ms pause comes before the second reading, so work that the page puts off for a moment
  // is counted with its key.
  const out=[];for(const k of 'ord-1'){const a=await cpu();await page.keyboard.press(k);await page.waitForTimeout(350);out.push(await cpu()-a)}
  console.log(t,out,await page.evaluate(()=>document.querySelectorAll('*').length))}
})
})
// Stands outside the describe block, so `wide` does not apply; the customer gets a page of their
// own beside the finance one.
test('phone',async({page,asPerson})=>{
 await signInAs(page,people.finance,'/finance/review'); await page.getByRole('tab',{name:'الاسترداد'}).click(); await page.screenshot({path:S+'p1.png'})
 await page.goto('/admin/payments-bank-accounts'); await page.getByRole('tab',{name:'المدفوعات'}).click(); await page.screenshot({path:S+'p2.png'})
 await page.getByRole('button',{name:/إثبات دفع/}).first().press('Enter'); await page.waitForTimeout(1200); await page.screenshot({path:S+'p3.png'})
 const c=await asPerson(people.customer,'/orders/7099/payment',{viewport:{width:412,height:915}}); await c.getByRole('button',{name:'اختيار'}).first().waitFor(); await c.screenshot({path:S+'p4.png'}); await c.getByRole('button',{name:'اختيار'}).first().click(); await c.getByText('المرجع').first().waitFor(); await c.screenshot({path:S+'p5.png'})
})
