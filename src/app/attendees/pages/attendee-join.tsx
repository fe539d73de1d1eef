/*
 * Registers the page on which an invited person gives a name, a password or neither, and accepts
 * the terms. resolveState works out from the store and the invitation's parameters what the form
 * has to ask, and render and getAgreements read that state. Pressing the button leads through
 * onSaveAttendee to _saveAttendee, which settles the user's id, files the accepted texts under it
 * and then enters the visit. That order is needed, because the agreements are filed for the id
 * that joining answers.
 */
import type { ReactNode } from 'react';
import type { HeaderBarProps } from '@/app/chrome';
import {
  Button,
  buildPlainTOSAgreements,
  buildTOSAgreementsComponents,
  ContainerView,
  Form,
  NavigationButtons,
  PageHeader,
  type PageHeaderProps,
  PasswordField,
  TextField,
} from '@/app/kit';
import { HeldLink } from '@/app/sign-in';
import type { ResolveContext, Values } from '@/framework';
import { pageFactory } from '@/navigation';
import {
  getDefaultTOS,
  getPracticeTOS,
  getVisitTOS,
  isAttendeeUser,
  isPatientUser,
  type Practice,
  type User,
  type VisitAttendee,
} from '@/store';
import { hasLobby } from '../has-lobby';
import {
  enterOwnVisit,
  getHome,
  getParams,
  isNameNeeded,
  type JoinArguments,
  joinAttendeeAndLogin,
} from '../join-attendee';
import { attendeeJoinRoute } from './attendee-join-route';
import { attendeeJoinPageStyles } from './attendee-page-styles';

interface AttendeeJoinState {
  currentAttendee: VisitAttendee | undefined;
  currentPractice: Practice | undefined;
  currentUser: User | undefined;
  /** Asks for a name: of a new guest, or when another person is signed in on this device. */
  isAttendee: boolean;
  /**
   * Whether the invitation's parameters carry a token. With one, no password is asked and the
   * description speaks only of confirming the agreements.
   */
  hasToken: boolean;
}

