import type { ComponentProps, ReactNode } from 'react';
import type { EasingFunction } from 'react-native';
import { isPromise } from '@/utils';
import { componentFactory, type ResolveContext, type Values } from '../base';
import { Animated, type StyleValue } from '../views';
import { type ChildMap, type ChildState, updateChildStates } from './child-states';
import { transitionGroupStyles } from './transition-group-styles';

type AnimatedViewProps = ComponentProps<typeof Animated.View>;
export type AnimationStyle = AnimatedViewProps['style'];

/** Told of a child; a promise that it answers holds back that child's animation. */
type TransitionCallback = (child: ChildState) => unknown;

export interface TransitionChildProps extends AnimatedViewProps {
  containerStyle?: AnimationStyle;
}

export interface TransitionGroupProps {
  children?: ReactNode;
  /** Milliseconds; 0 for none. */
  duration?: number;
  easing?: EasingFunction;
  /** The style round a child; also asked for the group itself, whose record has no element. */
  onAnimationStyle?(child: ChildState): AnimationStyle;
  /** More properties of the view round each child. */
  childProps?:
    | TransitionChildProps
    | ((args: {
        child: ChildState;
        childProps: Readonly<Record<string, unknown>>;
        animationStyle: AnimationStyle;
      }) => TransitionChildProps);
  containerStyle?: AnimationStyle;
  onEntering?: TransitionCallback;
  onMounted?: TransitionCallback;
  onEntered?: TransitionCallback;
  onLeaving?: TransitionCallback;
  onLeft?: TransitionCallback;
  onRender?(args: { children: ReactNode }): ReactNode;
  onRenderChild?(args: { child: ChildState; index: number }): ReactNode;
  pointerEvents?: AnimatedViewProps['pointerEvents'];
  rootViewRef?(node: HTMLElement | null): void;
  className?: string;
  style?: StyleValue;
}

const NONE: ChildMap = new Map();

/** Draws its children, and keeps those that are taken away until they have left. */
export const TransitionGroup = componentFactory(
  'TransitionGroup',
  ({ Parent }) =>
    class TransitionGroup extends Parent<TransitionGroupProps, { childMap: ChildMap }> {
      static override styleSheet = transitionGroupStyles;

      readonly _ownState: ChildState = {
        id: 'root',
        state: 'entered',
        animation: new Animated.Value(1),
        index: 0,
      };

      override resolveState(context: ResolveContext<TransitionGroupProps>): Values {
        const { initial, props, _props } = context;
        const { childMap = NONE } = this.state;
        return this.own(super.resolveState(context), {
          childMap:
            initial || props.children !== _props?.children
              ? updateChildStates(props.children, childMap)
              : childMap,
        });
      }

      override componentMounted() {
        super.componentMounted();
        this._startTransitions();
      }

      override componentDidUpdate() {
        this._startTransitions();
      }

      override componentUnmounting() {
        for (const { animation } of this.state.childMap.values()) animation.stopAnimation();
        super.componentUnmounting();
      }

      /** Transitions start once the children are in the page: drawing a large child must not eat up its animation. */
      _startTransitions() {
        for (const child of this.state.childMap.values()) {
          if (child.state === 'entered' || child.state === child.startedState) continue;
          child.startedState = child.state;
          this._doChildTransition(child);
        }
      }

      async _doChildTransition(child: ChildState) {
        const { state, node } = child;
        // What fades away can no longer be pressed, and what lies under it can.
        node?.toggleAttribute('inert', state === 'leaving');
        const result = this.callProvidedCallback(state === 'leaving' ? 'onLeaving' : 'onEntering', [child]);
        if (isPromise(result)) {
          await result.catch(this._reportFault);
          if (child.state !== state) return;
        }
        this._doChildAnimation(child);
      }

      _getAnimationDuration(): number {
        const { duration = this.styleProp('DEFAULT_ANIMATION_DURATION', 300) } = this.props;
        return duration && this.getAnimationDuration(duration);
      }

      _doChildAnimation(child: ChildState) {
        const { state } = child;
        const now = Date.now();
        // A child that turns back halfway takes only as long as it has been under way.
        const travelled = now - (child.animationStartTime ?? Number.NEGATIVE_INFINITY);
        child.animationStartTime = now;
        Animated.timing(child.animation, {
          toValue: state === 'leaving' ? 0 : 1,
          duration: Math.min(this._getAnimationDuration(), travelled),
          easing: this.props.easing ?? this.styleProp<EasingFunction>('DEFAULT_ANIMATION_EASING'),
          useNativeDriver: false,
        }).start(({ finished }) => {
          if (!finished) return;
          child.animationStartTime = undefined;
          // The child may have just changed direction: its new transition then begins with the next drawing.
          if (child.state === state) this._onTransitionEnd(child);
        });
      }

      _onTransitionEnd(child: ChildState) {
        if (child.state === 'leaving') {
          this.callProvidedCallback('onLeft', [child]);
          this._removeChild(child);
        } else {
          child.state = 'entered';
          child.startedState = undefined;
          this.callProvidedCallback('onEntered', [child]);
          this.forceUpdate();
        }
      }

      _removeChild(child: ChildState) {
        const childMap = new Map(this.state.childMap);
        if (childMap.delete(child.id)) this.setState({ childMap });
        // React keeps the function that captures the node, and so the whole page with what was typed there.
        child.node = undefined;
      }

      /** Called at every drawing: an animated view lets go of its element and takes it again. */
      _onChildMounted(child: ChildState, node: HTMLElement | null) {
        if (!node || node === child.node) return;
        child.node = node;
        this.callProvidedCallback('onMounted', [child]);
      }

      getAnimationStyle(child: ChildState): AnimationStyle {
        return this.callProvidedCallback('onAnimationStyle', [child]);
      }

      defaultRenderChild(child: ChildState): ReactNode {
        const { element, state, id } = child;
        child.capture ??= (node) => this._onChildMounted(child, node);
        const animationStyle = this.getAnimationStyle(child);
        const given = this.props.childProps;
        const { containerStyle, pointerEvents, ...props } =
          (typeof given === 'function'
            ? given({ child, childProps: element?.props ?? {}, animationStyle })
            : given) ?? {};
        return (
          <Animated.View
            {...props}
            key={id}
            className={this.getClassName(null, 'childContainer')}
            pointerEvents={
              state === 'leaving'
                ? 'none'
                : (pointerEvents ?? (element?.props.pointerEvents as typeof pointerEvents) ?? 'auto')
            }
            style={[this.style('childContainer'), this.props.containerStyle, animationStyle, containerStyle]}
            ref={child.capture}
            data-transition-state={state}
          >
            {element}
          </Animated.View>
        );
      }

      renderChildren(): ReactNode[] {
        const { onRenderChild } = this.props;
        return [...this.state.childMap.values()].map((child, index) => {
          child.index = index;
          return onRenderChild ? onRenderChild({ child, index }) : this.defaultRenderChild(child);
        });
      }

      override render() {
        const { onRender, className, style, pointerEvents, rootViewRef } = this.props;
        const children = this.renderChildren();
        if (onRender) return onRender({ children });
        return (
          <Animated.View
            className={[this.getRootClassName(), className].filter(Boolean).join(' ')}
            style={[this.style('container', style), this.getAnimationStyle(this._ownState)]}
            pointerEvents={pointerEvents}
            ref={rootViewRef}
          >
            {children}
          </Animated.View>
        );
      }
    },
);
export type TransitionGroup = InstanceType<typeof TransitionGroup>;
