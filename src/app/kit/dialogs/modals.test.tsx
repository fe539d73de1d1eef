/*
 * Runs the dialogs inside a whole application drawn in the document and checks what a person and
 * the calling code would notice. A test pushes a modal through the application or draws one under
 * an owner, presses buttons by caption or element, then reads the DOM and the recorded callback
 * events. The application is shared through one variable that is filled before each test and
 * closed after it.
 */
import { act } from 'react';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { componentFactory, Text, View } from '@/framework';
import { findByText, pass, press, showInApplication } from '../for-tests';
import { BottomModal } from './bottom-modal/bottom-modal';
import { ConfirmModal } from './confirm-modal/confirm-modal';
import { GenericModal, type GenericModalProps } from './generic-modal/generic-modal';
import { Modal } from './modal/modal';

let shown: Awaited<ReturnType<typeof showInApplication>>;
beforeEach(async () => {
  shown = await showInApplication();
});
// The arrow reads the variable only when the test ends, so an application that a test put there
// itself is the one closed.
afterEach(() => shown.close());

/**
 * Pushing redraws the application, so it runs inside act, and the extra pass lets follow-up work
 * finish before a test looks at the document.
 */
async function open(modal: React.ReactElement) {
  await act(async () => {
    shown.app.pushModal(modal);
  });
  await pass();
}
const isOpen = () => shown.app.isModalActive();
/**
 * Captions come in document order, which is what the tests on button order rely on.
 */
const getCaptions = () =>
  [...document.querySelectorAll('[role=dialog] [role=button]')].map(({ textContent }) => textContent);
/**
 * Keeps the order of calls, so one mock given as several callbacks shows which event came first.
 */
const resultsOf = (callback: ReturnType<typeof vi.fn>) =>
  callback.mock.calls.map(([{ eventName, result }]) => [eventName, result]);

describe('a question', () => {
  it('tells the named callback first, and then that it closed', async () => {
    const told = vi.fn();
    const props = { message: 'Cancel the visit?', onConfirm: told, onDeny: told, onClose: told };
    // One mock serves all three callbacks, since separate mocks would not show their order. Yes
    // carries result 1 and No carries 0, and the closing event repeats the result of the answer.
    for (const [answer, calls] of [
      [
        'Yes',
        [
          ['onConfirm', 1],
          ['onClose', 1],
        ],
      ],
      [
        'No',
        [
          ['onDeny', 0],
          ['onClose', 0],
        ],
      ],
    ] as const) {
      await open(<ConfirmModal {...props} />);
      await press(answer);
      expect(isOpen()).toBe(false);
      expect(resultsOf(told)).toEqual(calls);
      // Without this the calls for Yes would still be counted when No is compared, giving four
      // entries instead of two.
      told.mockClear();
    }
    // The close button has no callback of its own for the answer: it goes through onDeny, and only
    // the result -1 tells it from a pressed No.
    await open(<ConfirmModal {...props} closeButton />);
    await press(document.querySelector('[data-testid=confirmModalClose]')!);
    expect(resultsOf(told)).toEqual([
      ['onDeny', -1],
      ['onClose', -1],
    ]);
  });

  it('stays open and usable when it is refused or its answer fails', async () => {
    // Three answers in turn: false refuses, a rejection fails, and undefined lets the dialog
    // close.
    const onConfirm = vi
      .fn()
      .mockResolvedValueOnce(false)
      .mockRejectedValueOnce(new Error('Offline'))
      .mockResolvedValueOnce(undefined);
    await open(<ConfirmModal message="Save?" onConfirm={onConfirm} />);
    await press('Yes');
    await press('Yes');
    expect(isOpen()).toBe(true);
    // Two presses leave one fault, because a refusal is an ordinary answer and only the rejection
    // is recorded.
    expect(shown.app.faults).toHaveLength(1);
    await press('Yes');
    expect(isOpen()).toBe(false);
    expect(onConfirm).toHaveBeenCalledTimes(3);
  });

  it('keeps the other caption when a subclass changes one', async () => {
    const Leave = componentFactory(
      'Leave',
      ({ Parent }) =>
        class Leave extends Parent {
          override getButtons() {
            // The first argument changes the first button, so Stay replaces No while Yes keeps its
            // default caption.
            return super.getButtons({ caption: 'Stay' });
          }
        },
      ConfirmModal,
    );
    await open(<Leave />);
    expect(getCaptions()).toEqual(['Stay', 'Yes']);
  });
});

