// @vitest-environment jsdom
import { act, type ReactNode } from 'react';
import { afterEach, describe, expect, it, vi } from 'vitest';
import { componentFactory, Focusable, TextInput, TouchableOpacity, View } from '@/framework';
import { Button } from '../button/button';
import { ConfirmModal } from '../dialogs/confirm-modal/confirm-modal';
import { GenericModal } from '../dialogs/generic-modal/generic-modal';
import { findByText, pass, press, pressKey, showInApplication } from '../for-tests';
import { Form } from '../form/form';
import { registerModals } from './modal-registry';
import { getTooltipAnchorPositionFromSide } from './tooltip-stack-handler';

let shown: Awaited<ReturnType<typeof showInApplication>>;
/**
 * Keeps the result in `shown`, because `afterEach` closes whatever application stands there last.
 */
const start = async (...args: Parameters<typeof showInApplication>) => {
  shown = await showInApplication(...args);
  return shown.app;
};
afterEach(() => shown.close());

const getDialogs = () => [...document.querySelectorAll<HTMLElement>('[role=dialog]')];
/**
 * Looks at the ancestors too, since an element inside a hidden one has a display value of its own
 * that isn't `none`. The null above the root element ends the walk with true.
 */
const isSeen = (element: Element | null): boolean =>
  !element || (getComputedStyle(element).display !== 'none' && isSeen(element.parentElement));

describe('the stack of modals', () => {
  it('keeps what was typed in a modal while another one lies over it', async () => {
    const app = await start();
    const push = (title: string) =>
      act(async () => {
        app.pushModal(
          <GenericModal title={title}>
            <TextInput />
          </GenericModal>,
        );
      });
    await push('Lower');
    await pass();
    // Set on the element without an input event, so the text lives in this DOM node alone. It
    // would be gone if the lower modal were taken out and mounted anew.
    document.querySelector('input')!.value = 'Headache';
    await push('Upper');
    await pass();
    // Both dialogs are still in the document, in the order they were pushed; the lower one is
    // merely hidden.
    expect(getDialogs().map(isSeen)).toEqual([false, true]);
    await pressKey('Escape');
    await pass();
    expect(app.getModals()).toHaveLength(1);
    expect(isSeen(findByText('Lower'))).toBe(true);
    expect(document.querySelector('input')!.value).toBe('Headache');
  });

  it('asks before it closes one, and tells of those that are taken away', async () => {
    const app = await start();
    // The one-time answers are used up in order: false refuses to close, the rejection counts as a
    // refusal and is recorded as a fault, and 'done' lets the modal go. Later calls get undefined.
    const onClose = vi
      .fn((_event: { result?: number }): unknown => undefined)
      .mockReturnValueOnce(false)
      .mockRejectedValueOnce(new Error('Offline'))
      .mockReturnValueOnce('done');
    let close!: () => unknown;
    await act(async () => {
      close = app.pushModal(<GenericModal onClose={onClose} />)!;
    });
    await pass();
    // The array's items are evaluated in turn, so the second close begins only after the first was
    // refused. Just the rejected one adds to `faults`.
    expect([await close(), await close()]).toEqual([false, false]);
    expect(app.isModalActive()).toBe(true);
    expect(app.faults).toHaveLength(1);
    await act(async () => expect(await close()).toBe('done'));
    expect(app.isModalActive()).toBe(false);

    await pass(500);
    // Forgets the three calls made so far; otherwise the list of results below would hold six
    // entries instead of three.
    onClose.mockClear();
    await act(async () => {
      for (let count = 0; count < 3; count += 1) app.pushModal(<GenericModal onClose={onClose} />);
    });
    await pass();
    await act(async () => app.popAllModals());
    await pass(500);
    // Modals that are taken away together still hear of it, each with the result -2.
    expect(onClose.mock.calls.map(([{ result }]) => result)).toEqual([-2, -2, -2]);
  });

  it('opens registered modals by name, and puts the keyboard away', async () => {
    const app = await start(<TextInput />);
    // With the focus in a field first, the check on `activeElement` shows that opening the modal
    // moved it to the dialog.
    document.querySelector('input')!.focus();
    const props = { title: 'Your note', autoClose: true };
    registerModals({ VideoSettingsModal: GenericModal });
    await act(async () => {
      app.pushModal('VideoSettingsModal', props);
    });
    await pass();
    expect(findByText('Your note')).toBeTruthy();
    expect(document.activeElement?.getAttribute('role')).toBe('dialog');
    // A name that was not registered throws before anything is stacked, so the count below is
    // still 1.
    expect(() => app.pushModal('SubmittedVisitAlertModal')).toThrow('There is no modal');
    expect(app.getModals()).toHaveLength(1);
  });

  // The machine may stand still for longer than the half second in which nothing is taken.
  const patient = { retry: 3 };
  it(
    'shows a question at once, also over a dialog, and takes no press that was meant for what stood there',
    patient,
    async () => {
      const app = await start();
      // Finds the first dialog that is visible. That is enough, as a modal hides the one under it.
      const getSeen = () => getDialogs().find(isSeen)?.getAttribute('aria-label');
      const isSettling = () => document.querySelector('[data-testid=modalSettling]') !== null;
      const ask = async (title: string) => {
        await act(async () => {
          app.pushModal(<ConfirmModal title={title} defaultAction="yes" />);
        });
        await pass();
        expect([getSeen(), isSettling()]).toEqual([title, true]);
        // This Enter comes while the modal is still settling, so the question must stay. The 600
        // ms that follow outlast the half second in which nothing is taken.
        await pressKey('Enter');
        expect(getSeen()).toBe(title);
        await pass(600);
        expect(isSettling()).toBe(false);
      };
      await ask('End the visit?');
      await ask('Let Ana in?');
      // The second question has settled by now, so Enter answers it and the first, which waited
      // underneath, shows again.
      await pressKey('Enter');
      await pass(600);
      expect(getSeen()).toBe('End the visit?');
      // While a person goes on typing a message, Enter doesn't answer the question.
      await pressKey('KeyA', { key: 'a' });
      await pressKey('Enter');
      expect(getSeen()).toBe('End the visit?');
    },
  );

  it('closes the top one at a press beside it, on wide views only', async () => {
    for (const view of ['phone', 'desktop'] as const) {
      const app = await start(null, { view });
      await act(async () => {
        app.showAlertModal({ message: 'Visit ended' });
      });
      await pass();
      await press(document.querySelector('[data-testid=modalBackdrop]')!);
      expect(app.isModalActive()).toBe(view === 'phone');
      // The phone's alert is still open and the next round puts a new application into `shown`, so
      // this one has to be closed here; `afterEach` reaches only the last.
      if (view === 'phone') await shown.close();
    }
  });
});

