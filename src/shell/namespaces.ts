import * as api from '@/api';
import * as chrome from '@/app/chrome';
import * as kit from '@/app/kit';
import * as people from '@/app/people';
import * as signIn from '@/app/sign-in';
import * as visits from '@/app/visits';
import * as framework from '@/framework';
import * as language from '@/language';
import * as navigation from '@/navigation';
import * as platform from '@/platform';
import * as store from '@/store';
import * as utils from '@/utils';
import { Application } from './application';
import { loginResponseHandler, restoreSavedSession } from './concerns/login-response';
import { ConfigManager } from './config';

const app = { ...kit, ...people, ...chrome, ...signIn, ...visits };
const isModal = (name: string) => name.endsWith('Modal');
const components = Object.entries(app).filter(([, value]) => framework.isValidComponent(value));

/** What developers reach as `Rareze` from a console. */
export const namespaces = {
  API: api.API,
  APIUtils: { loginResponseHandler, restoreSavedSession },
  Application,
  AppNavigationService: navigation.AppNavigationService,
  AppUtils: { ...utils, ...platform, ...store.dataHelpers, ...app },
  Assets: { getAsset: framework.getAsset, getMediaAsset: framework.getMediaAsset },
  BaseUtils: framework,
  Color: framework.Color,
  Components: Object.fromEntries(components.filter(([name]) => !isModal(name))),
  ConfigManager,
  DataStore: store.DataStore,
  Language: language,
  Mixins: { Events: framework.Events, IntentParamsHelper: framework.IntentParamsHelper },
  Modals: Object.fromEntries(components.filter(([name]) => isModal(name))),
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
