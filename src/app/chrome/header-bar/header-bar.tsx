/*
 * Draws the bar above a page, as a narrow form on mobile views and a wide one elsewhere.
 * resolveState derives the login, the locale and the person or practice the page concerns, while
 * pageSteps arrives later: a new route or a changed locale calls updateRouteInfo, which asks the
 * navigation service and stores the answer with setState. Until the first answer the mobile title
 * falls back to the title prop and the wide view passes on an empty step list. Presses go to
 * callbacks provided from outside; a back press then navigates as well, unless its callback
 * answers false.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, IconButton, Link, Logo } from '@/app/kit';
import { componentFactory, type ResolveContext, type RouteInfo, type Values } from '@/framework';
import { formatVerbiageProp, type TermReference } from '@/language';
import type { FlowStep } from '@/navigation';
import { isProviderUser, type User } from '@/store';
import { AvailabilitySwitch } from '../availability-switch/availability-switch';
import { Background } from '../background/background';
import type { HeaderBarProps as SceneHeaderBarProps } from '../pages/scene/scene';
import { PracticeSwitchButton } from '../practice-switch-button/practice-switch-button';
import { UserProfileButton } from '../user-menu/user-profile-button';
import { FlowSteps } from './flow-steps';
import { headerBarStyles } from './header-bar-styles';
import { getPageSubject } from './page-subject';

/**
 * The title may be plain text or a reference to a term. Only renderMobile shows it, after
 * formatVerbiageProp has turned either form into text.
 */
export interface HeaderBarProps extends Omit<SceneHeaderBarProps, 'title'> {
  title?: string | TermReference;
}

interface HeaderBarState {
  isLoggedIn: boolean;
  userIsProvider: boolean;
  currentUser: User | undefined;
  disallowAvailabilityToggling: boolean;
  showSlideUpFullScreenDrawer: boolean;
  /**
   * No drawing method reads this. It is in the state so that a change of language reaches
   * onStateUpdated_locale, which fetches the steps again.
   */
  locale: string;
  /**
   * Set by updateRouteInfo through setState, unlike the other fields, which resolveState derives
   * anew.
   */
  pageSteps: readonly FlowStep[];
  subjectPerson: string | null | undefined;
  subjectPractice: string | null | undefined;
}

