/*
 * Shows a message in an alert modal, with the card of the person concerned above it.
 * `resolveState` takes the current visit and its two sides from the store, `getUser` chooses one
 * of them unless the props name a person, and `getContent` draws the card and then the message.
 * The single button closes the modal as confirmed.
 */
import type { ReactNode } from 'react';
import {
  AlertModal,
  type AlertModalProps,
  CLOSE_RESULT,
  type ContentArguments,
  type ModalButtonEntry,
} from '@/app/kit';
import { UserCard, type UserCardProps } from '@/app/people';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import type { ID, User, Visit } from '@/store';
import { noe } from '@/utils';
import { userCardModalStyles } from './user-card-modal-styles';

export interface UserCardModalProps extends AlertModalProps {
  /** The person on the card; by default the other side of the current visit. */
  user?: User | null;
  /** Shows the visit's provider, whether or not a patient is looking. */
  patientUserCard?: boolean;
  /** An invited attendee is looking, who is shown the visit's provider too. */
  attendee?: boolean;
  size?: UserCardProps['size'];
}

interface UserCardModalState {
  /**
   * Broader than its name: also true when `patientUserCard` is set or nobody is signed in. It
   * decides that the provider's card is shown.
   */
  isPatient: boolean;
  provider?: User;
  patient?: User;
  currentUserID?: ID | null;
  visitID?: ID | null;
  patientID?: ID | null;
  visit?: Visit;
}

/** A message about a person, with their card above it. */
export const UserCardModal = componentFactory(
  'UserCardModal',
  ({ Parent }) =>
    class UserCardModal extends Parent<UserCardModalProps, UserCardModalState> {
      static override styleSheet = userCardModalStyles;

      override resolveState(context: ResolveContext<UserCardModalProps>): Values {
        const { state, selectors, props } = context;
        const visit = selectors.getCurrentVisit(state);
        const currentUserID = selectors.getCurrentUserID(state);
        return this.own(super.resolveState(context), {
          isPatient:
            props.patientUserCard === true || !currentUserID || selectors.isCurrentUserAPatient(state),
          provider: selectors.getCurrentVisitProvider(state),
          patient: selectors.getCurrentVisitPatient(state),
          currentUserID,
          visitID: visit?.id,
          patientID: selectors.getCurrentVisitPatientID(state),
          visit,
        });
      }

      getUser(): User | null | undefined {
        const { user, attendee } = this.props;
        const { isPatient, provider, patient } = this.state;
        // A null `user` falls through just like a missing one. A provider who is looking gets the
        // patient, but with `attendee` the same viewer gets the provider. The chosen side may be
        // undefined, as without a current visit, and then there is no card.
        return user ?? (isPatient || attendee ? provider : patient);
      }

      override getButtons(): readonly ModalButtonEntry[] {
        return [
          {
            caption: this.langTerm('got_it'),
            testID: 'providerReassignPatientModalClose',
            actionable: true,
            // The result is laid over the press, so it wins over any `result` the press may carry.
            onPress: (press) => this.close({ ...press, result: CLOSE_RESULT.confirmed }),
          },
        ];
      }

      /**
       * The message is drawn whether or not there is a card; the parent's content follows only
       * when there are children.
       */
      override getContent(args: ContentArguments): ReactNode {
        const user = this.getUser();
        return (
          <>
            {user && (
              <UserCard
                user={user}
                size={this.props.size ?? 'medium'}
                style={this.style('userCard')}
                nameStyle={this.style('nameStyle')}
              />
            )}
            {this.renderMessage()}
            {!noe(args.children) && super.getContent(args)}
          </>
        );
      }
    },
  { parent: AlertModal },
);
/**
 * The factory returns a value, so this gives the instance's type the same name, and one import
 * serves for both.
 */
export type UserCardModal = InstanceType<typeof UserCardModal>;
