/*
 * Checks the patient list against a fake search service. Each test sets what the service knows,
 * shows the panel and waits for a text on the page. Changing that value in mid-test plays a
 * service that recovers or gains patients.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { findByText, press } from '@/app/kit/for-tests';
import { showWithService, until } from '@/app/people/for-tests';
import type { User } from '@/store';
import { PatientsPanel } from './patients-panel';

const patient = (id: number, first_name: string): User => ({
  id,
  role: 'patient',
  email: 'young@example.test',
  first_name,
  last_name: 'Young',
  full_name: `${first_name} Young`,
});
const CHILD = patient(2, 'Zora');
const GUARANTOR = patient(3, 'Ada');

let shown: Awaited<ReturnType<typeof showWithService>>;
/**
 * Read anew at each search, so a test can change the answer while the panel is shown. An Error
 * makes the search fail.
 */
let known: User[] | Error;

beforeEach(async () => {
  const searchPatients = async () => {
    if (known instanceof Error) throw known;
    return { data: { users: known }, meta: { total: known.length } };
  };
  shown = await showWithService({ rarezeAPI: { searchPatients } });
  // The panel asks the app for this while it resolves its state.
  Object.assign(shown.app, { isSideBarOpen: () => false });
  vi.spyOn(console, 'warn').mockReturnValue();
});
afterEach(() => shown.close());

it("does not pass the store's patients off as the list when its first load fails", async () => {
  known = new Error('The service is away.');
  await shown.write({ users: [CHILD] });
  await shown.show(<PatientsPanel />);
  await until(() => findByText('Try again'));
  expect(shown.page.textContent).not.toContain('Zora Young');

  known = [GUARANTOR];
  await press('Try again');
  await until(() => findByText('Ada Young'));
});

it('shows the first patients of a practice, also one whom only the service knows', async () => {
  known = [];
  await shown.show(<PatientsPanel />);
  await until(() => findByText('There are no registered patients.'));

  known = [GUARANTOR, CHILD];
  // Ada is left out here, so her record has to come from the search answer, whose order also puts
  // her first.
  await shown.write({ users: [CHILD] });
  await until(() => expect(shown.page.textContent).toMatch(/Ada Young.*Zora Young/));
});
