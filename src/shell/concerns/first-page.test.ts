/*
 * Pins down the order of the rules: several rows set facts that point to different pages, and the
 * expected page shows which rule is asked first. With isLocked and isBrowserUnsupported both set,
 * 'notSupported' wins over 'unlock'.
 */
import { expect, test } from 'vitest';
import { chooseFirstPage, type FirstPage, type FirstPageFacts } from './first-page';

const patient = { id: 1, role: 'patient' } as const;
const guest = { id: 1, role: 'attendee' } as const;
const admin = { id: 1, role: 'admin' } as const;
/**
 * Leads to the visit only while isVisitUnread and isOnTheirWay are unset, as the rows that end in
 * 'home' show.
 */
const inVisit = { ...patient, current_visit_id: 10 };

test.each<[FirstPageFacts, FirstPage]>([
  [{ isOutsider: true, isBrowserUnsupported: true }, 'consent'],
  [{ isLocked: true, isBrowserUnsupported: true }, 'notSupported'],
  [{ isLocked: true }, 'unlock'],
  [{ user: admin, hasPendingRoute: true }, 'dashboard'],
  [{ user: admin, isMobileView: true }, 'noDashboard'],
  [{ user: inVisit, hasPendingRoute: true }, 'visit'],
  [{ user: inVisit, isVisitUnread: true }, 'home'],
  [{ user: inVisit, isOnTheirWay: true }, 'home'],
  [{ user: { ...guest, current_visit_id: 10 }, isOnTheirWay: true }, 'wayBack'],
  [{ user: patient, isOnTheirWay: true, hasPendingRoute: true }, 'pendingRoute'],
  [{ user: guest }, 'home'],
])('after a sign-in with %j comes: %s', (facts, page) => {
  expect(chooseFirstPage(facts)).toBe(page);
});
