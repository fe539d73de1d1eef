// @vitest-environment jsdom
import { act, type ReactNode } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { componentFactory } from '../base';
import { ZOContext } from '../core';
import { Animated } from '../views';
import {
  type ChildState,
  Overlay,
  type Overlay as OverlayInstance,
  Paper,
  type SurfaceProps,
  TransitionGroup,
} from '.';

// Under its own name a test run gets animations that end at once.
vi.hoisted(() => {
  // Hoisted code runs before the imports are evaluated; a plain assignment would come too late for
  // modules that read the variable while loading.
  process.env.NODE_ENV = 'development';
});

let root: Root;
const page = document.body.appendChild(document.createElement('div'));
/**
 * The async form of act also waits for promises and effects that the drawing sets off.
 */
const show = (element: ReactNode) => act(async () => root.render(element));
/**
 * The default of 20 ms is a little more than one faked animation frame of 16 ms.
 */
const pass = (milliseconds = 20) => act(async () => void vi.advanceTimersByTime(milliseconds));
/**
 * Maps the text of each child to its transition state, so children drawn together need different
 * texts.
 */
const getStates = () =>
  Object.fromEntries(
    [...document.querySelectorAll('[data-transition-state]')].map((node) => [
      node.textContent,
      node.getAttribute('data-transition-state'),
    ]),
  );

