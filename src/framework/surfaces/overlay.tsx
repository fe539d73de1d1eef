import type { ReactElement, ReactNode } from 'react';
import { findDOMNode, keyboard, listenToPage } from '@/platform';
import { areObjectsEqualShallow, nextTick } from '@/utils';
import { componentFactory, type ResolveContext, type Values } from '../base';
import { Component, type Handler } from '../core';
import type { StyleInput } from '../theme';
import { type StyleValue, View } from '../views';
import type { ChildState } from './child-states';
import { overlayStyles } from './overlay-styles';
import { type AnchorPosition, type Area, type Placement, placeAtAnchor } from './place-at-anchor';
import { type AnimationStyle, type TransitionChildProps, TransitionGroup } from './transition-group';

/** What the overlay reads of an element that floats in it. */
export interface SurfaceProps {
  /** An element with the id of one that is shown takes its place. */
  id?: string;
  /** Who shows it. */
  owner?: unknown;
  /** False keeps it in its place, but neither seen nor felt. */
  visible?: boolean;
  /** The component or element that it is placed at. */
  anchor?: unknown;
  anchorPosition?: AnchorPosition;
  /** Edges of the overlay that it may not cross, in layout units. */
  constrainToArea?: Partial<Area>;
  pointerEvents?: 'auto' | 'none' | 'box-none' | 'box-only';
  /** Closes on a press outside, and when all are to close. */
  autoClose?: boolean;
  /** Surfaces of one group take each other's place. */
  popupGroup?: string;
  /** Asked when another surface is added or all are to close; true closes this one. */
  onShouldClose?: Handler<[request: CloseRequest]>;
  /** Told where an anchored surface was put, and whenever that changes. */
  onPositionUpdated?: Handler<{ position: Placement }>;
  calculateStyle?(args: {
    anchor: unknown;
    anchorLayout: DOMRect | undefined;
    targetLayout: DOMRect | undefined;
    position: Placement | undefined;
  }): StyleInput;
  onEntering?: Handler<[child: ChildState]>;
  onMounted?: Handler<[child: ChildState]>;
  onEntered?: Handler<[child: ChildState]>;
  onLeaving?: Handler<[child: ChildState]>;
  onLeft?: Handler<[child: ChildState]>;
}

export type Surface = ReactElement<SurfaceProps>;

export interface CloseRequest {
  child: Surface;
  childProps: SurfaceProps;
  action: 'add' | 'close';
  /** The surface that is being added. */
  actionChild?: Surface;
}

export interface OverlayProps {
  className?: string;
  containerStyle?: StyleValue;
  children?: ReactNode;
}

type OverlayState = {
  /** The later, the higher. */
  children: readonly Surface[];
  placements: Readonly<Record<string, Placement>>;
  /** What the on-screen keyboard covers, in layout units. */
  coveredHeight: number;
};

/** Presses on an element with this class close nothing. */
const IGNORED = '.rarezeAppOverlayIgnoreClick';

const getElement = (component: unknown): Element | null =>
  component instanceof Component ? component.getHostNode() : findDOMNode(component);

const isSame = (a: Surface, b: Surface) => a === b || a.props.id === b.props.id;

