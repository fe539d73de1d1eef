/*
 * Shows avatars and cards for a sample provider, a patient and the patient's child. The three
 * records are built once when the module loads and are shared by the examples, which copy a record
 * where they need a variation. Avatars are repeated over the list of sizes, while the cards vary
 * in layout and hidden fields. The last example opens its modals through the application, so they
 * appear outside the gallery's own tree.
 */
import type { ReactNode } from 'react';
import { Button, MediaLibraryModal } from '@/app/kit';
import { type AvatarSize, UserAvatar, UserCard } from '@/app/people';
import { UserCardModal } from '@/app/visits';
import { View } from '@/framework';
import type { User } from '@/store';
import { drawPortrait, withPicture } from '../../samples/portraits';
import type { GallerySection } from '../catalogue';
import { useApplication } from '../use-application';

// No account has such an id: a picture that is changed here can't become a real person's.
const PROVIDER: User = {
  id: -901,
  email: 'amelia.hart@example.test',
  role: 'physician',
  first_name: 'Amelia',
  last_name: 'Hart',
  full_name: 'Amelia Hart',
  full_name_with_prefix: 'Dr. Amelia Hart',
  specialty: 'Family Medicine',
  live_status: { status: 'in_visit', visit_id: 1 },
  ...withPicture(drawPortrait('#C98F6B', '#3B2417', '#FFFFFF')),
};

/**
 * The first and last names are in lower case while full_name has capitals, so the samples cover
 * both spellings; evening them out would lose that. Unlike the provider, this record brings no
 * picture.
 */
const PATIENT: User = {
  id: -902,
  email: 'sam.wong@example.test',
  role: 'patient',
  first_name: 'sam',
  last_name: 'wong',
  full_name: 'Sam Wong',
  gender: 'Male',
  dob: '1988-04-17',
  phone_cell: '5551234567',
};

/**
 * Refers to the patient twice, by creator_user_id and by the whole record in creator. The id must
 * stay equal to PATIENT.id, and PATIENT must be declared first, because it is read when the module
 * loads.
 */
const CHILD: User = {
  id: -903,
  email: 'noah.wong@example.test',
  role: 'patient',
  is_dependent: true,
  creator_user_id: -902,
  creator: PATIENT,
  first_name: 'Noah',
  last_name: 'Wong',
  full_name: 'Noah Wong',
  gender: 'Male',
  dob: '2019-09-02',
};

/**
 * Each size is also the React key of its avatar, so a size may appear only once.
 */
const SIZES: AvatarSize[] = ['tiny', 'small', 'xxmedium', 'xmedium', 'medium', 'large'];
/**
 * In the example about presence, index % 2 gives visit ids 0, 1, 0, 1 and so on. The provider's
 * live status names visit 1, so every second avatar, starting with 'small', is asked about the
 * visit the provider is in. The example without a last name spreads the child into a new object,
 * which leaves the shared record whole.
 */
export const avatars: GallerySection = {
  title: 'Avatars',
  examples: {
    'Without a last name': () =>
      SIZES.map((size) => <UserAvatar key={size} user={{ ...CHILD, last_name: '' }} size={size} />),
    'Of a dependant': () =>
      SIZES.map((size) => <UserAvatar key={size} user={CHILD} size={size} icon="fas-fa-users" />),
    'Present in a visit, or not': () =>
      SIZES.map((size, index) => (
        <UserAvatar key={size} user={PROVIDER} size={size} displayOnlineIndicator visitID={index % 2} />
      )),
    'By telephone, waiting, the common picture': () => (
      <>
        <UserAvatar
          user={{ id: -904, role: 'attendee', email: 'visit_attendee_1@example.test' }}
          size="medium"
        />
        <UserAvatar user={PROVIDER} size="medium" waiting />
        <UserAvatar user={PATIENT} size="medium" defaultAvatar />
      </>
    ),
    'A press changes the picture': () => (
      <>
        <UserAvatar user={PROVIDER} size="large" allowUpload hasShadow />
        <UserAvatar user={PATIENT} size="large" allowUpload testID="changeablePicture" />
      </>
    ),
  },
};

/**
 * An empty hiddenFields array asks for no field to be hidden, while the cards without the property
 * keep the component's default. The patient and the child stand side by side in both layouts, so
 * the two cases can be compared.
 */
export const cards: GallerySection = {
  title: 'Cards of people',
  examples: {
    'A provider, a patient and a dependant': () => (
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 32, flexBasis: '100%' }}>
        <UserCard user={PROVIDER} size="small" />
        <UserCard user={PATIENT} hiddenFields={[]} />
        <UserCard user={CHILD} size="large" />
      </View>
    ),
    'In a row': () => (
      <View style={{ flexGrow: 1, gap: 16 }}>
        <UserCard user={PATIENT} layout="row" avatarSize="xxmedium" hiddenFields={[]} />
        <UserCard user={CHILD} layout="row" avatarSize="xxmedium" />
      </View>
    ),
    'In a message, and asking for a picture': function Modals(): ReactNode {
      // The hook runs during the render, and the press handlers use the application it returned.
      // That is why this example must be drawn as part of a React tree and can't be called from an
      // event.
      const app = useApplication();
      return (
        <>
          <Button
            caption="Somebody else takes over"
            onPress={() => {
              app.pushModal(
                <UserCardModal
                  user={PROVIDER}
                  title="Your provider has changed"
                  message="Dr. Amelia Hart will see you now. You keep your place in the queue."
                />,
              );
            }}
          />
          <Button
            theme="white"
            caption="Choose a picture"
            onPress={() => {
              app.pushModal(<MediaLibraryModal />);
            }}
          />
        </>
      );
    },
  },
};