it('keeps the second half of a double press from what came up there', async () => {
  const app = await start();
  const pressed = vi.fn();
  shown.page.addEventListener('click', pressed);
  // Every click here keeps `detail` at 1, so the browser's own count of clicks can't be what marks
  // the second half of a double press.
  const click = (clientX: number, detail = 1) =>
    act(async () => {
      shown.page.dispatchEvent(new MouseEvent('click', { bubbles: true, clientX, detail }));
    });
  await click(100);
  await act(async () => {
    app.showAlertModal({ message: 'Delete?' });
  });
  // Lands 2 pixels from the first click, after the alert came up, and is swallowed: the count
  // stays at 1. Only one click is held back, so the next at 102 and the one at 300 both arrive,
  // which makes 3.
  await click(102);
  expect(pressed).toHaveBeenCalledTimes(1);
  await click(102);
  await click(300);
  expect(pressed).toHaveBeenCalledTimes(3);
});

describe('the focus of the keyboard', () => {
  const fields = (
    <>
      <TextInput testID="first" />
      <TextInput testID="last" />
    </>
  );

  it.each(['a modal', 'a form that retains it'])(
    'goes round in %s, where the browser would leave it',
    async (container) => {
      const isModal = container === 'a modal';
      // For the form, the inputs before and after it are places the focus could escape to if Tab
      // were left to the browser at either end.
      const app = await start(
        <>
          <TextInput />
          {!isModal && <Form retainFocus>{fields}</Form>}
          <TextInput />
        </>,
      );
      if (isModal)
        await act(async () => {
          app.pushModal(<GenericModal closeButton={false}>{fields}</GenericModal>);
        });
      await pass();
      const seen: unknown[] = [];
      // Tab from the last field wraps to the first, and Shift+Tab from the first wraps to the
      // last. The other two pairs move inwards and must not be diverted.
      for (const [from, shiftKey] of [
        ['last', false],
        ['first', true],
        // Between them the browser leads on.
        ['first', false],
        ['last', true],
      ] as const) {
        document.querySelector<HTMLElement>(`[data-testid=${from}]`)!.focus();
        await pressKey('Tab', { shiftKey });
        seen.push(document.activeElement?.getAttribute('data-testid'));
      }
      expect(seen).toEqual(['first', 'last', 'first', 'last']);
    },
  );

  it('has Enter press what the person is at, and never a button behind a modal', async () => {
    const [behind, beside] = [vi.fn(), vi.fn()];
    const app = await start(
      <>
        <Button caption="Start visit" onPress={behind} />
        <TouchableOpacity testID="show" onPress={beside} />
      </>,
    );
    // As the application core does: Enter means the page's main button when it means nothing else.
    app.onKeyboardNavigation = () => behind();
    await pressKey('Enter');
    expect(behind).toHaveBeenCalledTimes(1);
    // With the focus on a touchable, Enter belongs to that element, so the count for the main
    // button stays at 1.
    await act(async () => document.querySelector<HTMLElement>('[data-testid=show]')!.focus());
    await pressKey('Enter');
    expect(behind).toHaveBeenCalledTimes(1);

    const onConfirm = vi.fn(() => false);
    await act(async () => {
      app.showConfirmModal({ message: 'End the call?', defaultAction: 'yes', onConfirm });
    });
    // Waits until the question has settled; an Enter before that would be ignored and `onConfirm`
    // would not be called.
    await pass(600);
    await pressKey('Enter');
    await pass();
    expect([behind.mock.calls.length, onConfirm.mock.calls.length]).toEqual([1, 1]);
  });

  it('is in the modal that shows, for screen readers, unless a field there has it', async () => {
    const app = await start();
    const push = (title: string, field?: ReactNode) =>
      act(async () => {
        app.pushModal(
          <ConfirmModal title={title} defaultAction="yes">
            {field}
          </ConfirmModal>,
        );
      });
    // Reads the label of whatever has the focus: a dialog answers with its title, a field with its
    // own `aria-label`. The wait also outlasts the settling time, so the keys pressed afterwards
    // count.
    const getPlace = async () => {
      await pass(700);
      return document.activeElement?.getAttribute('aria-label');
    };
    await push('Leave?');
    expect(await getPlace()).toBe('Leave?');
    // The field takes the focus by itself, and the dialog must not pull it away, so the answer is
    // 'Reason' and not 'Why?'.
    await push('Why?', <TextInput autoFocus aria-label="Reason" />);
    expect(await getPlace()).toBe('Reason');
    await pressKey('Escape');
    expect(await getPlace()).toBe('Leave?');
    await pressKey('Enter');
    await pass();
    expect(app.isModalActive()).toBe(false);
  });

  it('leaves keys to the component that wants them, and blanks to the field they are typed into', async () => {
    const onAction = vi.fn();
    const Stop = componentFactory(
      'Stop',
      ({ Parent }) =>
        class Stop extends Parent<{ wantsKeys?: boolean }> {
          onAction = onAction;
          onKeyboardNavigation() {
            // False means that the component has dealt with the key itself, and `onAction` is then
            // not run. True leaves Enter to the default, which calls it.
            return !this.props.wantsKeys;
          }
          override render() {
            return <View />;
          }
        },
      { mixins: [Focusable] },
    );
    let stop!: InstanceType<typeof Stop>;
    const capture = (component: typeof stop | null) => {
      // A ref is also called with null when its component goes; ignoring that keeps `stop` on the
      // last one mounted.
      if (component) stop = component;
    };
    await start(<Stop ref={capture} wantsKeys />);
    await act(async () => void stop.focus());
    await pressKey('Enter');
    expect(onAction).not.toHaveBeenCalled();
    await shown.show(
      <>
        <Stop ref={capture} />
        <TextInput />
      </>,
    );
    await act(async () => void stop.focus());
    await pressKey('Enter');
    expect(onAction).toHaveBeenCalledOnce();
    document.querySelector('input')!.focus();
    // The blank belongs to the text field that has the focus, so the count of actions stays where
    // Enter left it.
    await pressKey('Space');
    expect(onAction).toHaveBeenCalledOnce();
  });
});

