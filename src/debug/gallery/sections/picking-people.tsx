/*
 * Shows rows, pickers and forms about patients and providers, and fields and notices about cards
 * and insurance, without a service behind the pickers. Sample people are generated from two lists
 * of names. Three pickers derive from the real fields and override only the method that loads a
 * page, which then searches the samples. Examples wrapped by inPractice share one store, filled
 * when the module loads, with a practice, its preferences and a user. The examples that open
 * modals ask the application for it instead.
 */
import type { ReactNode } from 'react';
import { AttendeeAutoCompleteField } from '@/app/attendees';
import {
  CardExpiryDateField,
  CardNumberField,
  CardSecurityCodeField,
  InsuranceIssueModal,
  InsuranceNotVerifiedModal,
} from '@/app/billing';
import { Button, Form } from '@/app/kit';
import {
  BodyMetrics,
  CreatePatientForm,
  PatientRow,
  ProviderRow,
  SelectPatientField,
  SelectProviderField,
  SelectVisitTypeField,
} from '@/app/people';
import { componentFactory, View } from '@/framework';
import { DataStore, type User, type VisitType } from '@/store';
import { sleep } from '@/utils';
import { all, toTraits } from '../../samples/traits';
import type { GallerySection } from '../catalogue';
import { useApplication } from '../use-application';
import { WithStore } from '../with-store';

const FIRST_NAMES = ['Ada', 'Ben', 'Carla', 'Dev', 'Elif', 'Femi', 'Greta', 'Hugo', 'Iris'];
const LAST_NAMES = ['Abbott', 'Brandt', 'Castillo', 'Dunn', 'Eze'];

/**
 * Makes 45 people, nine in each of five families. Dev Castillo, with family 2 and index 3, gets id
 * 1023, the gender male and the birth date 1973-04-13. Ids and dates hold for at most ten first
 * names: an index of 10 would repeat the next family's first id and give the day "110". Only the
 * first person of each family has validated insurance.
 */
const PATIENTS: User[] = LAST_NAMES.flatMap((last_name, family) =>
  FIRST_NAMES.map((first_name, index) => ({
    id: 1000 + family * 10 + index,
    role: 'patient',
    first_name,
    last_name,
    full_name: `${first_name} ${last_name}`,
    email: `${first_name}.${last_name}@example.test`.toLowerCase(),
    gender: index % 2 ? 'male' : 'female',
    dob: `${1950 + family * 10 + index}-04-1${index}`,
    insurance_last_validated_at: '2024-01-01',
    insurance_validation_result: { validated: index === 0 },
  })),
);

/**
 * Turns each patient into a provider with an id 1000 higher, so the two ranges, 1000 to 1048 and
 * 2000 to 2048, don't meet. The role must come after the spread to replace 'patient'. By index %
 * 3, a remainder of 0 is available and schedulable, 1 is schedulable only, and 2 is neither.
 */
const PROVIDERS: User[] = PATIENTS.map((person, index) => ({
  ...person,
  id: person.id + 1000,
  role: 'physician',
  full_name_with_prefix: `Dr. ${person.full_name}`,
  specialty: 'Family medicine',
  is_available: index % 3 === 0,
  is_schedulable: index % 3 !== 2,
  is_scheduling_available: index % 3 !== 2,
  occupied_time: 25,
  waiting_visit_count: 2,
}));

/**
 * The id is the position in the list, so the first type has id 0; code that tests an id for truth
 * would miss it.
 */
const VISIT_TYPES: VisitType[] = ['General visit', 'Skin visit', 'Yearly checkup'].map((name, id) => ({
  id,
  name,
}));

/**
 * The order decides the roles: Ada has index 0 and validated insurance, Ben has index 1 and does
 * not.
 */
const [ADA, BEN] = PATIENTS as [User, User];
/**
 * Index 0 is available now, and index 1 can only be scheduled. The cast removes the undefined that
 * a checked index may add, so both lists must keep at least two entries.
 */
const [AVAILABLE, BY_APPOINTMENT] = PROVIDERS as [User, User];

/** Answers with samples in place of the service, which requires a sign-in. */
async function findPage<R extends User | VisitType>(
  records: R[],
  names: (record: R) => unknown,
  request: { search: string; offset: number; limit: number },
) {
  // A short wait, so that the pickers pass through their loading state.
  await sleep(300);
  // Ignores case and matches any part of the name. An empty search matches every record, as each
  // string includes the empty one.
  const found = records.filter((record) =>
    String(names(record)).toLowerCase().includes(request.search.toLowerCase()),
  );
  // The total is counted before the page is cut, so a picker can tell that more is to come.
  // Searching for "dunn" finds 9 patients; with offset 5 and limit 10 the page holds 4 of them and
  // totalInSet is still 9.
  return { items: found.slice(request.offset, request.offset + request.limit), totalInSet: found.length };
}

/**
 * Taken from the third parameter of findPage, so the pickers follow when its shape changes. Within
 * this module the name hides the global Request type of the platform.
 */
type Request = Parameters<typeof findPage>[2];

/**
 * Keeps all other behaviour of the parent field. The search looks at full_name, which has no
 * prefix, so typing "Dr." finds nobody.
 */
const ProviderPicker = componentFactory(
  'SampleProviderField',
  ({ Parent }) =>
    class extends Parent {
      override fetchPage(request: Request) {
        return findPage(PROVIDERS, ({ full_name }) => full_name, request);
      }
    },
  { parent: SelectProviderField },
);

