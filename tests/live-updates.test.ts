// Two people at one practice: what one does, the other sees without asking.
import { beforeAll, expect, test } from 'vitest';
import { runApplication } from './fixture';
import type { Person } from './person';
import { enter, listens, moveVisit } from './shortcuts';

declare global {
  /** The states that a visit was seen in, one after the other. */
  var seen: unknown[];
}

const application = await runApplication();
let provider: Person;
let owner: Person;

/** Signs in, and holds the practice's visits as the waiting room does. */
async function sitDown(name: string): Promise<Person> {
  const person = await enter(application, name, { device: 'desktop', navigate: false });
  await person.page.evaluate(async () => {
    const answer = await app.rarezeAPI('getVisits', { filters: { status: 'upcoming', all_segments: true } });
    await app.store.multiDispatchUpdate({ data: answer!.data });
  });
  await listens(person);
  return person;
}

const findVisit = (state: string) =>
  provider.page.evaluate((wanted) => {
    const { selectors, getState } = app.store;
    return selectors.getVisits(getState()).find((visit) => visit.state === wanted)!.id;
  }, state);

/** Notes each state of the visit that the page is told of. */
const watch = (person: Person, visitID: number) =>
  person.page.evaluate((id) => {
    const { store } = globalThis.app;
    const read = () => store.selectors.getVisit(store.getState(), id)?.state;
    const seen = [read()];
    globalThis.seen = seen;
    store.subscribe(() => {
      if (read() !== seen.at(-1)) seen.push(read());
    });
  }, visitID);

const hasSeen = (person: Person, state: string) =>
  person.page.waitForFunction((wanted) => globalThis.seen.at(-1) === wanted, state);

beforeAll(async () => {
  provider = await sitDown('provider');
  owner = await sitDown('owner');
});

test('a visit moves on at the other side, in order and once', async () => {
  const visitID = await findVisit('submitted');
  for (const person of [owner, provider]) await watch(person, visitID);
  const states = ['submitted', 'pending', 'submitted', 'pending', 'completed'];
  for (const transition of ['initiate', 'requeue', 'initiate', 'end'])
    await moveVisit(provider, visitID, transition);
  for (const person of [owner, provider]) {
    await hasSeen(person, 'completed');
    expect(await person.page.evaluate(() => globalThis.seen)).toEqual(states);
  }
});

test('after ten seconds without a connection nothing is missing', async () => {
  const visitID = await findVisit('submitted');
  await watch(owner, visitID);
  await application.control('cut', { milliseconds: 10_000 });
  await moveVisit(provider, visitID, 'initiate');
  await hasSeen(owner, 'pending');
  await moveVisit(provider, visitID, 'end');
  await hasSeen(owner, 'completed');
  expect(await owner.page.evaluate(() => globalThis.seen)).toEqual(['submitted', 'pending', 'completed']);
});
