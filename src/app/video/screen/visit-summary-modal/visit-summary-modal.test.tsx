import { expect, test, vi } from 'vitest';
import { Form, TextField } from '@/app/kit';
import { press, showInApplication, type } from '@/app/kit/for-tests';
import { VisitSummaryModal } from './visit-summary-modal';

test('a provider finishes the visit only once they have finished or given up what stands beside the summary', async () => {
  const onReturn = vi.fn();
  const { close } = await showInApplication(
    <>
      <Form guarded>
        <TextField field="supply" testID="supply" />
      </Form>
      <VisitSummaryModal layoutMode="content-area" onReturn={onReturn} onClose={() => false} />
    </>,
  );
  await type(document.querySelector('input')!, 'Crutches');
  await press('Return to Waiting Room');
  await press('Stay');
  expect(onReturn).not.toHaveBeenCalled();
  await press('Return to Waiting Room');
  await press('Leave');
  expect(onReturn).toHaveBeenCalledOnce();
  await close();
});
