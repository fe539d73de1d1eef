/*
 * Hands a surface's content to the overlay found in the context instead of drawing it in place.
 * After mounting and after an update the element is built anew and given to addChild, so the
 * overlay gets the current props; unmounting gives it to removeChild. Without an overlay nothing
 * is registered, and the children are drawn where they stand.
 */
import type { ReactNode } from 'react';
import { componentFactory } from '../base';
import { type ContextRecord, ZOContext } from '../core';
import { type StyleValue, View } from '../views';
import type { ChildState } from './child-states';
import type { Overlay, Surface, SurfaceProps } from './overlay';

export interface PaperProps extends SurfaceProps {
  className?: string;
  style?: StyleValue;
  children?: ReactNode;
}

/** A surface whose content is drawn in the overlay around it, with the context of the place where it stands. */
export const Paper = componentFactory(
  'Paper',
  ({ Parent }) =>
    class Paper extends Parent<PaperProps> {
      /** True once the overlay has closed it, until its owner stops drawing it. */
      declare _isClosed?: boolean;

      getOverlay(): Overlay | undefined {
        return this.context._zoOverlay as Overlay | undefined;
      }

      _getSurface(): Surface {
        const { id = this.getComponentID(), ...props } = this.props;
        // The spread comes first, so the owner, context and `_onLeaving` set here win over the
        // props; `_onLeaving` still calls the one from the props and passes on its answer.
        return (
          <PaperSurface
            {...props}
            key={id}
            id={id}
            owner={this}
            onLeaving={this._onLeaving}
            context={this.context}
          />
        );
      }

      _onLeaving(child: ChildState): unknown {
        this._isClosed = true;
        return this.props.onLeaving?.(child);
      }

      override componentMounted() {
        super.componentMounted();
        this.getOverlay()?.addChild(this._getSurface());
      }

      override componentDidUpdate() {
        // Once the overlay has closed it, another drawing of the owner must not add it again.
        if (!this._isClosed) this.getOverlay()?.addChild(this._getSurface());
      }

      override componentUnmounting() {
        this.getOverlay()?.removeChild(this._getSurface());
        super.componentUnmounting();
      }

      override render(children?: ReactNode) {
        return this.getOverlay() ? null : children;
      }
    },
);
export type Paper = InstanceType<typeof Paper>;

function PaperSurface({
  context,
  className,
  style,
  pointerEvents = 'box-none',
  testID,
  children,
}: PaperProps & { context: ContextRecord; testID?: string }) {
  // The overlay draws this at another place in the tree, so the owner's context has to be provided
  // anew.
  return (
    <ZOContext.Provider value={context}>
      <View className={className} style={style} pointerEvents={pointerEvents} testID={testID}>
        {children}
      </View>
    </ZOContext.Provider>
  );
}