/**
 * Searches the patients in the same way, through the same override.
 */
const PatientPicker = componentFactory(
  'SamplePatientField',
  ({ Parent }) =>
    class extends Parent {
      override fetchPage(request: Request) {
        return findPage(PATIENTS, ({ full_name }) => full_name, request);
      }
    },
  { parent: SelectPatientField },
);

/**
 * This parent loads through a different method, with an offset and a limit but no search text. An
 * empty search is passed on, so each of the three types matches.
 */
const VisitTypePicker = componentFactory(
  'SampleVisitTypeField',
  ({ Parent }) =>
    class extends Parent {
      override getVisitTypesAction(offset: number, limit: number) {
        return findPage(VISIT_TYPES, ({ name }) => name, { search: '', offset, limit });
      }
    },
  { parent: SelectVisitTypeField },
);

/**
 * Preference names that are all switched on for the sample practice below.
 */
const PREFERENCES = [
  'family_accounts',
  'feature_flag_create_patient',
  'validate_insurance_registration_flow',
];

/**
 * One store serves every example made by inPractice, so a change that one example writes to it is
 * there for the others as well.
 */
const store = new DataStore();
// Runs once when the module loads and is not awaited. The number 1 must agree in three places: the
// practice's id, the owner of the preferences and currentPracticeID in the session.
void store.multiDispatchUpdate({
  data: {
    users: [ADA],
    practices: [{ id: 1, name: 'Sample Clinic' }],
    preferences: toTraits('Practice', 1, all(true, PREFERENCES)),
    session: { currentPracticeID: 1 },
  },
});

/** Gives an example the whole width, in a practice that has every feature that it can show. */
const inPractice = (children: ReactNode) => () => (
  <WithStore store={store}>
    <View style={{ width: '100%' }}>{children}</View>
  </WithStore>
);

/**
 * Stands in for handlers whose presence matters to an example but whose press has nothing to do.
 */
const ignore = () => undefined;

/**
 * The dependant is a copy of Ben with Ada as creator, so the shared record stays an adult in the
 * row above. The two providers get the same handlers and differ only in their availability.
 */
export const rows: GallerySection = {
  title: 'Patient and provider rows',
  examples: {
    Patients: inPractice(
      <>
        <PatientRow patient={ADA} hideInsuranceStatus={false} />
        <PatientRow patient={BEN} hideInsuranceStatus={false} hideDOB={false} />
        <PatientRow
          patient={{ ...BEN, is_dependent: true, creator: ADA }}
          hideDependent={false}
          onSelect={ignore}
        />
      </>,
    ),
    Providers: inPractice(
      <>
        <ProviderRow provider={AVAILABLE} hideWaitTime={false} onSeeNow={ignore} onScheduleVisit={ignore} />
        <ProviderRow
          provider={BY_APPOINTMENT}
          hideWaitTime={false}
          onSeeNow={ignore}
          onScheduleVisit={ignore}
        />
        <ProviderRow provider={AVAILABLE} showWaitingData rightIcon="fal-fa-chevron-right" />
        <ProviderRow provider={AVAILABLE} waiting />
      </>,
    ),
  },
};

/**
 * The pickers sit in a form because they carry validation rules. The attendee field needs no
 * override, as it takes all 45 patients directly as options.
 */
export const pickers: GallerySection = {
  title: 'Pickers',
  examples: {
    'A provider, a patient and a visit type': inPractice(
      <Form>
        <ProviderPicker caption="Provider" validate="required" optionAll responsive hidePopupOnBlur />
        <PatientPicker caption="Patient" validate="required" hidePopupOnBlur />
        <VisitTypePicker caption="Visit type" validate="required" hidePopupOnBlur />
      </Form>,
    ),
    'An attendee, known or new': inPractice(
      <AttendeeAutoCompleteField testID="attendee" options={PATIENTS} />,
    ),
  },
};

export const personForms: GallerySection = {
  title: 'Forms about a person',
  examples: {
    'Height and weight': inPractice(<BodyMetrics autoLoadSave={false} />),
    'A new patient': () => {
      const app = useApplication();
      const open = () => {
        // The form needs the function that closes the modal, but that function is known only after
        // showAlertModal returns. The arrow reads it later, at the time of closing, so it must not
        // be called while the modal is still being created. The optional call covers a result of
        // undefined.
        const close = app.showAlertModal({
          title: 'Create Patient',
          buttons: [],
          children: <CreatePatientForm closeModal={() => close?.()} />,
        });
      };
      return <Button caption="Create a patient" onPress={open} />;
    },
  },
};

export const billing: GallerySection = {
  title: 'Cards and insurance',
  examples: {
    'A card': inPractice(
      <Form columns={2}>
        <CardNumberField colSpan={2} />
        <CardExpiryDateField caption="Expiration Date" validate="required" />
        <CardSecurityCodeField caption="Security Code" validate="required" />
      </Form>,
    ),
    'Notices about insurance': () => {
      const app = useApplication();
      // The element is made during the render and pushed on a press, so opening it does not depend
      // on any state here.
      const notVerified = (
        <InsuranceNotVerifiedModal
          message="Your insurer does not know this policy number."
          onUpdateInsurance={ignore}
        />
      );
      return (
        <>
          <Button caption="No price" onPress={() => app.pushModal(<InsuranceIssueModal />)} />
          <Button caption="Not verified" onPress={() => app.pushModal(notVerified)} />
        </>
      );
    },
  },
};
