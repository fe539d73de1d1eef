/*
 * Shows the state's `errorMessage` as a component's only text and checks it after two addresses
 * are entered in turn.
 */
import { act, createRef } from 'react';
import { expect, it } from 'vitest';
import { componentFactory } from '@/framework';
import { showInApplication } from '../for-tests';
import { InputValidations } from './input-validations';

const Advice = componentFactory(
  'Advice',
  ({ Parent }) =>
    class Advice extends Parent {
      override render() {
        return this.state.errorMessage ?? null;
      }
    },
  { mixins: [InputValidations] },
);

// In 'me.con' one wrong letter counts as 1/3, within the limit of 0.4.
it.each([
  ['a@gmail.com', ''],
  ['a@Gmail.com', 'Did you mean @gmail.com?'],
  ['a@gmial.com', 'Did you mean @gmail.com?'],
  ['a@aol.con', 'Did you mean @aol.com?'],
  ['a@me.con', 'Did you mean @me.com?'],
  ['a@harborhealth.org', 'Was @harborhealth.org intentional?'],
  ['a@', 'Was @earlier.example intentional?'],
])('the advice for %s is "%s"', async (email, advice) => {
  const host = createRef<InstanceType<typeof Advice>>();
  const { page, close } = await showInApplication(<Advice ref={host} />);
  // The first address always leaves a question behind. A known domain must clear it, while 'a@',
  // without a domain, leaves it standing.
  for (const typed of ['a@earlier.example', email])
    await act(async () => host.current!.validateEmailDomain(typed));
  expect(page.textContent).toBe(advice);
  await close();
});
