/*
 * Runs the code search against a stubbed service, to see what is shown when answers come in the
 * wrong order or a request fails. Both tests set a `gracePeriod` of 0 in place of the default 450.
 * `shown` is shared so that the page is closed after each test.
 */
import { act } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { findByText, pass, type } from '@/app/kit/for-tests';
import { inputOf, showWithService, until } from '@/app/people/for-tests';
import { ChartCodesAutocomplete } from './chart-codes-autocomplete';

let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => shown.close());

it('drops the answer to a search that another has overtaken', async () => {
  // Collects the resolvers, so the test itself decides when each search is answered: index 0 is
  // 'migr', index 1 is 'hyper'.
  const answers: ((code: string) => void)[] = [];
  const chartCodeSearch = () =>
    new Promise((resolve) => answers.push((code) => resolve({ data: [{ code }], meta: { total: 1 } })));
  shown = await showWithService({ rarezeAPI: { chartCodeSearch } });
  await shown.show(<ChartCodesAutocomplete mode="icd" field="codes" testID="search" gracePeriod={0} />);
  for (const [index, text] of ['migr', 'hyper'].entries()) {
    await type(inputOf('search'), text);
    await until(() => expect(answers).toHaveLength(index + 1));
  }
  await act(async () => answers[1]!('I10'));
  await until(() => findByText('I10'));
  await act(async () => answers[0]!('G43.909'));
  // Leaves time for the late answer to be drawn. If it were accepted, 'I10' would be gone from the
  // list.
  await pass();
  findByText('I10');
});

it('says that a search has failed, and not that there are no such codes', async () => {
  // The first call fails and later ones find nothing, so both kinds of empty list appear in one
  // test.
  const chartCodeSearch = vi
    .fn()
    .mockRejectedValueOnce(new Error('No network'))
    .mockResolvedValue({ data: [], meta: { total: 0 } });
  shown = await showWithService({ rarezeAPI: { chartCodeSearch } });
  await shown.show(<ChartCodesAutocomplete mode="icd" field="codes" testID="search" gracePeriod={0} />);
  await type(inputOf('search'), 'migr');
  await until(() => expect(shown.toasts).toMatchObject([{ type: 'error', message: 'No network' }]));
  await pass();
  expect(shown.page.ownerDocument.body.textContent).not.toContain('No items');
  await type(inputOf('search'), 'migra');
  await until(() => findByText('No items found.'));
});
