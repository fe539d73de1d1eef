/*
 * Draws a page around one person: the card on top, the page's own content, then links and buttons.
 * Pages built on it supply the entries through getPageLinks and getPageButtons. Both lists take
 * the same path: entries that should not show are filtered out, captions are worked out, and a
 * press calls the entry's handler with the page as this. The person comes from the current visit
 * where there is one, and the health document is loaded as the page mounts.
 */
import type { ReactNode } from 'react';
import { BasePage, type BasePageProps } from '@/app/chrome';
import {
  AdvancedText,
  Button,
  type ButtonProps,
  ContainerView,
  LayoutContainer,
  NavigationButtons,
} from '@/app/kit';
import { UserCard } from '@/app/people';
import { componentFactory, type ResolveContext, type StyleValue, type Values } from '@/framework';
import { isDependentUser, type User, type Visit } from '@/store';
import { VideoChatActions } from '../../actions/video-chat-actions';
import { summaryBasePageStyles } from './summary-base-styles';

/**
 * Press names the fields that a link or a button adds to the press event. The callbacks take the
 * entry itself, typed as the extending interface, so a link's caption function sees a link.
 */
interface SummaryEntry<Press> {
  /**
   * A function gets the position among the visible entries, not the one in the full list.
   */
  caption: ReactNode | ((entry: this, index: number) => ReactNode);
  eventID?: string;
  /** False leaves it out. */
  shouldShow?(entry: this, index: number): unknown;
  /**
   * Gets the entry and its visible position together with the event, so one handler can serve
   * several entries.
   */
  onPress?(press: { event: unknown } & Press): unknown;
}

/** Leads to a further page. */
export interface SummaryLink extends SummaryEntry<{ link: SummaryLink; linkIndex: number }> {
  icon?: string;
  captionStyle?: StyleValue;
  /** Stands after the caption; a function is called on the button. */
  extraText?: ReactNode | ((args: unknown, button: unknown, link: SummaryLink) => ReactNode);
  /** Only tells something. */
  noNavigation?: boolean;
  /**
   * Pages may put fields of their own on a link and read them back from the link that the press
   * hands over.
   */
  [own: string]: unknown;
}

export interface SummaryButton extends SummaryEntry<{ button: SummaryButton; buttonIndex: number }> {
  theme?: ButtonProps['theme'];
  type?: ButtonProps['type'];
  disabled?: boolean;
  /** Below the button. */
  extraText?: ReactNode;
  extraTextStyle?: StyleValue;
}

interface SummaryState {
  visit?: Visit;
  patient?: User;
  provider?: User;
  healthRecord?: unknown;
  user?: User;
  currentUser?: User;
  isPatient: boolean;
  practiceAcceptsInsurance: readonly string[] | false;
}

/**
 * The parts asked about when deciding whether a visit type keeps a health record.
 */
export const HEALTH_RECORD_PARTS = [
  'allergies',
  'medications',
  'conditions',
  'procedures',
  'family_history',
  'questions',
];

/**
 * One shared empty list, so the defaults below return the same object on each call. The type
 * forbids adding to it.
 */
const NONE: readonly never[] = [];