describe('tooltips', () => {
  const rest = (type: string, target: Element) =>
    act(async () => {
      // The event must bubble: it is sent to the icon, while the tooltip's attributes are on the
      // element around it.
      target.dispatchEvent(new MouseEvent(type, { bubbles: true }));
    });

  it('show for what the mouse rests on, and go when it leaves', async () => {
    // Fakes just these two timers, so that promises and other clocks go on as usual while the test
    // moves the delays by hand.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    try {
      const app = await start(
        <View data-tooltip="Mute" data-tooltip-side="top">
          <View testID="icon" />
        </View>,
        { view: 'desktop' },
      );
      const icon = document.querySelector('[data-testid=icon]')!;
      const wait = (milliseconds: number) => act(async () => void vi.advanceTimersByTime(milliseconds));
      await rest('mouseover', icon);
      // One millisecond short of the 500 that a tooltip needs. Leaving now must cancel the wait,
      // or the next 300 ms would bring the tooltip up.
      await wait(499);
      await rest('mouseout', icon);
      await wait(300);
      expect(app.isTooltipActive()).toBe(false);
      await rest('mouseover', icon);
      await wait(500);
      const [{ anchor, caption, anchorPosition } = {}] = app.getTooltips();
      expect(anchor === icon.parentElement).toBe(true);
      // The tooltip stands above its anchor, so its bottom edge meets the anchor's top.
      expect([caption, anchorPosition]).toEqual(['Mute', { top: 'bottom', centerH: 'centerH' }]);
      // From the button onto its icon: both events count for the button.
      await rest('mouseout', icon);
      await rest('mouseover', icon);
      await wait(600);
      expect(app.getTooltips()).toHaveLength(1);
      await rest('mousedown', icon);
      await wait(250);
      expect(app.getTooltips()).toEqual([]);
    } finally {
      // Has to run even after a failed check, or whatever uses `setTimeout` afterwards would wait
      // on a clock that nobody moves.
      vi.useRealTimers();
    }
  });

  it('that are pushed by hand take the place of their like', async () => {
    const app = await start();
    await act(async () => {
      for (const [id, caption] of [
        ['muted', 'a'],
        ['network', 'b'],
        ['muted', 'c'],
      ] as const)
        app.pushTooltip({ id, caption });
    });
    // The second 'muted' replaces the first in its place and is not added at the end, hence 'c'
    // before 'b'.
    expect(app.getTooltips().map(({ caption }) => caption)).toEqual(['c', 'b']);
    // Neither tooltip was pushed with this anchor, so nothing goes; the next call removes one by
    // its id.
    await act(async () => app.popTooltip({ anchor: document.body }));
    await act(async () => app.popTooltip('muted'));
    expect(app.getTooltips().map(({ id }) => id)).toEqual(['network']);
  });

  // The named side turns into the opposite edge of the tooltip, with any offset kept: 'left+10'
  // gives `left: 'right+10'`. Blanks and capitals don't matter, and an unknown side or null falls
  // back to the place below.
  it.each([
    ['left', { left: 'right', centerV: 'centerV' }],
    ['left+10', { left: 'right+10', centerV: 'centerV' }],
    [' TOP-4', { top: 'bottom-4', centerH: 'centerH' }],
    ['around', { bottom: 'top', centerH: 'centerH' }],
    [null, { bottom: 'top', centerH: 'centerH' }],
  ])('go to the side %j', (side, position) => {
    expect(getTooltipAnchorPositionFromSide(side)).toEqual(position);
  });
});

it('keeps extra class names once, in their order', async () => {
  const app = await start();
  await act(async () => {
    // The empty name is dropped and the repeated one ignored, which leaves 'first' and 'second'.
    // As 'first' is held once, a single removal is enough to be rid of it.
    app.addExtraClass('first', '', 'second', 'first');
  });
  expect(shown.page.querySelector('.first.second')).toBeTruthy();
  await act(async () => app.removeExtraClass('first'));
  expect(app.getState('_extraClasses')).toEqual(['second']);
});
