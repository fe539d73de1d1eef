/*
 * Tells a patient, a guest or the reassigning provider who has the visit now. The props pick one
 * of three pairs of texts, and the store supplies the user whom the parent's card shows through
 * `getUser`. Only the patient's variant comes without a confirming button.
 */
import { CLOSE_RESULT, type ModalButtonEntry } from '@/app/kit';
import { componentFactory, type ResolveContext, rarezeStyleFactory, type Values } from '@/framework';
import type { Reference, User } from '@/store';
import { UserCardModal } from '../user-card-modal/user-card-modal';

interface PatientReassignedModalProps {
  /** Who has the visit now. A colleague who isn't stored yet is shown as soon as they are. */
  provider?: Reference<User>;
  /** Shown to the patient; with `attendee` to a guest; with neither to the provider who reassigned it. */
  patient?: boolean;
}

/**
 * Each pair is the title followed by the message; `resolveProps` takes them apart by position.
 */
const TEXTS = {
  patient: ['you_have_been_assigned_to', 'you_will_be_seen_as_soon_as_possible'],
  attendee: ['this_visit_has_been_assigned_to', 'the_provider_will_join_as_soon_as_possible'],
  provider: [
    'the_patient_has_been_successfully_assigned_to',
    'you_will_see_details_once_provider_ends_visit',
  ],
} as const;

const patientReassignedSuccessfullyModalStyles = rarezeStyleFactory(() => ({
  container: { desktop: { maxWidth: 390 } },
}));

/** Tells to whom a visit has gone. */
export const PatientReassignedModal = componentFactory(
  'PatientReassignedModal',
  ({ Parent }) =>
    class PatientReassignedModal extends Parent<PatientReassignedModalProps> {
      static override styleSheet = patientReassignedSuccessfullyModalStyles;

      override resolveProps(...args: Parameters<UserCardModal['resolveProps']>): this['props'] {
        const props = super.resolveProps(...args);
        // `patient` is tested first, so it wins when `attendee` is set too. With neither, the
        // provider's texts apply.
        const [title, message] = TEXTS[props.patient ? 'patient' : props.attendee ? 'attendee' : 'provider'];
        // The texts come after the spread and so replace any title or message given by the opener.
        return { ...props, title: this.langTerm(title), message: this.langTerm(message) };
      }

      override resolveState(context: ResolveContext<PatientReassignedModalProps>): Values {
        const { state, selectors, props } = context;
        // The prop is only a reference. The user is looked up in the store here, and stays
        // undefined until found.
        return this.own(super.resolveState(context), { provider: selectors.getUser(state, props.provider) });
      }

      override getUser(): User | undefined {
        return this.state.provider;
      }

      override getButtons(): readonly ModalButtonEntry[] {
        // For a patient the entry is `false` instead of a button, so the list still has one
        // element.
        return [
          !this.props.patient && {
            caption: this.langTerm('okay'),
            testID: 'patientReassignedSuccessfullyModalConfirm',
            actionable: true,
            onPress: (press) => this.resolve('onClose', CLOSE_RESULT.confirmed, press),
          },
        ];
      }
    },
  { parent: UserCardModal },
);
