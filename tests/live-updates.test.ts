// Two people at one practice: what one does, the other sees without asking.
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Application } from '@/shell';
import { TestApplication } from './application';

declare global {
  var app: Application;
  /** The states that a visit was seen in, one after the other. */
  var seen: unknown[];
}

let application: TestApplication;
let provider: Page;
let owner: Page;

/** Signs in, and holds the practice's visits as the waiting room does. */
async function enter(person: string): Promise<Page> {
  const page = await application.open({ person, path: '?view=desktop' });
  await page.waitForFunction(() => globalThis.app?.isAppReady());
  await page.evaluate(async (email) => {
    const { app } = globalThis;
    await app.login({ email, password: 'Telehealth-1' }, { navigate: false });
    const answer = await app.rarezeAPI('getVisits', { filters: { status: 'upcoming', all_segments: true } });
    await app.store.multiDispatchUpdate({ data: answer!.data });
  }, `${person}@example.test`);
  const isListening = () =>
    globalThis.app.pusher
      ?.allChannels()
      .some(({ name, subscribed }) => subscribed && /_notification_channel$/.test(name));
  await page.waitForFunction(isListening);
  return page;
}

const findVisit = (state: string) =>
  provider.evaluate((wanted) => {
    const { selectors, getState } = globalThis.app.store;
    return selectors.getVisits(getState()).find((visit) => visit.state === wanted)!.id;
  }, state);

/** Notes each state of the visit that the page is told of. */
const watch = (page: Page, visitID: number) =>
  page.evaluate((id) => {
    const { store } = globalThis.app;
    const read = () => store.selectors.getVisit(store.getState(), id)?.state;
    const seen = [read()];
    globalThis.seen = seen;
    store.subscribe(() => {
      if (read() !== seen.at(-1)) seen.push(read());
    });
  }, visitID);

const move = (visitID: number, transition: string) =>
  provider.evaluate(([visitID, state]) => globalThis.app.rarezeAPI('updateVisitState', { visitID, state }), [
    visitID,
    transition,
  ] as const);

const hasSeen = (page: Page, state: string) =>
  page.waitForFunction((wanted) => globalThis.seen.at(-1) === wanted, state, { timeout: 30_000 });

beforeAll(async () => {
  application = await TestApplication.start();
  provider = await enter('provider');
  owner = await enter('owner');
});
afterAll(() => application?.stop());

test('a visit moves on at the other side, in order and once', async () => {
  const visitID = await findVisit('submitted');
  for (const page of [owner, provider]) await watch(page, visitID);
  const states = ['submitted', 'pending', 'submitted', 'pending', 'completed'];
  for (const transition of ['initiate', 'requeue', 'initiate', 'end']) await move(visitID, transition);
  for (const page of [owner, provider]) {
    await hasSeen(page, 'completed');
    expect(await page.evaluate(() => globalThis.seen)).toEqual(states);
  }
});

test('after ten seconds without a connection nothing is missing', async () => {
  const visitID = await findVisit('submitted');
  await watch(owner, visitID);
  await application.control('cut', { milliseconds: 10_000 });
  await move(visitID, 'initiate');
  await hasSeen(owner, 'pending');
  await move(visitID, 'end');
  await hasSeen(owner, 'completed');
  expect(await owner.evaluate(() => globalThis.seen)).toEqual(['submitted', 'pending', 'completed']);
});
