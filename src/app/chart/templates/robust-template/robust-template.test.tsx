import { expect, it, vi } from 'vitest';
import { showInApplication } from '@/app/kit/for-tests';
import { RobustTemplate } from './robust-template';

it('a choice without a text of its own goes into the note as it reads', async () => {
  const options = [{ label: 'None' }, { label: 'Mild' }, { label: 'Severe', output: 'severe, with pain' }];
  const onSave = vi.fn();
  const { page, close } = await showInApplication(
    <RobustTemplate
      view={{
        is: 'template',
        basis: [],
        question: {},
        template: { id: 1, output: 'Swelling: {swelling}' },
        questions: [{ kind: 'radio-options', config: { name: 'swelling', options } }],
        answers: [],
        entered: new Map(),
      }}
      onSave={onSave}
    />,
  );
  page.querySelectorAll<HTMLElement>('[role=radio]')[1]?.click();
  page.querySelector<HTMLElement>('[data-testid=saveChartTemplate]')?.click();
  await vi.waitFor(() => expect(onSave).toHaveBeenCalled());
  expect(onSave.mock.calls[0]?.[0].text).toBe('Swelling: Mild');
  await close();
});
