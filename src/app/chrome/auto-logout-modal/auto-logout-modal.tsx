/*
 * Shows a confirm dialog that counts down from 60 in steps of one second and asks whether to
 * extend the session. Mounting starts an interval that lowers `countDown` in the state, the
 * message is drawn from that number, and unmounting stops the interval. The two buttons hand the
 * answer to the caller through `onLogout` and `onKeepAlive`. Reaching zero calls neither of them.
 */
import { AdvancedText, ConfirmModal, type ConfirmModalProps } from '@/app/kit';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { autoLogoutModalStyles } from './auto-logout-modal-styles';

export interface AutoLogoutModalProps extends ConfirmModalProps {
  onLogout(): unknown;
  onKeepAlive(): unknown;
}

const SECONDS = 60;

/** Counts down the last minute of a session. What ends it is the application's own timer. */
export const AutoLogoutModal = componentFactory(
  'AutoLogoutModal',
  ({ Parent }) =>
    class AutoLogoutModal extends Parent<AutoLogoutModalProps, { countDown: number }> {
      static override styleSheet = autoLogoutModalStyles;
      static override defaultProps = {
        allowScrolling: false,
        title: { term: 'auto_logout' },
      };

      declare _timer?: ReturnType<typeof setInterval>;

      override resolveState(context: ResolveContext<AutoLogoutModalProps>): Values {
        return this.own(super.resolveState(context), this.getState({ countDown: SECONDS }));
      }

      override componentMounted() {
        super.componentMounted();
        console.log('AUTO-LOGOUT: modal pop-up mounted');
        this._timer = setInterval(() => {
          const { countDown } = this.state;
          // The 60th tick takes the count from 1 to 0, and the 61st finds 0 and stops the
          // interval, so the number never falls below zero.
          if (countDown > 0) this.setState({ countDown: countDown - 1 });
          else clearInterval(this._timer);
        }, 1000);
      }

      override componentUnmounting() {
        // Needed when the dialog goes before the countdown is over, or the ticks would go on
        // setting the state of an unmounted component. Clearing an interval that has already
        // stopped does no harm.
        clearInterval(this._timer);
        console.log('AUTO-LOGOUT: modal pop-up unmounted');
        super.componentUnmounting();
      }

      override renderMessage() {
        return (
          <>
            <AdvancedText style={this.style('contentText', 'highlightedText')}>
              {this.langTerm('you_will_be_logged_out_in', { countDown: this.state.countDown })}
            </AdvancedText>
            <AdvancedText style={this.style('contentText')}>
              {this.langTerm('do_you_want_to_extend_your_session')}
            </AdvancedText>
          </>
        );
      }

      override getButtons() {
        return [
          {
            caption: this.langTerm('no'),
            testID: 'extendTimeNo',
            // The question is whether to extend the session, so "no" is the answer that logs out.
            onPress: () => {
              console.log('AUTO-LOGOUT: modal pop-up: click NO');
              this.props.onLogout();
            },
          },
          {
            caption: this.langTerm('yes'),
            testID: 'extendTimeYes',
            onPress: () => {
              console.log('AUTO-LOGOUT: modal pop-up: click YES');
              this.props.onKeepAlive();
            },
          },
        ];
      }
    },
  { parent: ConfirmModal },
);
/**
 * A type under the same name as the value, so that an importer can also write `AutoLogoutModal`
 * for an instance of the class.
 */
export type AutoLogoutModal = InstanceType<typeof AutoLogoutModal>;
