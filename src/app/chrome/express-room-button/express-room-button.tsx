/*
 * Draws a button that starts a video call for the current practice, or nothing at all. The
 * practice and the feature flag are read from the store into the state, and `render` needs both. A
 * press hands over to `createVideoCall`, which makes the call and opens its page.
 */
import type { ReactNode } from 'react';
import { Button } from '@/app/kit';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { createVideoCall } from '../ad-hoc-calls';

/** Opens a video call that belongs to no visit, where the practice offers those. */
export const ExpressRoomButton = componentFactory(
  'ExpressRoomButton',
  ({ Parent }) =>
    class ExpressRoomButton extends Parent<object, { practiceID?: number; enableExpressRoom: boolean }> {
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          practiceID: selectors.getCurrentPractice(state)?.id,
          enableExpressRoom: !!selectors.getPracticeConfigEnablement(
            state,
            'feature_flag_enable_express_rooms',
            false,
          ),
        });
      }

      override render(): ReactNode {
        const { practiceID, enableExpressRoom } = this.state;
        if (!enableExpressRoom || !practiceID) return null;
        // `createVideoCall` is a plain function that works through its `this`: it needs this
        // component's `attempt`, `rarezeAPI` and `getHost`, hence the `call`.
        return (
          <Button
            caption={this.langTerm('express_room')}
            testID="expressRoomButton"
            onPress={() => createVideoCall.call(this, practiceID)}
          />
        );
      }
    },
);
