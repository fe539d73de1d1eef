/*
 * Drives Capture with a fake library and room, to show that its latest wish wins however slowly a
 * device opens. Each request for a track waits in a queue until the test opens or refuses it, so
 * wishes can change in between. Two sets then tell which devices are open and which tracks are in
 * the room.
 */
import { expect, it, vi } from 'vitest';
import { Capture } from './capture';
import type { LocalMediaTrack, VideoLibrary } from './library';

/** A camera that opens when the test says so, and a room that notes what is sent into it. */
function setUp() {
  const opening: { constraints?: object; open(): void; refuse(error: Error): void }[] = [];
  const live = new Set<LocalMediaTrack>();
  const sent = new Set<LocalMediaTrack>();
  const everSent = vi.fn();
  const onError = vi.fn();
  const restart = vi.fn(async () => undefined);

  function makeTrack() {
    let onStopped: (() => void) | undefined;
    const partial: Partial<LocalMediaTrack> = {
      restart,
      enable: vi.fn(),
      on(_event, listener) {
        onStopped = listener;
      },
      // Only the first stop reports "stopped", and it does so synchronously, as Capture's own
      // release may stop a track that has already ended.
      stop: () => live.delete(track) && onStopped?.(),
    };
    const track = partial as LocalMediaTrack;
    live.add(track);
    return track;
  }
  const library: Partial<VideoLibrary> = {
    createLocalVideoTrack: (constraints) =>
      new Promise((resolve, refuse) =>
        opening.push({ constraints, open: () => resolve(makeTrack()), refuse }),
      ),
  };
  const room = {
    // Counts every publish, so a track sent briefly and withdrawn still shows.
    publish: async (track: LocalMediaTrack) => void everSent(sent.add(track)),
    unpublish: (track: LocalMediaTrack) => void sent.delete(track),
  };
  const camera = new Capture('video', async () => library as VideoLibrary, { onError });
  const asked = async () => {
    await vi.waitFor(() => expect(opening).not.toHaveLength(0), { interval: 1 });
    return opening.shift()!;
  };
  const switchOn = async () => {
    const done = camera.set({ on: true, publishTo: room });
    (await asked()).open();
    await done;
  };
  return { camera, room, live, sent, everSent, onError, restart, asked, switchOn };
}

it.each([
  ['switched off', { on: false }, 0],
  ['taken out of the room', { publishTo: undefined }, 1],
])('a camera that is %s while it opens is never sent', async (_name, change, liveDevices) => {
  const { camera, room, live, everSent, asked } = setUp();
  void camera.set({ on: true, publishTo: room });
  const request = await asked();
  // No track exists yet for set to withdraw, so Capture must look at the wish again once the
  // device has opened.
  const done = camera.set(change);
  request.open();
  await done;
  expect(everSent).not.toHaveBeenCalled();
  expect(live.size).toBe(liveDevices);
});

it('stops at once, and after quick changes has one device open and sent', async () => {
  const { camera, live, sent, switchOn } = setUp();
  await switchOn();
  for (let press = 0; press < 5; press += 1) {
    void camera.set({ on: press % 2 === 1 });
    expect([live.size, sent.size]).toEqual([0, 0]);
  }
  // Six runs are now queued and all see "on": the first opens the device, the others find its
  // track and publish it again, which the set holds once.
  await switchOn();
  expect([live.size, sent.size]).toEqual([1, 1]);
});

it('goes on with the last of several devices that were asked for, in the same track', async () => {
  const { camera, sent, restart, switchOn } = setUp();
  await switchOn();
  const [track] = sent;
  // Not awaited, so both wishes are in place before the first run, which restarts with "b"; the
  // second run finds nothing changed.
  void camera.set({ constraints: { deviceId: 'a' } });
  await camera.set({ constraints: { deviceId: 'b' } });
  expect(restart.mock.calls).toEqual([[{ deviceId: 'b' }]]);
  expect([...sent]).toEqual([track]);
});

it('looks for another device when its own goes away, and tells once that there is none', async () => {
  const { camera, sent, onError, asked, switchOn } = setUp();
  void camera.set({ constraints: { deviceId: { exact: 'unplugged' } } });
  await switchOn();
  camera.track?.stop();
  const absent = new Error('absent');
  const request = await asked();
  // The lost device's id is dropped, or the same absent device would be asked for again.
  expect(request.constraints).toEqual({});
  request.refuse(absent);
  // An empty change alters no wish; its promise settles after the refused attempt.
  await camera.set({});
  expect(onError.mock.calls).toEqual([[absent]]);
  expect(sent.size).toBe(0);
  await switchOn();
  expect(sent.size).toBe(1);
});
