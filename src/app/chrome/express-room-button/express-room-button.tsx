import type { ReactNode } from 'react';
import { Button } from '@/app/kit';
import { componentFactory, type ResolveContext, rarezeStyleFactory, type Values } from '@/framework';
import { createVideoCall } from '../ad-hoc-calls';

interface ExpressRoomButtonProps {
  /** It stands in the side menu; otherwise it floats at the top right of its page. */
  isMobile?: boolean;
}

const expressRoomButtonStyles = rarezeStyleFactory((theme) => ({
  createExpressRoomButton: {
    position: 'absolute',
    top: theme.DEFAULT_NAVIGATION_BAR_SIZE * 0.25,
    right: theme.DEFAULT_PADDING * 2.25,
    width: theme.DEFAULT_BUTTON_WIDTH * 1.75,
    zIndex: 5,
  },
}));

/** Opens a video call that belongs to no visit, where the practice offers those. */
export const ExpressRoomButton = componentFactory(
  'ExpressRoomButton',
  ({ Parent }) =>
    class ExpressRoomButton extends Parent<
      ExpressRoomButtonProps,
      { practiceID?: number; enableExpressRoom: boolean }
    > {
      static override styleSheet = expressRoomButtonStyles;

      override resolveState(context: ResolveContext<ExpressRoomButtonProps>): Values {
        const { state, selectors } = context;
        return {
          ...super.resolveState(context),
          practiceID: selectors.getCurrentPractice(state)?.id,
          enableExpressRoom: selectors.getPracticeConfigEnablement(
            state,
            'feature_flag_enable_express_rooms',
            false,
          ),
        };
      }

      override render(): ReactNode {
        const { practiceID, enableExpressRoom } = this.state;
        if (!enableExpressRoom || !practiceID) return null;
        return (
          <Button
            caption={this.langTerm('express_room')}
            testID="expressRoomButton"
            style={this.style(!this.props.isMobile && 'createExpressRoomButton')}
            onPress={() => createVideoCall.call(this, practiceID)}
          />
        );
      }
    },
);