beforeEach(() => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  // Date is faked along with the timers, because the group measures with Date.now how long a child
  // has been under way. Promises stay real, so awaited callbacks still go on.
  vi.useFakeTimers({
    toFake: ['setTimeout', 'clearTimeout', 'Date', 'requestAnimationFrame', 'cancelAnimationFrame'],
  });
  root = createRoot(page);
});
afterEach(async () => {
  // Unmounting comes before the real timers return, so that running animations are stopped on the
  // clock on which they began.
  await act(async () => root.unmount());
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** Any element can float in the overlay. */
const Box = ({ children }: SurfaceProps & { children?: ReactNode }) => children;

describe('a transition group', () => {
  it('draws what was taken away until it has left, and takes back what returns halfway', async () => {
    const onLeft = vi.fn();
    // Each letter becomes a child with itself as key: 'ab' gives the children a and b.
    const children = (names: string) => [...names].map((name) => <b key={name}>{name}</b>);
    const group = (names: string) => (
      <TransitionGroup duration={200} onLeft={({ id }) => onLeft(id)}>
        {children(names)}
      </TransitionGroup>
    );
    await show(group('ab'));
    expect(getStates()).toEqual({ a: 'entering', b: 'entering' });
    await pass(300);
    expect(getStates()).toEqual({ a: 'entered', b: 'entered' });
    await show(group('bc'));
    // The group still draws a, though it is no longer among the children it was given.
    expect(getStates()).toEqual({ a: 'leaving', b: 'entered', c: 'entering' });
    // 60 of the 200 ms are over, so a is still leaving when it is given again.
    await pass(60);
    await show(group('abc'));
    expect(getStates()).toMatchObject({ a: 'entering' });
    await pass(300);
    await show(group('a'));
    await pass(300);
    expect(getStates()).toEqual({ a: 'entered' });
    // The child a is missing here, because it came back before its leaving ended. The calls are
    // sorted, as the order in which b and c go doesn't matter.
    expect(onLeft.mock.calls.flat().sort()).toEqual(['b', 'c']);
  });

  it('goes back in the time that it took so far', async () => {
    const left = vi.fn();
    const group = (child: ReactNode) => (
      <TransitionGroup duration={2000} onLeft={left}>
        {child}
      </TransitionGroup>
    );
    await show(group(<b key="a">a</b>));
    await pass(120);
    // Entering has run for 120 of 2000 ms, so leaving takes min(2000, 120) = 120 ms: not over
    // after 100, but over after 150.
    await show(group(null));
    await pass(100);
    expect(left).not.toHaveBeenCalled();
    await pass(50);
    expect(left).toHaveBeenCalledOnce();
  });

  it('enters anew when it returns in the moment in which its leaving ends', async () => {
    const timing = vi.spyOn(Animated, 'timing');
    const group = (child: ReactNode) => <TransitionGroup duration={200}>{child}</TransitionGroup>;
    await show(group(<b key="a">a</b>));
    await pass(300);
    await show(group(null));
    // The last step of the animation falls between the decision to return and its drawing.
    const Late = () => {
      // Drawing this child moves the clock past the end of the leaving animation, when the child's
      // state has already turned to entering but its new transition hasn't started.
      vi.advanceTimersByTime(300);
      return 'a';
    };
    await show(group(<Late key="a" />));
    expect(getStates()).toEqual({ a: 'entering' });
    // The finished animation has cleared the start time, so the way back takes the full 200 ms and
    // not just the time travelled.
    expect(timing.mock.lastCall![1]).toMatchObject({ toValue: 1, duration: 200 });
    await pass(300);
    expect(getStates()).toEqual({ a: 'entered' });
  });

  it('waits with the animation for the answer of its callback', async () => {
    let answer!: () => void;
    const onEntering = () =>
      new Promise<void>((resolve) => {
        answer = resolve;
      });
    const children: ChildState[] = [];
    await show(
      <TransitionGroup duration={0} onEntering={onEntering} onMounted={(child) => children.push(child)}>
        <b key="a">a</b>
      </TransitionGroup>,
    );
    await pass();
    // Even with a duration of 0 the child stays entering, since its animation begins only after
    // the promise is fulfilled.
    expect(getStates()).toEqual({ a: 'entering' });
    answer();
    await pass();
    expect(getStates()).toEqual({ a: 'entered' });
    // The group draws again when the child has entered, but the same node isn't reported a second
    // time.
    expect(children).toHaveLength(1);
  });
});

describe('the overlay', () => {
  let overlay: OverlayInstance;
  const capture = (component: OverlayInstance | null) => {
    // React passes null when it lets go of the ref; the last instance is kept, so that tests can
    // go on using it.
    if (component) overlay = component;
  };
  const getTexts = () => [...overlay.state.children].map(({ props }) => props.id);
  // Boxes by element id, to be filled in by each test, as jsdom does no layout of its own.
  const boxes: Record<string, DOMRect> = {};
  const Reader = componentFactory(
    'Reader',
    ({ Parent }) =>
      class Reader extends Parent {
        override render() {
          return <i>{String(this.context.colour)}</i>;
        }
      },
  );

  beforeEach(() => {
    for (const name of Object.keys(boxes)) delete boxes[name];
    vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(function (this: Element) {
      // An element with an id but no entry measures as empty, which stands for a hidden anchor;
      // one without an id fills a screen of 400 by 800.
      return boxes[this.id] ?? (this.id ? new DOMRect() : new DOMRect(0, 0, 400, 800));
    });
    vi.stubGlobal(
      'DOMRect',
      class {
        constructor(
          readonly left = 0,
          readonly top = 0,
          readonly width = 0,
          readonly height = 0,
        ) {}
      },
    );
  });

  it('shows a surface with the context of its place, and changes it at once', async () => {
    const paper = (text: string) => (
      <Overlay ref={capture}>
        <ZOContext.Provider value={{ _zoOverlay: overlay, colour: 'red' }}>
          <Paper id="a">
            <i>{text}</i>
            <Reader />
          </Paper>
        </ZOContext.Provider>
      </Overlay>
    );
    // The overlay has to be drawn once before `paper` is called, because the context value there
    // reads the captured instance.
    await show(<Overlay ref={capture} />);
    await show(paper('one'));
    await pass();
    // The text joins 'one' with the 'red' that Reader takes from the context round the Paper, not
    // from that of the overlay.
    expect(getStates()).toEqual({ onered: 'entering' });
    await show(paper('two'));
    // No time passes between the drawing and this check, so the new content must be there at once,
    // without a new transition.
    expect(getStates()).toEqual({ twored: 'entering' });
  });

  it('keeps a surface that takes the place of another one as that one goes', async () => {
    const draw = (name?: string) =>
      show(
        <Overlay>
          {name && (
            <Paper key={name} id="dialogs">
              <i>{name}</i>
            </Paper>
          )}
        </Overlay>,
      );
    const settle = async () => {
      // The first step lets the surface start, and the second outlasts its animation.
      await pass();
      await pass(400);
    };
    await draw('answered');
    await settle();
    await draw();
    // Nothing settles between these two drawings, so the new surface arrives while the old one
    // with its id is still leaving.
    await draw('asked next');
    await settle();
    expect(getStates()).toEqual({ 'asked next': 'entered' });
    await draw();
    await settle();
    expect(getStates()).toEqual({});
  });

  it('asks the others when one is added, and drops those that have no say', async () => {
    await show(<Overlay ref={capture} />);
    // Answering false refuses to close, so these surfaces stay when others are added.
    const stays = vi.fn(() => false);
    const add = async (id: string, props = {}) => {
      await act(async () => {
        overlay.addChild(<Box key={id} id={id} {...props} />);
      });
      await pass();
    };
    await add('silent');
    await add('modal', { onShouldClose: stays });
    // The first surface has no onShouldClose, so it goes as soon as the second one comes.
    expect(getTexts()).toEqual(['modal']);
    await add('hidden', { visible: false });
    // This anchor has an id without a box, so it measures as empty and the surface has no place.
    // Like the hidden one, it stays although it has no onShouldClose.
    await add('unplaced', { anchor: Object.assign(document.createElement('b'), { id: 'gone' }) });
    await add('toast', { onShouldClose: stays });
    expect(getTexts()).toEqual(['modal', 'hidden', 'unplaced', 'toast']);
    // Forgets the earlier questions, so that the check below counts just those from adding 'modal'
    // again. A known id is updated in its place and asks nobody.
    stays.mockClear();
    await add('modal', { onShouldClose: stays, visible: true });
    expect(getTexts()).toEqual(['modal', 'hidden', 'unplaced', 'toast']);
    expect(stays).not.toHaveBeenCalled();
    await act(async () => overlay.closeAll());
    expect(getTexts()).toEqual(['modal', 'hidden', 'unplaced', 'toast']);
  });

  it('closes an anchored surface at a press beside it, its anchor and what lies above it', async () => {
    const onLeaving = vi.fn();
    // Agrees to the action 'close' alone, so adding the toast leaves the menu standing.
    const onShouldClose = ({ action }: { action: string }) => action === 'close';
    boxes.anchor = new DOMRect(20, 20, 80, 40);
    await show(
      <Overlay ref={capture}>
        <b id="anchor" />
        <b id="beside" />
      </Overlay>,
    );
    const anchor = document.getElementById('anchor')!;
    await act(async () => {
      overlay.addChild(
        <Box key="menu" id="menu" {...{ anchor, onShouldClose, onLeaving }}>
          <b id="inside" />
        </Box>,
      );
    });
    await pass();
    await act(async () => {
      overlay.addChild(
        <Box key="toast" id="toast" onShouldClose={onShouldClose}>
          <b id="above" />
        </Box>,
      );
    });
    await pass();
    // The order matters: the first three presses must close nothing, as both surfaces are expected
    // before each press, and only the last one takes the menu away.
    for (const id of ['anchor', 'inside', 'above', 'beside']) {
      expect(getTexts()).toEqual(['menu', 'toast']);
      await act(async () => {
        // The event has to bubble to reach a listener further up than the pressed element.
        document.getElementById(id)!.dispatchEvent(new Event('pointerdown', { bubbles: true }));
      });
    }
    expect(getTexts()).toEqual(['toast']);
    expect(onLeaving).toHaveBeenCalledOnce();
  });

  it('hides a surface while its anchor is hidden, and tells where it puts it', async () => {
    const onPositionUpdated = vi.fn();
    const anchor = document.createElement('b');
    anchor.id = 'anchor';
    await show(<Overlay ref={capture} />);
    await act(async () => {
      overlay.addChild(<Box key="menu" id="menu" {...{ anchor, onPositionUpdated }} />);
    });
    await pass();
    const getOpacity = () => getComputedStyle(document.querySelector('[data-transition-state]')!).opacity;
    // The anchor has no box yet, so the surface is in the page but can't be seen.
    expect(getOpacity()).toBe('0');
    boxes.anchor = new DOMRect(20, 20, 80, 40);
    await act(async () => {
      // Giving the anchor a box tells nobody; the scroll event makes the overlay measure again.
      document.dispatchEvent(new Event('scroll'));
    });
    await pass(400);
    expect(getOpacity()).toBe('1');
    // One call in all: none while the anchor was hidden, and one when the surface got its place.
    expect(onPositionUpdated).toHaveBeenCalledOnce();
  });
});
