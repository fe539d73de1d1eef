/*
 * Checks the pure rules of the visit history on literal data, without mounting a panel: how visits
 * fall into sections, and what the filters become in a request to the service.
 */
import { expect, it } from 'vitest';
import { groupVisitsByDay, groupVisitsByYear, toHistoryRequest } from './history-rules';

/**
 * The ids are 0 to 3. Visits 0 and 3 share a day without being neighbours, so grouping must
 * collect them across the list; visit 2 hasn't ended.
 */
const visits = ['2021-06-10', '2024-06-12', null, '2021-06-10'].map((day, id) => ({
  id,
  finished_at: day && `${day}T12:00:00`,
}));

// The years need a `Map`: an object would put keys such as '2021' first and in ascending order,
// ahead of 'See Now'. 2022 and 2023 have no visits but are expected with a count of 0.
it.each([
  ['day', groupVisitsByDay, { 'Jun 10th, 2021': 2, 'Jun 12th, 2024': 1, 'See Now': 1 }],
  [
    'year',
    groupVisitsByYear,
    new Map([
      ['See Now', 1],
      ['2024', 1],
      ['2023', 0],
      ['2022', 0],
      ['2021', 2],
    ]),
  ],
])('groups visits by %s', (_, group, expected) => {
  expect(group(visits).map(({ title, data }) => [title, data.length])).toEqual(
    expected instanceof Map ? [...expected] : Object.entries(expected),
  );
});

const week = { startDate: '2024-06-01T00:00:00', endDate: '2024-06-07T23:59:59' };
const dates = { start_date: '06/01/2024', end_date: '06/07/2024', actions_required: ['to_sign'] };

it.each([
  ['a week', { dateRange: week }, false, dates],
  ['a week, on a phone', { dateRange: week }, true, {}],
  ['all time', { dateRange: { ...week, allTime: true } }, false, {}],
  ['the visit of a link', { dateRange: week, hasURLParams: true }, false, { status: 'all' }],
  ['every provider', { provider: { id: 'all' } }, true, {}],
  ['one provider', { provider: { id: 7 } }, true, { provider_ids: [7] }],
])('asks the service for %s', (_, filters, isMobileView, expected) => {
  // Each row lists only what differs from the recent visits of all providers. An empty object thus
  // demands that neither dates nor required actions are sent.
  expect(
    toHistoryRequest({ completedStatus: 'recent', actionsRequired: ['to_sign'], ...filters }, isMobileView),
  ).toEqual({
    status: 'recent',
    provider_ids: null,
    ...expected,
  });
});
