/*
 * Drives the picture dialog inside a running application, with the device's answers set
 * beforehand, and checks two things: whether a modal is still open and which callback was told
 * what. `open` must come first in a test, because it fills `shown` and `modal`, which the other
 * helpers and the clean-up use. The callbacks are shared by the tests, so their records are wiped
 * after each one.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { type PickedPicture, platformForTests } from '@/platform';
import { findByText, pass, press, showInApplication, until } from '../../for-tests';
import { MediaLibraryModal, type MediaLibraryModalProps } from './media-library-modal';

const PICTURE = { uri: 'blob:1', type: 'image/png', fileName: 'me.png' } as PickedPicture;

let shown: Awaited<ReturnType<typeof showInApplication>>;
let modal: MediaLibraryModal;
const callbacks = { onMediaSelected: vi.fn(), onMediaError: vi.fn(), onClose: vi.fn(), onCancel: vi.fn() };

async function open(props?: MediaLibraryModalProps, view?: 'phone' | 'desktop') {
  shown = await showInApplication(undefined, { view });
  await act(async () => {
    shown.app.pushModal(
      <MediaLibraryModal
        {...callbacks}
        {...props}
        ref={(component: MediaLibraryModal | null) => {
          // React calls the ref with null on unmounting; skipping that keeps the last instance at
          // hand after the modal has closed.
          if (component) modal = component;
        }}
      />,
    );
  });
  await pass();
}
const choose = async (source: 'library' | 'camera') => {
  await act(async () => modal.typeSelected(source));
  await pass();
};
const isOpen = () => shown.app.getModals().length > 0;

beforeEach(() => {
  // A failed pick is also written to the console, which would clutter the test output.
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(async () => {
  await shown.close();
  // Without this, calls from an earlier test would spoil the checks for zero calls.
  vi.clearAllMocks();
});

it('hands over the picture after a cancelled first choice', async () => {
  await open();
  // The answers are used in order: the first pick is cancelled and the second yields the picture.
  platformForTests.use({ pictures: [{ didCancel: true }, PICTURE] });
  await choose('library');
  expect([isOpen(), callbacks.onMediaSelected.mock.calls.length]).toEqual([true, 0]);
  await choose('library');
  expect(isOpen()).toBe(false);
  expect(callbacks.onMediaSelected).toHaveBeenCalledWith(
    expect.objectContaining({ type: 'library', data: PICTURE }),
  );
});

it('tells of a camera that fails', async () => {
  await open();
  platformForTests.use({ pictures: [{ error: 'No camera' }] });
  await choose('camera');
  expect(isOpen()).toBe(false);
  expect(callbacks.onMediaError).toHaveBeenCalledWith(
    expect.objectContaining({ type: 'camera', data: null, error: 'No camera' }),
  );
});

it('explains what it may not use, and stays open', async () => {
  await open();
  platformForTests.use({ permissions: { camera: 'denied' }, pictures: [PICTURE] });
  await choose('camera');
  findByText('Camera Access Required');
  // This closes the explanation only, so the picture dialog beneath it still counts as open.
  await press('Dismiss');
  expect([isOpen(), callbacks.onMediaSelected.mock.calls.length]).toEqual([true, 0]);
});

it('hands over a picture that a slow computer makes only after the modal has gone', async () => {
  await open({}, 'desktop');
  let deliver!: (blob: Blob) => void;
  // Stores the callback instead of calling it, so that the test decides when the picture is
  // finished.
  const canvas = { toBlob: (callback: typeof deliver) => (deliver = callback), toDataURL: () => 'data:1' };
  vi.spyOn(modal, 'getReference').mockReturnValue({ getImageScaledToCanvas: () => canvas });
  await act(async () => void modal.onOkay({}));
  // The Save button disappears with the modal, so the blob below arrives after the close.
  await until(() => !document.querySelector('[data-testid=mediaLibraryModalOkay]'));
  deliver(new Blob());
  expect(callbacks.onMediaSelected).toHaveBeenCalledWith(
    expect.objectContaining({ data: expect.objectContaining({ uri: 'data:1', fileName: 'media.png' }) }),
  );
});

it('leaves the choice to a caller who wants it', async () => {
  await open({ onMediaTypeSelected: () => false });
  platformForTests.use({ pictures: [PICTURE] });
  await choose('library');
  expect([isOpen(), callbacks.onMediaSelected.mock.calls.length]).toEqual([false, 0]);
});

it('stays open when the caller refuses to cancel', async () => {
  // Refuses once; the second press gets undefined, which lets the modal close.
  callbacks.onCancel.mockReturnValueOnce(false);
  await open();
  await press('Cancel');
  expect(isOpen()).toBe(true);
  await press('Cancel');
  expect(isOpen()).toBe(false);
  expect(callbacks.onClose).toHaveBeenCalledWith(expect.objectContaining({ result: 0 }));
});

it('keeps zoom and rotation within their bounds, and saves nothing without a picture', async () => {
  await open({}, 'desktop');
  const scales = [0.5, 5, 2].map((scale) => {
    act(() => modal.onScaleChange(scale));
    return modal.state.scale;
  });
  // 0.5 is raised to 1, 5 is lowered to 4, and 2 lies within the bounds.
  expect(scales).toEqual([1, 4, 2]);
  const turns = [1, 2, 3, 4].map(() => {
    act(() => modal.rotateCW());
    return modal.state.rotation;
  });
  expect(turns).toEqual([90, 180, 270, 0]);
  // No picture has been loaded, so Save is disabled and the press changes nothing.
  await press(document.querySelector('[data-testid=mediaLibraryModalOkay]')!);
  expect([isOpen(), callbacks.onMediaSelected.mock.calls.length]).toEqual([true, 0]);
});
