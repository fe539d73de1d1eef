import type { BasePage } from '@/app/chrome';
import {
  type ComponentBase,
  type ComponentClass,
  componentFactory,
  type HostCheck,
  type Mixin,
  type StyleSheet,
} from '@/framework';
import { isDesktop } from '@/platform';
import type { PageName } from './route-names';
import { BasePages } from './route-table';
import type { RouteDeclaration, RouteDeclarations } from './route-types';

/** The page's own styles over those of the base page that it is built on. */
export type PageStyles = (baseSheet: StyleSheet) => StyleSheet;

export interface PageFactoryOptions<Ms extends readonly Mixin[], B = typeof BasePage> {
  /** For its type alone: the base page that all routes choose, when the page uses that one's own members. */
  parent?: B;
  mixins?: readonly [...Ms];
  /** False for a page that others are built on. */
  isNavigatable?: boolean;
}

type PageDefiner<
  C extends ComponentClass,
  Ms extends readonly Mixin[],
  B extends ComponentClass = typeof BasePage,
> = Parameters<typeof componentFactory<C, B, Ms>>[1];

/** A class for each base page, "AccountInsurancePage", and its sheet, "accountInsurancePageStyles". */
export type PageVariants<C> = { [name: `${string}Page`]: C; [name: `${string}Styles`]: StyleSheet };

/**
 * Makes a page once for each base page that its flows need, and enters it in the route table for them. The
 * routes are asked for with true on phones and tablets.
 */
export function pageFactory<
  C extends ComponentClass,
  const Ms extends readonly Mixin[] = [],
  B extends ComponentClass = typeof BasePage,
>(
  styles: PageStyles | StyleSheet,
  pageName: PageName | `${string}BasePage`,
  definer: PageDefiner<C, Ms, B>,
  getRoutes: (isMobile: boolean) => RouteDeclarations,
  options?: PageFactoryOptions<Ms, B> & NoInfer<HostCheck<InstanceType<C>>>,
): PageVariants<C>;
export function pageFactory(
  styles: PageStyles | StyleSheet,
  pageName: string,
  definer: PageDefiner<ComponentClass, readonly Mixin[]>,
  getRoutes: (isMobile: boolean) => RouteDeclarations,
  { mixins, isNavigatable = true }: PageFactoryOptions<readonly Mixin[], unknown> = {},
): PageVariants<ComponentClass> {
  const groups = new Map<string, Record<string, RouteDeclaration>>();
  for (const [flow, declaration] of Object.entries(getRoutes(!isDesktop()))) {
    const baseName = chooseBasePage(flow, declaration);
    groups.set(baseName, { ...groups.get(baseName), [flow]: declaration });
  }
  if (isSheet(styles)) {
    console.error(`Error: Using pageFactory but ${styles._parentFileName} is a raw rarezeStyle!`);
  }
  const result: Record<string, unknown> = {};
  for (const [baseName, navigation] of groups) {
    const Base = BasePages[baseName] as typeof BasePage | undefined;
    if (!Base) throw new Error(`${pageName} is built on ${baseName}, which is not there yet`);
    const styleSheet = isSheet(styles) ? styles : styles(Base.styleSheet as StyleSheet);
    const name = `${Base.pagePrefix()}${pageName}`;
    result[name] = componentFactory({ name, displayName: pageName }, definer, {
      parent: Base,
      mixins,
      componentFactoryHook<P extends ComponentClass>(Page: P): P {
        Object.assign(Page, { styleSheet, navigation: isNavigatable ? navigation : undefined });
        return Base._componentFactoryHook(Page);
      },
    });
    result[`${name.charAt(0).toLowerCase()}${name.slice(1)}Styles`] = styleSheet;
  }
  return result as PageVariants<ComponentClass>;
}

/** Whether the person has just come through the enrolment; called on a component. */
export function hasAnyEnrollmentPageBeenVisited(this: Pick<ComponentBase, 'getNavigationService'>): boolean {
  const page = /^(DependentQuestionPage|PersonalInfoPage)$/;
  return this.getNavigationService()?.hasRouteBeenVisited({ flow: 'enrollment', page }) ?? false;
}

const isSheet = (styles: PageStyles | StyleSheet): styles is StyleSheet =>
  '_rarezeStyleFactory' in styles && styles._rarezeStyleFactory === true;

const BY_PAGE_TYPE: Readonly<Record<string, string>> = {
  account: 'AccountBasePage',
  enrollment: 'EnrollmentBasePage',
  auth: 'AuthBasePage',
  'visit-details': 'VisitDetailsBasePage',
  visit: 'VisitBasePage',
  'patient-home': 'PatientHomeBasePage',
  'provider-home': 'PatientHomeBasePage',
  summary: 'SummaryBasePage',
  mfa: 'UnlockBasePage',
  prescribe: 'PrescribeBasePage',
};

const BY_FLOW: readonly (readonly [flow: RegExp, basePage: string])[] = [
  [/^(enrollment|intake|onboarding)/, 'EnrollmentBasePage'],
  [/^visit$/, 'VisitBasePage'],
  [/^patientHome$/, 'PatientHomeBasePage'],
  [/^providerHome$/, 'ProviderHomeBasePage'],
  [/^auth$/, 'AuthBasePage'],
  [/^prescribe$/, 'PrescribeBasePage'],
];

function chooseBasePage(flow: string, { parentPage, pageType = '' }: RouteDeclaration): string {
  if (parentPage) {
    const { displayName, componentName } = parentPage as ComponentClass & { displayName?: string };
    return typeof parentPage === 'string' ? parentPage : (displayName ?? componentName);
  }
  const variant = /^(enrollment|intake)/.test(flow) ? 'Enrollment' : 'Account';
  if (pageType === 'question') return `${variant}QuestionBasePage`;
  if (pageType === 'notice') return `${variant}FullPageNoticeBasePage`;
  if (Object.hasOwn(BY_PAGE_TYPE, pageType)) return BY_PAGE_TYPE[pageType]!;
  return BY_FLOW.find(([pattern]) => pattern.test(flow))?.[1] ?? 'AccountBasePage';
}
