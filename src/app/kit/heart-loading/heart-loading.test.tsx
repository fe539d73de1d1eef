/*
 * Checks that the loading screen ends with one of its captions, and that none of fifty picks is
 * among the five before it. Math.random follows a fixed sequence, so each run sees the same draws.
 */
import { expect, it, vi } from 'vitest';
import { showInApplication } from '../for-tests';
import { CAPTIONS, HeartLoading } from './heart-loading';

it('says one of its captions, and none again too soon', async () => {
  let draws = 0;
  // Gives 0, 0.37, 0.74 and 0.11 at first, which among ten captions are the indexes 0, 3, 7 and 1.
  const random = vi.spyOn(Math, 'random').mockImplementation(() => (draws++ * 0.37) % 1);
  let hearts!: InstanceType<typeof HeartLoading>;
  const { page, close } = await showInApplication(
    <HeartLoading
      ref={(component: InstanceType<typeof HeartLoading> | null) => {
        if (component) hearts = component;
      }}
    />,
  );
  expect(CAPTIONS.some((caption) => page.textContent!.endsWith(caption))).toBe(true);
  const seen = [hearts.state.captionIndex];
  for (let beat = 0; beat < 50; beat++) {
    const next = hearts.getNextCaptionIndex(seen.at(-1)!);
    expect(seen.slice(-5)).not.toContain(next);
    seen.push(next);
  }
  random.mockRestore();
  await close();
});
