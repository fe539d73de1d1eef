// @vitest-environment jsdom
import { afterEach, expect, it } from 'vitest';
import { pass, pressKey, type } from '@/app/kit/for-tests';
import { inputOf, showWithService, until } from '@/app/people/for-tests';
import { createResolvable } from '@/utils';
import { ChatPanel } from '../chat-panel/chat-panel';

let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => shown.close());

const input = () => inputOf('chatInputField');
const select = (visitID: number) => shown.write({ session: { visit: { visitID } } });

it('keeps what was typed, and what failed to go out after the chat closed, for that visit alone', async () => {
  const answer = createResolvable();
  shown = await showWithService({ rarezeAPI: { createChatSession: () => answer } });
  await shown.write({ visits: [1, 2].map((id) => ({ id, state: 'active' })) });
  await select(1);
  await shown.show(<ChatPanel />);
  await type(input(), 'Take one tablet.');
  await pressKey('Enter');
  await type(input(), 'Not two');

  await select(2);
  answer.reject(new Error('Offline'));
  await pass();
  expect(input().value).toBe('');

  await select(1);
  await until(() => expect(input().value).toBe('Take one tablet. Not two'));
  await shown.show(null);
  await shown.show(<ChatPanel />);
  await until(() => expect(input().value).toBe('Take one tablet. Not two'));
});
