/*
 * Walks the merchant pages as several people and leaves pictures, PDFs and console lines for a
 * person to read. There are no assertions, so a test fails only when an action fails or runs out
 * of time. The small helpers take the page or a dialog as their scope, and each test signs in
 * before it visits anything.
 */
import { writeFile } from 'node:fs/promises'
import { download } from '../downloads'
import { expect, people, signInAs, test } from '../market'
/**
 * `writeFile` makes no folders, so this one must exist before the PDFs are saved.
 */
const D='/tmp/b17/p/'
const settle=async p=>{await p.waitForTimeout(1300)}
/**
 * A failed read, whether no main region or more than one, becomes NOMAIN, so one bad page does not
 * end the loop.
 */
const txt=async p=>(await p.getByRole('main').innerText().catch(()=> 'NOMAIN')).replace(/\s+/g,' ')
/**
 * The exact match matters: by substring, 'عرض' would also find 'حفظ العرض'.
 */
const b=(w,name)=>w.getByRole('button',{name,exact:true})
for (const who of ['viewer','branchManager']) test(who, async ({page})=>{
  test.slow()
  page.on('response',r=>{if(r.status()>=400)console.log('   !',r.status(),r.url().split('v1')[1]?.slice(0,60))})
  await signInAs(page,people[who],'/merchant/hub')
  for(const p of ['hub','reports','finance','invoices','payments','promotions','branches','settings','policies','store-profile','audit-log','roles-permissions']){
    await page.goto('/merchant/'+p); await settle(page)
    // The path reached is printed beside the one asked for, which makes a redirect visible.
    console.log(who,p,'->',new URL(page.url()).pathname,(await txt(page)).slice(0,330))
    if(['hub','reports','branches'].includes(p)) await page.screenshot({path:`${D}e-${who}-${p}.png`})
  }
})
test('long', async ({page,control})=>{
  test.slow()
  await control({longLists:{},selfWalking:{on:false}})
  await signInAs(page,people.storeOwner,'/merchant/hub')
  for(const p of ['hub','reports','finance','invoices','employees','audit-log','branches','promotions','payments']){
    await page.goto('/merchant/'+p); await page.waitForTimeout(2500)
    if(p==='payments'){await page.getByRole('tab',{name:'سندات العملاء'}).click();await settle(page)}
    // Logs the number of elements and the full scroll width; a width beyond the window's means
    // that the page scrolls sideways.
    console.log('long',p,await page.evaluate(()=>[document.querySelectorAll('*').length,document.documentElement.scrollWidth]),(await txt(page)).slice(0,200))
    if(['hub','finance','invoices','payments'].includes(p))await page.screenshot({path:`${D}l-${p}.png`})
  }
})
test('dialogs', async ({page,api,control})=>{
  test.slow()
  const shot=async n=>{await page.waitForTimeout(600);await page.screenshot({path:`${D}d-${n}.png`})}
  await signInAs(page,people.storeOwner,'/merchant/invoices')
  await writeFile(D+'inv.pdf',(await download(b(page,'PDF').first())).bytes)
  await page.getByRole('button',{name:/^INV/}).first().click(); await shot('1inv')
  await page.goto('/merchant/reports'); await writeFile(D+'rep.pdf',(await download(b(page,'PDF'))).bytes)
  await page.getByText('فترة مخصصة').click(); await shot('2range')
  await page.goto('/merchant/employees'); await b(page,'إضافة موظف').click(); await shot('3invite'); await b(page.getByRole('dialog'),'عرض').click(); await shot('4prev')
  // Loading the page again clears away the dialog that the step before left open.
  await page.goto('/merchant/employees'); await b(page,'إدارة').first().click(); await shot('5edit')
  await b(page,'إزالة من الفريق').scrollIntoViewIfNeeded(); await shot('6edit')
  await page.goto('/merchant/payments'); await page.getByRole('tab',{name:'حساباتي للعملاء'}).click(); await shot('7acc'); await b(page,'تعديل').first().click(); await shot('8acc')
  await page.goto('/merchant/settings'); await page.getByText('معلومات المتجر').click(); await shot('9info')
  await page.goto('/merchant/promotions')
  // The length of the value keeps the codes apart: '150' gives X3AB, '-5' gives X2AB and '0' gives
  // X1AB. The coupon list printed afterwards therefore tells which of the three were stored.
  for (const v of ['150','-5','0']) {await page.getByLabel('كود الخصم').fill('X'+v.length+'AB'); await page.getByLabel('قيمة الخصم').fill(v); await b(page,'حفظ العرض').click(); await page.waitForTimeout(500)}
  await shot('apromo'); console.log(JSON.stringify(await api(people.storeOwner,'GET /merchant/coupons')))
})
test('small', async ({page})=>{
  await signInAs(page,people.basicStore,'/merchant/hub'); await b(page,'الشهر').click()
  await settle(page); console.log(await txt(page))
  for(const p of ['reports','finance','invoices']){await page.goto('/merchant/'+p); await settle(page); console.log(p,(await txt(page)).slice(0,900))}
  // The same page object changes to another person here, so the two stores' texts follow each
  // other in one log.
  await signInAs(page,people.storeOwner,'/merchant/hub'); await b(page,'الشهر').click()
  await settle(page); console.log((await txt(page)).slice(0,500))
  for(const p of ['reports','finance','invoices']){await page.goto('/merchant/'+p); await settle(page); console.log(p,(await txt(page)).slice(0,600))}
})