/** The bar above a page: the way back, the title and the menu on a phone; logo, account and steps on wide views. */
export const HeaderBar = componentFactory(
  'HeaderBar',
  ({ Parent }) =>
    class HeaderBar extends Parent<HeaderBarProps, HeaderBarState> {
      static override styleSheet = headerBarStyles;
      static override defaultProps = { theme: 'default', hideHeaderActions: false };

      /**
       * Guards onBack against overlapping calls. It sits on the instance and not in the state, so
       * a second press sees it at once and setting it causes no redraw.
       */
      declare _isGoingBack?: boolean;

      override resolveState(context: ResolveContext<HeaderBarProps>): Values {
        const { state, selectors, resolve } = context;
        const currentUser = selectors.getCurrentUser(state);
        const subject = getPageSubject(context, context.props.routeInfo);
        // The existing state is spread first, with an empty list as the default for pageSteps, so
        // that the freshly derived values after it win. A login counts only with both a master
        // user ID and an auth token; without an API object the result is false.
        return this.own(super.resolveState(context), {
          ...this.getState({ pageSteps: [] }),
          isLoggedIn: Boolean(selectors.getMasterUserID(state) && this.getAPI()?.rarezeAPI.getAuthToken()),
          userIsProvider: isProviderUser(currentUser),
          currentUser,
          disallowAvailabilityToggling: Boolean(
            selectors.getPracticePreferenceValue(state, 'disallow_availability_toggling'),
          ),
          showSlideUpFullScreenDrawer: resolve('ui.showSlideUpFullScreenDrawer', false),
          locale: this.getCurrentLocale(),
          subjectPerson: subject.person,
          subjectPractice: subject.practice,
        });
      }

      /**
       * Tells the components below which kind of flow they are in. The match is on the start of
       * the flow's name and ignores case: "EnrollmentStart" would count as enrollment,
       * "reEnrollment" would not. Without a current flow the name is empty and both flags are
       * false.
       */
      override provideContext(): Values {
        const flow = this.getNavigationService()?.getCurrentFlow() ?? '';
        return {
          ...super.provideContext(),
          isEnrollmentFlow: /^enrollment/i.test(flow),
          isIntakeFlow: /^intake/i.test(flow),
        };
      }

      // ---------------------------------------------------------------- steps of the page's flow

      onPropUpdated_routeInfo(
        routeInfo: RouteInfo | undefined,
        previous: RouteInfo | undefined,
        initial: boolean,
      ) {
        // Routes are compared by id, so a new routeInfo object for the same page doesn't fetch the
        // steps again.
        if (initial || routeInfo?.id !== previous?.id) this.updateRouteInfo(routeInfo);
      }

      // Steps are texts, and those are in the old language.
      onStateUpdated_locale(_locale: string, _previous: string, initial: boolean) {
        // The first run is skipped because onPropUpdated_routeInfo already fetches the steps at
        // the start.
        if (!initial) this.updateRouteInfo(this.props.routeInfo);
      }

      /**
       * Fetches the steps of the route's flow into the state. Without a navigation service, or
       * when it answers with nothing, the list becomes empty.
       */
      async updateRouteInfo(routeInfo: RouteInfo | undefined): Promise<void> {
        const navigation = this.getNavigationService();
        const route = routeInfo && { flow: routeInfo.flow, page: routeInfo.page };
        try {
          const pageSteps = (await navigation?.getFlowSteps(route)) ?? [];
          // The page may have changed during the wait. If the user goes from page 1 to page 2 and
          // the answer for 1 comes last, the ids differ and it is dropped, so it can't replace the
          // steps of page 2.
          if (this.props.routeInfo?.id === routeInfo?.id) this.setState({ pageSteps });
        } catch {
          // A flow that can't be walked has no steps to show.
        }
      }

      /**
       * Finds the step by its caption, so the route's caption and those in pageSteps must be in
       * the same language to match. Gives undefined for a route without a step and while the steps
       * are still on their way.
       */
      getThisPageStep(): FlowStep | undefined {
        const caption = this.props.routeInfo?.step?.caption;
        return caption ? this.state.pageSteps.find((step) => step.caption === caption) : undefined;
      }

      // ---------------------------------------------------------------- presses

      toggleSideMenu(): unknown {
        return this.getApp()?.toggleSideMenu();
      }

      onMenuPress(): unknown {
        return this.toggleSideMenu();
      }

      async onCancel(): Promise<void> {
        await this.callProvidedCallback('onCancel');
      }

      async onBack(event?: unknown): Promise<void> {
        // A hurried second press must not lead one page further back.
        if (this._isGoingBack) return;
        this._isGoingBack = true;
        try {
          // The callback runs first and can keep the user on the page, but only by answering
          // exactly false; undefined still leads back. The lock is held until the navigation has
          // ended.
          if ((await this.callProvidedCallback('onBack', { event })) !== false) await this.navigateBack();
        } finally {
          // Released also when the callback or the navigation throws; otherwise the back link
          // would stay dead for as long as this bar lives.
          this._isGoingBack = false;
        }
      }

      // ---------------------------------------------------------------- drawing

      _renderMobileLink(): ReactNode {
        const { back } = this.props;
        // Cancel takes precedence: with an onCancel callback the link cancels, even if the back
        // prop is set too. With neither, the area stays empty.
        const isCancel = this.hasProvidedCallback('onCancel');
        if (!isCancel && !back) return null;
        return (
          <Link
            caption={this.langTerm(isCancel ? 'cancel' : 'back')}
            eventID={isCancel ? 'cancel' : 'back'}
            testID={isCancel ? 'mobileNavCancel' : 'mobileNavBack'}
            style={this.style('mobileLink')}
            onPress={isCancel ? this.onCancel : this.onBack}
          />
        );
      }

      /** Names the person and the practice that the page is about: a parent may have been at another child's a moment ago. */
      _renderSubject(...parts: (string | null | undefined)[]): ReactNode {
        // Missing parts leave no stray separator: "Ann" and "North" give "Ann · North", null and
        // "North" give "North", and nothing at all draws no element.
        const subject = parts.filter(Boolean).join(' · ');
        if (!subject) return null;
        return (
          <AdvancedText numberOfLines={2} style={this.style('subject')} testID="pageSubject">
            {subject}
          </AdvancedText>
        );
      }

      renderMobile(): ReactNode {
        const { title, sideMenu } = this.props;
        // The caption of the flow step wins over the title prop. With neither, the whole bar is
        // left out, including its link and menu button.
        const caption = this.getThisPageStep()?.caption ?? formatVerbiageProp(title);
        if (!caption) return null;
        const { showSlideUpFullScreenDrawer: isBehindDrawer, subjectPerson, subjectPractice } = this.state;
        // One style serves the areas on both sides of the title, so they widen together when there
        // is a cancel link.
        const areaStyle = this.style(
          'mobileButtonArea',
          this.hasProvidedCallback('onCancel') && 'mobileWideButtonArea',
        );
        return (
          <ContainerView
            className={this.getRootClassName()}
            style={this.style('mobileContainer', isBehindDrawer && 'mobileContainerBehindDrawer')}
            testID="headerBar"
          >
            <ContainerView style={areaStyle}>{this._renderMobileLink()}</ContainerView>
            <ContainerView style={this.style('mobileTitleArea')}>
              <AdvancedText
                accessibilityRole="header"
                numberOfLines={3}
                style={this.style('mobileTitle')}
                testID="headerBarTitle"
              >
                {caption}
              </AdvancedText>
              {this._renderSubject(subjectPerson, subjectPractice)}
            </ContainerView>
            <ContainerView style={[areaStyle, { alignItems: 'flex-end' }]}>
              {sideMenu && (
                <IconButton
                  icon="fal-fa-bars"
                  tooltip={this.langTerm('menu')}
                  eventID="openSideMenu"
                  style={this.style('mobileMenuButton')}
                  iconStyle={this.style('mobileMenuIcon')}
                  onPress={this.onMenuPress}
                />
              )}
            </ContainerView>
            {isBehindDrawer && <ContainerView style={this.style('drawerOverlay')} />}
          </ContainerView>
        );
      }

      /**
       * The practice button doesn't depend on the login here; the other two do. The availability
       * switch is for providers whose practice preference doesn't forbid it, and it carries the
       * avatar, which is why the profile button shows one only to other users.
       */
      _renderActions(): ReactNode {
        const { isLoggedIn, userIsProvider, disallowAvailabilityToggling } = this.state;
        return (
          <ContainerView style={this.style('actions')}>
            <PracticeSwitchButton testID="practiceSwitchButton" />
            {isLoggedIn && userIsProvider && !disallowAvailabilityToggling && (
              <AvailabilitySwitch theme="header" showCaption showAvatar />
            )}
            {isLoggedIn && <UserProfileButton showAvatar={!userIsProvider} />}
          </ContainerView>
        );
      }

      renderBrowser(): ReactNode {
        const { props } = this;
        // The theme is a prefix for style names: "default" picks defaultBackground,
        // defaultBackgroundImage, defaultBackgroundGradient and defaultHeaderContainer. A new
        // theme needs its entries in the style sheet under such names.
        const { routeInfo, theme, hideHeaderActions } = props;
        if (!routeInfo) return null;
        // Steps show for a route that has a step, unless steps is exactly false; leaving steps
        // undefined keeps them.
        const hasSteps = Boolean(routeInfo.step) && routeInfo.steps !== false;
        return (
          <ContainerView
            className={this.getRootClassName()}
            style={this.style('container', props.containerStyle)}
            testID="headerBar"
          >
            {props.disableBackground !== true && (
              <Background
                style={this.style(`${theme}Background`, props.backgroundContainerStyle)}
                imageStyle={this.style(`${theme}BackgroundImage`, props.backgroundImageStyle)}
                gradientStyle={this.style(`${theme}BackgroundGradient`, props.backgroundGradientStyle)}
              />
            )}
            <ContainerView
              className={`${this.getClassName(null, 'headerContainer')} rarezeAppAvoidSideBar`}
              style={this.style(
                'headerContainer',
                hasSteps && 'headerContainerWithSteps',
                `${theme}HeaderContainer`,
                props.headerContainerStyle,
              )}
            >
              <ContainerView style={this.style('logoContainer')}>
                {
                  <Logo
                    containerStyle={this.style('logoImageContainer')}
                    imageStyle={this.style('logoImage')}
                  />
                }
              </ContainerView>
              {this._renderSubject(this.state.subjectPerson)}
              {!hideHeaderActions && this._renderActions()}
            </ContainerView>
            {hasSteps && (
              <ContainerView style={this.style('stepsContainer', props.stepsContainerStyle)}>
                <FlowSteps steps={this.state.pageSteps} hasNumbers={props.stepsHaveNumbers !== false} />
              </ContainerView>
            )}
          </ContainerView>
        );
      }

      override render(): ReactNode {
        return this.isMobileView ? this.renderMobile() : this.renderBrowser();
      }
    },
);
export type HeaderBar = InstanceType<typeof HeaderBar>;