/** A guest gives their name and accepts the terms. */
pageFactory(
  attendeeJoinPageStyles,
  'AttendeeJoinPage',
  ({ Parent }) =>
    class AttendeeJoinPage extends Parent<object, AttendeeJoinState> {
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const { attendeeID, token } = getParams(state.ui.intentParams);
        const currentUser = selectors.getCurrentUser(state);
        const currentAttendee = selectors.getAteendeeMembership(state, attendeeID);
        // A signed-in guest counts as new until their own membership is 'allowed'. With the status
        // 'invited', or with no membership found, the name is asked; with 'allowed' it isn't.
        const isNewGuest = isAttendeeUser(currentUser) && currentAttendee?.status !== 'allowed';
        // The two flags go through getState while the other values are taken straight from the
        // store. joinAttendeeAction sets isAttendee by itself later, when the service wants a
        // name.
        return this.own(super.resolveState(context), {
          ...this.getState({ isAttendee: !currentUser || isNewGuest, hasToken: Boolean(token) }),
          currentAttendee,
          currentPractice: selectors.getCurrentPractice(state),
          currentUser,
        });
      }

      /**
       * The given props are spread last, so a caller can still override both settings.
       */
      override renderPageHeaderBar(props?: Partial<HeaderBarProps>) {
        return super.renderPageHeaderBar({ hideHeaderActions: true, back: false, ...props });
      }

      /** By the names under which they are filed. */
      getAgreements() {
        // Each key is sent to the service as the agreement's name, so renaming one changes what is
        // filed. The form shows the values of this same object, which keeps the texts on the
        // screen and the filed ones from one source.
        const store = this.getStore();
        return {
          rareze_tos: getDefaultTOS(),
          practice_tos: store && getPracticeTOS(store, this.state.currentPractice),
          visit_consent: store && getVisitTOS(store),
        };
      }

      onSaveAttendee(): Promise<void> {
        // The promise resolves even after a failure, so the button's handler never leaves a
        // rejection unhandled.
        return this.save(this._saveAttendee).catch(() => {
          // The failure has been shown, and what was entered stays.
        });
      }

      /**
       * Each step waits for the one before, and a rejection skips the rest: without an id nothing
       * is filed, and without filed agreements the visit isn't entered.
       */
      async _saveAttendee({ firstName, lastName, password }: JoinArguments): Promise<void> {
        // The agreements are read as they stand on the screen: signing in may bring other texts.
        const agreements = Object.entries(this.getAgreements())
          .map(([name, agreement]) => ({ name, terms: buildPlainTOSAgreements(agreement) }))
          .filter(({ terms }) => terms);
        // Taken before the first await, since joining can change the state. These are the attendee
        // and the practice the person saw when pressing the button.
        const { currentAttendee, currentPractice, intentParams } = this.state;
        // The invitation's parameters are spread last and win over a form value of the same name.
        const request = { firstName, lastName, password, ...getParams(intentParams) };
        // Someone already let in isn't joined again: a membership that is 'allowed' with user_id 7
        // gives 7 at once, while one that is 'invited' runs joinAttendee and waits for its answer.
        const userID =
          currentAttendee?.status === 'allowed'
            ? currentAttendee.user_id
            : await this.runNamedAction('joinAttendee', request);
        // Without an id there is nobody to file the agreements for, so the method ends here
        // without an error.
        if (!userID) {
          // The device's owner stays signed in, and goes home. Another guest has no home page.
          if (!isAttendeeUser(this.state.currentUser)) await this.navigateTo(getHome(this.state.currentUser));
          return;
        }
        // The practice whose terms were shown comes first. The state is read again for the case
        // that the practice became known only through joining.
        const practice = currentPractice ?? this.state.currentPractice;
        await this.runDataAction('createTermsAgreements', practice!, userID, agreements);
        const goOn = async () => {
          // Only the sign-in tells whether the visit is their own.
          const ownPlace = await enterOwnVisit(this.getNavigationService()!.getHookArguments());
          // With no answer, or one that holds nextRoute, the page goes on to the route's next
          // page. Any other answer is itself the place to go to.
          await (!ownPlace || 'nextRoute' in ownPlace ? this.navigateNext() : this.navigateTo(ownPlace));
        };
        await this.attempt('enterVisit', () => this.waitOn('transition', goOn));
      }

      /** Answers the id of the user who has joined. */
      async joinAttendeeAction(request: JoinArguments): Promise<number | undefined> {
        // Permission is requested along with joining only where hasLobby() is false.
        const join = { ...request, verifyUser: false, requestPermisssion: !hasLobby() };
        try {
          return (await joinAttendeeAndLogin(this, this.getApp(), join, 'resumed'))?.userID;
        } catch (error) {
          // The invitation is for another person than the one who is signed in on this device.
          if (isNameNeeded(error)) this.setState({ isAttendee: true });
          // Thrown on after the name fields were switched on, so that _saveAttendee stops before
          // filing anything. The person can then fill in the name and press the button again.
          throw error;
        }
      }

      createTermsAgreementsAction(
        practice: Practice,
        userID: number,
        agreements: readonly { name: string; terms: string }[],
      ) {
        // The practice's id is added to each agreement: for practice 12, { name, terms } becomes {
        // name, terms, practiceID: 12 }.
        return this.rarezeAPI('createUserTermsAgreements', {
          userID,
          agreements: agreements.map((agreement) => ({ ...agreement, practiceID: practice.id })),
        });
      }

      getHeaderProps(): PageHeaderProps {
        return {
          pageTitle: this.langTerm('welcome'),
          pageIcon: 'patients',
          pageIconStyle: this.style('pageHeaderIcon'),
          pageDescription: this.langTerm(
            this.state.hasToken ? 'confirm_agreements_to_join_the_visit' : 'enter_information_join_visit',
          ),
        };
      }

      /**
       * The field's name is the key under which _saveAttendee receives the value, so it has to
       * match JoinArguments.
       */
      renderNameField(field: string, caption: 'first_name' | 'last_name'): ReactNode {
        return (
          <TextField
            field={field}
            testID={field}
            caption={this.langTerm(caption)}
            autoCapitalize="words"
            validate="required"
          />
        );
      }

      override render(): ReactNode {
        // Names and password are decided separately, so a form can show both, one or none. The
        // password is asked only of a signed-in user who isn't a patient and whose invitation has
        // no token.
        const { isAttendee, hasToken, currentUser } = this.state;
        // Disables the button while work is under way, so that a second press doesn't send the
        // join request again.
        const isBusy = this.isWaiting();
        return super.render(
          <ContainerView layoutContext="main">
            <PageHeader {...this.getHeaderProps()} />
            <ContainerView style={this.style('column')}>
              <Form guarded ref={this.setFormReference}>
                {isAttendee && this.renderNameField('firstName', 'first_name')}
                {isAttendee && this.renderNameField('lastName', 'last_name')}
                {currentUser && !isPatientUser(currentUser) && !hasToken && (
                  <PasswordField
                    field="password"
                    testID="password"
                    caption={this.langTerm('password')}
                    validate="required,password"
                  />
                )}
                {buildTOSAgreementsComponents(Object.values(this.getAgreements()), 'default')}
              </Form>
              <NavigationButtons vertical>
                <Button
                  caption={this.langTerm('continue')}
                  testID="joinVisit"
                  actionable
                  waiting={isBusy}
                  disabled={isBusy}
                  onPress={this.onSaveAttendee}
                />
              </NavigationButtons>
            </ContainerView>
          </ContainerView>,
        );
      }
    },
  () => ({ attendee: attendeeJoinRoute }),
  { mixins: [HeldLink] },
);
