import fc from 'fast-check'
import { expect, test } from 'vitest'
import { inOwnTime } from './simulation/clock.fixture'
import './simulation/app.fixture'
import { type Kind, kinds } from './simulation/forms.fixture'
import { People } from './simulation/people.fixture'
import { faults } from './simulation/server.fixture'

// People save through the app's own forms, client and session, while the line, the phone, the session and a colleague do
// what they like. Whatever happens, a save is what its person meant. A fault found in saving becomes possible here first.
//
//   RUNS=20000 SEED=7 KINDS=stock,branch npx vitest run saving-simulation

const { RUNS = 500, SEED = 1, KINDS } = process.env

type Name = Parameters<People['live']>[0]
const line = (weight: number, name: Name, ...details: fc.Arbitrary<unknown>[]) => ({
  weight,
  arbitrary: fc.tuple(fc.constant(name), ...details),
})
const kind = fc.constantFrom(...((KINDS?.split(',') as Kind[]) ?? kinds))
const field = fc.constantFrom('price', 'note')
const value = fc.nat(2)

const fault = fc.constantFrom(...faults)
const times = fc.constantFrom(1, 2, 4)
const silence = fc.constantFrom(1000, 15_000, 60_000)
/** Befalls a save at the moment in which it is pressed. */
const trouble = fc.oneof(
  line(2, 'noLine', silence),
  line(4, 'fault', fault, times),
  line(3, 'colleague', fc.constantFrom('price', 'stock', 'status')),
  line(2, 'wait', fc.constant(100)),
)

const stories = fc.array(
  fc.oneof(
    line(12, 'save', kind, field, value, fc.boolean(), trouble),
    line(4, 'again', fc.boolean(), fc.boolean()),
    line(2, 'open', kind),
    line(2, 'type', field, value),
    line(2, 'press'),
    line(2, 'wait', fc.constantFrom(100, 300, 2000, 20_000)),
    line(1, 'confirm'),
    line(3, 'leave'),
    line(1, 'close'),
    line(1, 'reload'),
    line(1, 'expire'),
    line(1, 'renew'),
    line(1, 'signIn', fc.constantFrom('A', 'B')),
    line(1, 'setBack'),
    line(1, 'flip'),
    line(2, 'upload'),
    line(1, 'poll'),
    line(4, 'colleague', fc.constantFrom('price', 'stock', 'status', 'back', 'hours', 'alike', 'equal')),
    line(2, 'noLine', silence),
    line(2, 'fault', fault, times),
    line(2, 'fault', fault, times, fault),
  ),
  { minLength: 1, maxLength: 25, size: 'max' },
)

type Story = [Name, ...unknown[]][]

async function live(story: Story) {
  const people = new People()
  await inOwnTime(async () => {
    for (const one of story) await people.live(...one)
    await people.live('judge')
  })
  return people
}

test('whatever happens to the line, the phone and the session, a save is what its person meant', async () => {
  let saves = 0
  const holds = fc.asyncProperty(stories, async story => {
    const people = await live(story)
    saves += people.saves
    return !people.wrong.size
  })
  const { counterexample, numRuns } = await fc.check(holds, { numRuns: Number(RUNS), seed: Number(SEED) })
  // Who saves nothing does nothing wrong.
  if (!counterexample) return expect(saves / numRuns).toBeGreaterThan(2)
  const { wrong, diary } = await live(counterexample[0])
  expect.fail([`Story ${numRuns} of seed ${SEED}`, ...wrong, '', ...diary, ''].join('\n'))
}, 3_600_000)

// Too rare for chance.
test.each<[string, Story]>([
  [
    'whoever leaves after a second try still hears of it from a slow server',
    [
      ['open', 'item'],
      ['type', 'price', 1],
      ['fault', 'never arrives', 1, 'arrives late'],
      ['press'],
      ['wait', 12_000],
      ['confirm'],
      ['wait', 1500],
      ['leave'],
      ['wait', 30_000],
    ],
  ],
  [
    'a value that a colleague has overtaken was tried, and can be put back',
    [
      ['open', 'whole'],
      ['type', 'price', 1],
      ['fault', 'answer lost', 1],
      ['press'],
      ['wait', 500],
      ['colleague', 'price'],
      ['wait', 20_000],
      ['type', 'price', 0],
      ['type', 'note', 1],
      ['press'],
      ['wait', 5000],
    ],
  ],
  [
    'new records of one press on one path keep their own answers',
    [
      ['open', 'listing'],
      ['type', 'price', 1],
      ['fault', '', 3, '500'],
      ['press'],
      ['wait', 20_000],
      ['fault', '500', 1],
      ['confirm'],
      ['wait', 10_000],
      ['press'],
      ['wait', 10_000],
    ],
  ],
  [
    'a step that somebody has taken back before its answer was looked for is not taken again',
    [
      ['open', 'step'],
      ['fault', '504 though done', 1, '503 to a look'],
      ['press'],
      ['wait', 1000],
      ['colleague', 'back'],
      ['wait', 20_000],
    ],
  ],
  [
    'a press that is busy on the phone does not take the next one for its own',
    [
      ['flip', 2000],
      ['open', 'top-up'],
      ['type', 'price', 1],
      ['fault', 'answer lost', 1],
      ['press'],
      ['wait', 3000],
      ['reload'],
      ['wait', 3000],
      ['press'],
    ],
  ],
  [
    'a press that fails before it sends anything leaves the last one as unknown as it was',
    [
      ['open', 'branch'],
      ['type', 'price', 1],
      ['fault', '500 though done', 2, '503 to a look'],
      ['press'],
      ['wait', 3000],
      ['confirm'],
      ['wait', 3000],
      ['noLine', 3000],
      ['press'],
      ['wait', 5000],
      ['press'],
      ['wait', 5000],
    ],
  ],
  [
    'a file is uploaded though a press of the person before is still busy on the phone',
    [['flip', 3000], ['wait', 500], ['signIn', 'B'], ['upload'], ['wait', 1000]],
  ],
  [
    'whoever comes back while something is refused is not asked whether it was saved',
    [
      ['save', 'listing', 'price', 0, false, ['wait', 100]],
      ['wait', 100],
      ['open', 'listing'],
      ['fault', '422', 1],
      ['wait', 10_000],
    ],
  ],
])('%s', async (_what, story) => {
  const { wrong, diary } = await live(story)
  expect([...wrong], diary.join('\n')).toEqual([])
})
