/*
 * Builds one object from the exports of the application, framework and service modules. The
 * application's modules are first merged into a flat record; pick then sorts that record, together
 * with the framework's exports, by predicates on value and name. All of it happens once, when the
 * module loads, so a modal registered later doesn't show up under Modals.
 */
import * as api from '@/api';
import * as account from '@/app/account';
import * as attachments from '@/app/attachments';
import * as attendees from '@/app/attendees';
import * as billing from '@/app/billing';
import * as chart from '@/app/chart';
import * as chat from '@/app/chat';
import * as chrome from '@/app/chrome';
import * as kit from '@/app/kit';
import * as patients from '@/app/patients';
import * as people from '@/app/people';
import * as prescriptions from '@/app/prescriptions';
import * as scheduling from '@/app/scheduling';
import * as signIn from '@/app/sign-in';
import * as video from '@/app/video';
import * as visitRequest from '@/app/visit-request';
import * as visits from '@/app/visits';
import * as waitingRoom from '@/app/waiting-room';
import * as workspace from '@/app/workspace';
import * as framework from '@/framework';
import * as language from '@/language';
import * as navigation from '@/navigation';
import * as platform from '@/platform';
import * as store from '@/store';
import * as utils from '@/utils';
import * as Fields from './fields';

/**
 * When two modules export the same name, the one spread later wins, so the order of these lines
 * matters.
 */
const app = {
  ...account,
  ...attachments,
  ...attendees,
  ...billing,
  ...chart,
  ...chat,
  ...chrome,
  ...kit,
  ...patients,
  ...people,
  ...prescriptions,
  ...scheduling,
  ...signIn,
  ...video,
  ...visitRequest,
  ...visits,
  ...waitingRoom,
  ...workspace,
};

/**
 * Filters the merged exports by value and exported name. The application's come second and so
 * replace the framework's of the same name.
 */
const pick = (wanted: (value: unknown, name: string) => boolean) =>
  Object.fromEntries(Object.entries({ ...framework, ...app }).filter(([name, value]) => wanted(value, name)));

/**
 * Goes by the exported name: GenericModal or a name ending in ModalOld counts, one that merely
 * starts with Modal doesn't.
 */
const isModal = (value: unknown, name: string) =>
  framework.isValidComponent(value) && /Modal(Old)?$/.test(name);
/**
 * Excludes modals, so that a component picked here isn't picked for Modals too.
 */
const isComponent = (value: unknown, name: string) =>
  framework.isValidComponent(value) && !isModal(value, name);
/**
 * Tests the value alone; the name that pick also passes is ignored.
 */
const isMixin = (value: unknown) => utils.isPlainObject(value) && 'mixinName' in value;

/** All that the floors and rooms below the shell offer, sorted by kind, for a developer's console. */
export const namespaces = {
  API: api.API,
  AppNavigationService: navigation.AppNavigationService,
  AppUtils: { ...utils, ...platform, ...store.dataHelpers, ...app },
  Assets: { getAsset: framework.getAsset, getMediaAsset: framework.getMediaAsset },
  BaseUtils: framework,
  Color: framework.Color,
  Components: { ...pick(isComponent), ContainerView: kit.ContainerView, Fields },
  DataStore: store.DataStore,
  Language: language,
  Mixins: pick(isMixin),
  Modals: { ...pick(isModal), ...kit.getRegisteredModals() },
  NavigationService: navigation.NavigationService,
  Pages: navigation.BasePages,
  PageUtils: {
    pageFactory: navigation.pageFactory,
    hasAnyEnrollmentPageBeenVisited: navigation.hasAnyEnrollmentPageBeenVisited,
  },
  StyleSheetBuilder: framework.StyleSheetBuilder,
  Theme: framework.Theme,
  ThemeProperties: framework.ThemeProperties,
};
