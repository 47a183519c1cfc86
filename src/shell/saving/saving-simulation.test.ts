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
    line(4, 'colleague', fc.constantFrom('price', 'stock', 'status', 'hours', 'alike', 'equal')),
    line(2, 'noLine', silence),
    line(2, 'fault', fault, times),
    line(2, 'fault', fault, times, fault),
  ),
  { minLength: 1, maxLength: 25, size: 'max' },
)

async function live(story: [Name, ...unknown[]][]) {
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