/** A person's card, what the page itself shows, links to more, and buttons. */
export const SummaryBasePage = componentFactory(
  'SummaryBasePage',
  ({ Parent }) =>
    class SummaryBasePage extends Parent<{ providerCard?: boolean }, SummaryState> {
      static override styleSheet = summaryBasePageStyles;

      static override pagePrefix() {
        return 'Summary';
      }

      override resolveProps(...args: Parameters<BasePage['resolveProps']>): this['props'] {
        // Column styles come first, so props resolved by the base win over them.
        return { ...this.getColumnStyles(), ...super.resolveProps(...args) };
      }

      /**
       * The patient is looked up in three steps: the visit's, then the selected user, then the one
       * this page already held. The last step reads the state from before this update, so it is
       * undefined on a first run without a visit or selection.
       */
      override resolveState(context: ResolveContext<BasePageProps>): Values {
        const { state, selectors } = context;
        const user = selectors.getCurrentUser(state);
        return this.own(super.resolveState(context), {
          visit: selectors.getCurrentVisit(state),
          // The visit is let go of before the page has slid away, which shows its patient until then.
          patient:
            selectors.getCurrentVisitPatient(state) ??
            selectors.getSelectedUser(state) ??
            this.getState('patient'),
          provider: selectors.getCurrentVisitProvider(state),
          healthRecord: selectors.getCurrentVisitHealthRecord(state),
          user,
          currentUser: user,
          isPatient: selectors.isCurrentUserAPatient(state),
          practiceAcceptsInsurance: selectors.practiceAcceptsInsurance(state),
        });
      }

      override componentMounting() {
        super.componentMounting();
        const { healthRecord } = this.getState();
        // Registered under data, so the page counts as waiting while the document loads. The
        // record is the one known at mounting; a later change of it does not start another load
        // here. The catch keeps a failed load from becoming an unhandled rejection.
        this.waitOn('data', () =>
          this.getHealthDocument(healthRecord as Parameters<BasePage['getHealthDocument']>[0], {
            awaitingState: false,
          }),
        ).catch(() => {
          // The page shows what it has; the call has reported its failure.
        });
      }

      onDownloadVisit(): Promise<unknown> {
        const { visit, isPatient } = this.getState();
        // The visit goes along with whether the user is a patient, both as they stand at the
        // press.
        return this.downloadVisitSummary(visit, isPatient);
      }

      /** Whether the visit's type keeps any part of the patient's health record. */
      hasHealthRecord(): boolean {
        return Boolean(
          this.getStore(({ state, selectors }) =>
            selectors.isHealthRecordRequired(state, HEALTH_RECORD_PARTS, true),
          ),
        );
      }

      /**
       * No links unless a page overrides this. Returning undefined is allowed too and counts as an
       * empty list.
       */
      getPageLinks(): readonly SummaryLink[] | undefined {
        return NONE;
      }

      /**
       * Works like the links, but the result is not asked for while the page has no visit.
       */
      getPageButtons(): readonly SummaryButton[] | undefined {
        return NONE;
      }

      renderLinksFooter(): ReactNode {
        return null;
      }

      /**
       * An entry without shouldShow stays in. The test gets the position in the full list, while
       * captions and presses later get the one after filtering: with a hidden entry at 0, the next
       * is tested as 1 and then drawn as 0. Reflect.apply makes the page the this of the test.
       */
      _getVisible<E extends SummaryLink | SummaryButton>(entries: readonly E[] = NONE): readonly E[] {
        return entries.filter(
          (entry, index) => !entry.shouldShow || Reflect.apply(entry.shouldShow, this, [entry, index]),
        );
      }

      _getCaption(entry: SummaryLink | SummaryButton, index: number): ReactNode {
        const { caption } = entry;
        // Caption functions run with the page as this, so they can read its state. Anything else
        // is used as it stands.
        return typeof caption === 'function' ? Reflect.apply(caption, this, [entry, index]) : caption;
      }

      renderLinks(): ReactNode {
        // During a transition the links are disabled, so a second press cannot lead to another
        // page meanwhile.
        const isBusy = this.isWaiting('transition');
        return (
          <LayoutContainer
            direction="vertical"
            spacing={1}
            style={this.style('linksContainer')}
            spacerStyle={this.style('linkSpacer')}
          >
            {this._getVisible(this.getPageLinks()).map((link, linkIndex) => (
              <Button
                key={link.eventID ?? String(linkIndex)}
                theme="white"
                disabled={isBusy}
                eventID={link.eventID ?? 'summaryLink'}
                leftIcon={link.icon}
                rightIcon={link.noNavigation ? undefined : 'fal-fa-chevron-right'}
                rightIconContainerStyle={this.style('chevronIconContainer')}
                internalContainerStyle={this.style('summaryLinkInternalContainer')}
                caption={this._getCaption(link, linkIndex)}
                captionStyle={link.captionStyle}
                onPress={(press) =>
                  link.noNavigation ? undefined : link.onPress?.call(this, { ...press, link, linkIndex })
                }
              >
                {(args, button) => {
                  // Unlike the caption and the press handler, a function here runs with the button
                  // as this, and gets the button's render arguments. Its result becomes the
                  // children of the button's usual content, so icon and caption are still drawn by
                  // the button.
                  const { extraText } = link;
                  const children =
                    typeof extraText === 'function' ? extraText.call(button, args, button, link) : extraText;
                  return (button as Button).renderDefaultContent({ ...args, children });
                }}
              </Button>
            ))}
            {this.renderLinksFooter()}
          </LayoutContainer>
        );
      }

      renderButtons(): ReactNode {
        // Buttons need a visit to act on, so none are drawn without one. The links do not depend
        // on this and stay.
        if (!this.getState('visit')) return null;
        // A button is disabled during a transition even if its own entry does not ask for it.
        const isBusy = this.isWaiting('transition');
        return (
          <NavigationButtons vertical style={this.style('buttonsContainer')}>
            {this._getVisible(this.getPageButtons()).map((button, buttonIndex) => (
              <ContainerView key={button.eventID ?? String(buttonIndex)}>
                <Button
                  theme={button.theme}
                  type={button.type}
                  eventID={button.eventID}
                  disabled={isBusy || button.disabled}
                  caption={this._getCaption(button, buttonIndex)}
                  onPress={(press) => button.onPress?.call(this, { ...press, button, buttonIndex })}
                />
                {button.extraText && (
                  <AdvancedText style={this.style('defaultExtraButtonText', button.extraTextStyle)}>
                    {button.extraText}
                  </AdvancedText>
                )}
              </ContainerView>
            ))}
          </NavigationButtons>
        );
      }

      /**
       * A provider's card hides nothing by this list. On a patient's card the email is hidden
       * either way: a practice that accepts insurance sees the insurance but not the phone,
       * another sees the phone but not the insurance. A list counts as accepting, even an empty
       * one.
       */
      _getHiddenFields(): readonly string[] | undefined {
        if (this.props.providerCard) return undefined;
        return this.getState('practiceAcceptsInsurance') ? ['email', 'phone'] : ['insurance', 'email'];
      }

      override render(children?: ReactNode) {
        const { providerCard } = this.props;
        const { provider, patient } = this.getState();
        // The page's own content stands between the card and the links. The small avatar is for a
        // dependent patient; a provider's card gets the larger one whoever the patient is.
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <ContainerView style={this.style('headerContainer')}>
              <UserCard
                user={providerCard ? provider : patient}
                hiddenFields={this._getHiddenFields()}
                avatarSize={!providerCard && isDependentUser(patient) ? 'small' : 'xxmedium'}
              />
            </ContainerView>
            {this.getChildren(children)}
            {this.renderLinks()}
            {this.renderButtons()}
          </ContainerView>,
        );
      }
    },
  { parent: BasePage, mixins: [VideoChatActions] },
);
/**
 * Shares its name with the class value above, so one import serves both as the component and as
 * the type of its instances.
 */
export type SummaryBasePage = InstanceType<typeof SummaryBasePage>;