/** The layer above its content on which everything floats: modals, popups, tooltips and toasts. */
export const Overlay = componentFactory(
  'Overlay',
  ({ Parent }) =>
    class Overlay extends Parent<OverlayProps, OverlayState> {
      static override styleSheet = overlayStyles;

      readonly _records = new Map<string, ChildState>();
      declare _stopListening?: (() => void)[];

      override resolveState(context: ResolveContext<OverlayProps>): Values {
        return this.own(
          super.resolveState(context),
          this.getState({ children: [], placements: {}, coveredHeight: 0 }),
        );
      }

      override provideContext(): Values {
        return { ...super.provideContext(), _zoOverlay: this };
      }

      override componentMounted() {
        super.componentMounted();
        this._stopListening = [
          listenToPage('pointerdown', this._onPagePress),
          listenToPage('scroll', this._placeChildren),
          keyboard.onShow(({ endCoordinates }) => this.setState({ coveredHeight: endCoordinates.height })),
          keyboard.onHide(() => this.setState({ coveredHeight: 0 })),
        ];
      }

      override componentDidUpdate() {
        this._placeChildren();
      }

      override componentUnmounting() {
        for (const stop of this._stopListening ?? []) stop();
        super.componentUnmounting();
      }

      // ---------------------------------------------------------------- who is shown

      /** Asks every surface whether it closes. */
      closeAll() {
        this.setState({ children: this.requestChildrenClose(null, () => false, 'close') });
      }

      /** Asks the surfaces to close, and answers those that stay. */
      requestChildrenClose(
        children: readonly Surface[] | null,
        keep: (child: Surface) => boolean,
        action: CloseRequest['action'],
        extra?: Partial<CloseRequest>,
      ): readonly Surface[] {
        return (children ?? this.state.children).filter((child) => {
          if (!child) return false;
          const { props } = child;
          if (!this._isChildReady(child) || keep(child)) return true;
          return Boolean(
            props.onShouldClose &&
              !props.onShouldClose.call(this, { child, childProps: props, action, ...extra }),
          );
        });
      }

      /** Shows the surface, or its newer form. */
      async addChild(child: Surface | null | undefined): Promise<void> {
        if (!child) return;
        const isOwn = (other: Surface) => isSame(other, child) && other.props.owner === child.props.owner;
        // What is shown already changes at once: a text typed in it must not lag behind. What follows another owner's
        // waits for its turn, or it would be taken away in that one's place.
        if (!this.state.children.some(isOwn)) await nextTick();
        if (this._replaceChild(child)) return;
        const children = [...this.state.children, child];
        this.setState({
          children: this.requestChildrenClose(children, (other) => other === child, 'add', {
            actionChild: child,
          }),
        });
      }

      _replaceChild(child: Surface): boolean {
        const children = this.state.children;
        const isKnown = children.some((other) => isSame(other, child));
        if (isKnown)
          this.setState({ children: children.map((other) => (isSame(other, child) ? child : other)) });
        return isKnown;
      }

      async removeChild(child: Surface | null | undefined): Promise<void> {
        if (!child) return;
        await nextTick();
        const children = this.state.children;
        if (children.some((other) => isSame(other, child)))
          this.setState({ children: children.filter((other) => !isSame(other, child)) });
      }

      /** A press outside an anchored surface, and outside all above it, asks it to close. */
      _onPagePress({ target }: Event) {
        const children = this.state.children;
        if (!children.some(({ props }) => props.anchor) || !(target instanceof Element)) return;
        if (target.closest(IGNORED)) return;
        const contains = (child: Surface) => this._getRecord(child)?.node?.contains(target) ?? false;
        const pressed = children.findIndex(contains);
        const remaining = this.requestChildrenClose(
          children,
          (child) =>
            !child.props.anchor ||
            children.indexOf(child) <= pressed ||
            (getElement(child.props.anchor)?.contains(target) ?? false),
          'close',
        );
        if (remaining.length < children.length) this.setState({ children: remaining });
      }

      // ---------------------------------------------------------------- where it is shown

      _getRecord({ key }: Surface): ChildState | undefined {
        return this._records.get(String(key));
      }

      _getChildPosition({ props }: Surface): Placement | undefined {
        return this.state.placements[String(props.id)];
      }

      _isChildReady(child: Surface): boolean {
        return child.props.visible !== false && !(child.props.anchor && !this._getChildPosition(child));
      }

      /** Measures the anchored surfaces anew, and moves those whose place has changed. */
      _placeChildren() {
        const anchored = this.state.children.filter(({ props }) => props.anchor);
        const before = this.state.placements;
        if (anchored.length === 0 && Object.keys(before).length === 0) return;
        // A surface that is leaving keeps its last placement.
        const placements = Object.fromEntries(
          Object.entries(before).filter(([id]) => this._records.get(id)?.state === 'leaving'),
        );
        const moved: Surface[] = [];
        for (const child of anchored) {
          const id = String(child.props.id);
          const placement = this._measureChild(child);
          if (!placement) continue;
          const isSamePlace = JSON.stringify(placement) === JSON.stringify(before[id]);
          placements[id] = isSamePlace ? before[id]! : placement;
          if (!isSamePlace) moved.push(child);
        }
        if (areObjectsEqualShallow(placements, before)) return;
        this.setState({ placements });
        for (const child of moved)
          child.props.onPositionUpdated?.call(this, { position: placements[String(child.props.id)]! });
      }

      /** Nothing while the surface or its anchor isn't drawn, such as an anchor in a modal below the top one. */
      _measureChild(child: Surface): Placement | undefined {
        const { anchor, anchorPosition = {}, constrainToArea } = child.props;
        const root = this.getReference<HTMLElement>('overlayRoot')?.getBoundingClientRect();
        const anchorBox = getElement(anchor)?.getBoundingClientRect();
        const box = this._getRecord(child)?.node?.getBoundingClientRect();
        if (!root || !box || !anchorBox || anchorBox.width + anchorBox.height === 0) return undefined;
        const margin = this.styleProp('SCREEN_MARGIN', 0);
        return placeAtAnchor(
          {
            left: anchorBox.left - root.left,
            top: anchorBox.top - root.top,
            width: anchorBox.width,
            height: anchorBox.height,
          },
          box,
          anchorPosition,
          {
            left: margin,
            top: margin,
            right: root.width - margin,
            bottom: root.height - margin,
            ...constrainToArea,
          },
        );
      }

      // ---------------------------------------------------------------- transitions

      _callChild(name: 'onEntering' | 'onMounted' | 'onEntered' | 'onLeaving' | 'onLeft', child: ChildState) {
        return (child.element?.props as SurfaceProps | undefined)?.[name]?.call(this, child);
      }

      onChildEntering(child: ChildState) {
        return this._callChild('onEntering', child);
      }

      onChildMounted(child: ChildState) {
        this._records.set(child.id, child);
        this._placeChildren();
        return this._callChild('onMounted', child);
      }

      onChildEntered(child: ChildState) {
        return this._callChild('onEntered', child);
      }

      onChildLeaving(child: ChildState) {
        return this._callChild('onLeaving', child);
      }

      onChildLeft(child: ChildState) {
        this._records.delete(child.id);
        return this._callChild('onLeft', child);
      }

      onAnimationStyle(child: ChildState): AnimationStyle {
        const { element, animation } = child;
        if (!element) return null;
        const surface = element as Surface;
        const { anchor, calculateStyle } = surface.props;
        const position = this._getChildPosition(surface);
        return [
          this.style('childContainer', !anchor && 'defaultPaperStyle'),
          { opacity: this._isChildReady(surface) ? animation : 0 },
          // Moved and not set off to the right, where the edge of the screen would narrow it.
          position && { transform: [{ translateX: position.left }, { translateY: position.top }] },
          calculateStyle &&
            this.style(
              calculateStyle.call(this, {
                anchor,
                anchorLayout: getElement(anchor)?.getBoundingClientRect(),
                targetLayout: child.node?.getBoundingClientRect(),
                position,
              }),
            ),
        ];
      }

      _getChildProps({ child }: { child: ChildState }): TransitionChildProps {
        const surface = child.element as Surface;
        const { pointerEvents = 'box-none' } = surface.props;
        return {
          pointerEvents: this._isChildReady(surface) ? pointerEvents : 'none',
          onLayout: surface.props.anchor ? this._placeChildren : undefined,
        };
      }

      override render(children?: ReactNode) {
        const { className, containerStyle } = this.props;
        return (
          <View
            className={[this.getRootClassName(), className].filter(Boolean).join(' ')}
            style={this.style('internalContainer', containerStyle as StyleInput)}
            onLayout={this._placeChildren}
          >
            {children}
            <TransitionGroup
              style={this.style('overlay', { bottom: this.state.coveredHeight })}
              pointerEvents="box-none"
              rootViewRef={this.captureReference<HTMLElement>('overlayRoot')}
              childProps={this._getChildProps}
              onAnimationStyle={this.onAnimationStyle}
              onEntering={this.onChildEntering}
              onMounted={this.onChildMounted}
              onEntered={this.onChildEntered}
              onLeaving={this.onChildLeaving}
              onLeft={this.onChildLeft}
            >
              {this.state.children}
            </TransitionGroup>
          </View>
        );
      }
    },
);
export type Overlay = InstanceType<typeof Overlay>;