describe('a dialog', () => {
  // The props are spread last, so a test can still turn the close button on.
  const show = (props: GenericModalProps) => open(<GenericModal closeButton={false} {...props} />);

  it('puts its buttons into rows, and leaves out what is not to show', async () => {
    // Buttons without a group come first, then group 1, then group b, although b is given first.
    // The null entry and the one whose onShouldShow returns false vanish, and a ready-made element
    // keeps its place among the ungrouped ones.
    await show({
      buttons: [
        { caption: 'last', group: 'b' },
        null,
        { caption: 'second', group: 1 },
        { caption: 'hidden', group: 1, onShouldShow: () => false },
        { caption: 'first' },
        <Text key="own" role="button">
          own
        </Text>,
      ],
    });
    expect(getCaptions()).toEqual(['first', 'own', 'second', 'last']);
  });

  it('ignores a press while one is handled, and closes without a result when none is given', async () => {
    // Assigned when onPress runs, so the test decides how long the press stays unfinished.
    let finish!: (answer?: boolean) => void;
    const onPress = vi.fn(() => new Promise((resolve) => (finish = resolve)));
    const onClose = vi.fn();
    await show({ onClose, buttons: [{ caption: 'Send', onPress }] });
    const button = findByText('Send');
    await press(button);
    await press(button);
    expect(onPress).toHaveBeenCalledOnce();
    // Resolves with undefined, which closes the dialog but gives onClose no result, only the index
    // of the button.
    finish();
    await pass();
    expect(isOpen()).toBe(false);
    expect(onClose.mock.calls[0]![0]).toMatchObject({ buttonIndex: 0 });
    expect(onClose.mock.calls[0]![0].result).toBeUndefined();
  });

  it('shows a failure above its title without closing', async () => {
    let modal!: GenericModal;
    await show({
      title: 'Card',
      buttons: [
        {
          caption: 'Pay',
          // Returning false keeps the dialog open, so the message can be seen. The event also
          // hands over the modal, which the test needs later to clear the error.
          onPress: (event) => {
            modal = event.modal as GenericModal;
            modal.showModalError('The card was declined');
            return false;
          },
        },
      ],
    });
    await press('Pay');
    expect(findByText('The card was declined')).toBeTruthy();
    await act(async () => modal.clearModalError());
    expect(document.querySelector('[role=alert]')).toBeNull();
  });
});

it('stacks the buttons of a sheet on a phone, the positive one on top', async () => {
  await open(<BottomModal />);
  expect(getCaptions()).toEqual(['Yes', 'No']);
  // The view is chosen when an application is shown, so the desktop order needs a second one,
  // which afterEach then closes.
  await shown.close();
  shown = await showInApplication(null, { view: 'desktop' });
  await open(<BottomModal />);
  expect(getCaptions()).toEqual(['No', 'Yes']);
});

it('shows a modal that nobody pushed for as long as its owner does', async () => {
  // The modal is drawn as a child, yet its content must appear inside a dialog and outside the
  // element of its owner.
  await shown.show(
    <View testID="owner">
      <Modal>
        <View testID="own" />
      </Modal>
    </View>,
  );
  await pass();
  expect(document.querySelector('[role=dialog] [data-testid=own]')).toBeTruthy();
  expect(document.querySelector('[data-testid=owner] [data-testid=own]')).toBeNull();
  await shown.show(null);
  await pass(100);
  expect(document.querySelector('[data-testid=own]')).toBeNull();
});

it('draws a modal of its owner in place', async () => {
  const onClose = vi.fn();
  await shown.show(
    <View testID="owner">
      <Modal layoutMode="content-area" onClose={onClose}>
        <View testID="summary" />
      </Modal>
    </View>,
  );
  expect(document.querySelector('[data-testid=owner] [data-testid=summary]')).toBeTruthy();
  await shown.show(null);
  // Removing the owner closes the modal exactly once, with no event behind it and the result -2.
  expect(onClose.mock.calls).toMatchObject([[{ event: null, result: -2 }]]);
});
