/*
 * Gallery examples of the header, the side menu and the account menus. The menus need a signed-in
 * person, so a store of their own is filled once with a family and a practice, and SignedIn puts
 * it around them. The phone headers and the language choice are shown without that wrapper.
 */
import type { ReactNode } from 'react';
import {
  HeaderBar,
  LanguageSelect,
  PatientAccountTitleButton,
  SideMenuContent,
  type SideMenuEntry,
  UserProfileButton,
} from '@/app/chrome';
import { View } from '@/framework';
import { DataStore, type User } from '@/store';
import type { GallerySection } from '../catalogue';
import { WithStore } from '../with-store';

/**
 * Ties the records together: the practice, each person's list and the session must name the same
 * id.
 */
const PRACTICE = 7;

/**
 * Derives the email and full name from the first name. The extra properties are spread last, so
 * they can override any of these defaults.
 */
const person = (id: number, first: string, more: Partial<User> = {}): User => ({
  id,
  email: `${first.toLowerCase()}.wong@example.test`,
  role: 'patient',
  first_name: first,
  last_name: 'Wong',
  full_name: `${first} Wong`,
  practice_ids: [PRACTICE, 8],
  ...more,
});

/**
 * Both signed-in examples get this same store, so a change made through one reaches the other's
 * data too.
 */
const store = new DataStore();
// The returned promise is deliberately not awaited. Users 2 and 3 are dependants whose creator is
// user 1, the same id the session has as both master and current user.
void store.multiDispatchUpdate({
  data: {
    practices: [{ id: PRACTICE, name: 'Harbor Family Health' }],
    users: [
      person(1, 'Samantha'),
      person(2, 'Noah', { is_dependent: true, creator_user_id: 1 }),
      person(3, 'Lily', { is_dependent: true, creator_user_id: 1 }),
    ],
    session: { masterUserID: 1, currentUserID: 1, currentPracticeID: PRACTICE },
  },
});

/** As it looks to a signed-in person. */
function SignedIn({ height, children }: { height?: number; children: ReactNode }) {
  // Without a height the view is as tall as its content; the side menu asks for 420.
  return (
    <WithStore store={store}>
      <View style={{ flexGrow: 1, flexBasis: '100%', height }}>{children}</View>
    </WithStore>
  );
}

const ENTRIES: SideMenuEntry[] = [
  { order: 1, icon: 'fal-fa-user-circle', title: { term: 'personal_info' } },
  { order: 2, icon: 'fal-fa-calendar-alt', title: { term: 'upcoming_visits' } },
  { order: 3, icon: 'fal-fa-shield-plus', title: { term: 'insurance' } },
  { order: 4, icon: 'fal-fa-user-headset', title: { term: 'contact_support' } },
];

export const account: GallerySection = {
  title: 'Header and menus',
  examples: {
    'Header of a phone': () => (
      <View style={{ flexGrow: 1, flexBasis: '100%', gap: 8 }}>
        <HeaderBar title="Upcoming Visits" sideMenu />
        <HeaderBar title={{ term: 'contact_support' }} back sideMenu />
        <HeaderBar title="What brings you here today? Tell us in a few words" onCancel={() => {}} />
      </View>
    ),
    'Side menu': () => (
      <SignedIn height={420}>
        <SideMenuContent onGetSideMenuItems={() => ENTRIES} />
      </SignedIn>
    ),
    'Menus of wide views': () => (
      <SignedIn>
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 32 }}>
          <UserProfileButton showAvatar />
          <PatientAccountTitleButton />
        </View>
      </SignedIn>
    ),
    Language: () => <LanguageSelect />,
  },
};
