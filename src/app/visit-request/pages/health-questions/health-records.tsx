/*
 * Registers two pages for each entry of SECTIONS, one that asks yes or no and one that lists the
 * items. The loop at the end runs on import and tells both pages of a section which page follows
 * it. A yes that could be saved leads to the section's list page, a no straight to the following
 * page. Answers are kept in the patient's health document, which saveAnswerAction changes by way
 * of a function applied to that document.
 */
import type { ReactNode } from 'react';
import { labelOf, MedicalChartFragment, NO_ITEMS, readHealthList } from '@/app/chart';
import { AdvancedText, ContainerView, PageHeader } from '@/app/kit';
import type { ResolveContext, Values } from '@/framework';
import { type PageName, pageFactory, type RouteDeclaration } from '@/navigation';
import { canUserModifyData, getUserPronoun, type HealthDocument, type PHIRecord, type User } from '@/store';
import { ensureHealthRecord } from '../../request/health-document';
import { isRequestFlow } from '../../request/routes';
import { questionsListStyles } from './questions-list-styles';
import { asksInWebUI, questionsShouldMountFactory, SECTIONS, type Section } from './sections';

interface QuestionState {
  patient: User | undefined;
  healthRecord: PHIRecord | undefined;
  /** Whether the account holder answers for a dependant. */
  isOtherUser: boolean;
}

interface ListState {
  selectedUser: User | undefined;
  readOnly: boolean;
}

/**
 * Serves as shouldMount for flows in which the question page is declared but not to be shown.
 */
const never = () => false;

/** Asks whether the patient has any; the list page follows a yes. */
function addQuestionPage({ name, key, topic, titleTerm, icon }: Section, following: PageName) {
  pageFactory(
    questionsListStyles,
    `${name}QuestionPage`,
    ({ Parent }) =>
      class HealthQuestionPage extends Parent<object, QuestionState> {
        /**
         * Set while mounting and read by render, which draws nothing once the web UI has taken
         * over. With "declare" no field is emitted, so no initial value is written over one set
         * earlier.
         */
        declare _isHandedOver?: boolean;

        override resolveState(context: ResolveContext): Values {
          const { state, selectors } = context;
          const patient = selectors.getShownPatient(state);
          return this.own(super.resolveState(context), {
            patient,
            healthRecord: selectors.getUserHealthRecord(state, patient),
            isOtherUser: selectors.getMasterUserID(state) !== selectors.getCurrentUserID(state),
          });
        }

        override componentMounting() {
          super.componentMounting();
          // The && keeps switchToNuv from running unless the practice's flag is on. Where the call
          // returns false, the question is asked here after all.
          this._isHandedOver =
            this.getStore(({ state, selectors }) => asksInWebUI(state, selectors)) &&
            this.switchToNuv(
              `patient/intake/health_records/${key}_question`,
              undefined,
              `${name}QuestionPage`,
            );
        }

        override getPageHeaderProps() {
          const { patient, isOtherUser } = this.state;
          // The key is put together from who answers and the section's topic: an account holder
          // answering about a dependant's medications gets
          // 'other_medications_question_description'.
          const question = this.langTerm(`${isOtherUser ? 'other' : 'user'}_${topic}_question_description`, {
            fullName: getUserPronoun(patient),
            fullNamePossesive: getUserPronoun(patient, { possesive: true }),
          });
          return super.getPageHeaderProps(
            this.isMobileView
              ? { pageTitle: this.langTerm(titleTerm), pageDescription: question }
              : { pageTitle: question },
          );
        }

        onYes(): Promise<void> {
          return this.onAnswer(true);
        }

        onNo(): unknown {
          // With nothing listed a no is saved at once. Otherwise the dialog first names the items
          // that it would remove, and only confirming it saves the answer.
          const listed = readHealthList(this.getState('healthRecord')?.document, key).map(labelOf);
          if (listed.length === 0) return this.onAnswer(false);
          return this.showConfirmModal({
            title: this.langTerm(titleTerm),
            message: this.langTerm('no_removes_what_is_listed', { items: listed.join(', ') }),
            defaultAction: 'no',
            onConfirm: () => void this.onAnswer(false, listed),
          });
        }

        async onAnswer(hasAny: boolean, removed: readonly string[] = []): Promise<void> {
          // A press while an earlier answer is still being saved is dropped, so that one question
          // isn't saved and left twice.
          if (this.isWaiting()) return;
          let isKept = false;
          try {
            // There are three outcomes: an exception leaves the patient on the question, false
            // moves on with a warning, and true moves on without one.
            isKept = await this.runDataAction('saveAnswer', hasAny, removed);
          } catch {
            return;
          }
          const message = this.langTerm('answers_not_kept');
          // For Medications, a yes that was kept goes to MedicationsPage. A no, or a yes that was
          // not kept, goes to MedicalConditionsQuestionPage.
          await this.navigateTo({
            // Forced, since the list page is skipped when the list has items.
            ...(hasAny && isKept ? { page: `${name}Page`, force: true } : { page: following }),
            ...(!isKept && { toast: { type: 'warning', message } }),
          });
        }

        async saveAnswerAction(hasAny: boolean, removed: readonly string[]): Promise<boolean> {
          // Takes the list from the document it is given, not from the one the page was drawn
          // with, so an item added in the meantime survives a no.
          const change = (document: HealthDocument) => {
            // "No" removes only the items that its question has named.
            const items = readHealthList(document, key).filter((item) => !removed.includes(labelOf(item)));
            // A yes leaves the items as they are, even if there are none. After a no that named
            // Penicillin, a list of Penicillin and Latex keeps Latex, while Penicillin alone gives
            // way to NO_ITEMS, so the no itself is on record and not just an empty list.
            return { phh: { [key]: hasAny || items.length > 0 ? items : [NO_ITEMS] } };
          };
          const [store, patient] = [this.getStore(), this.getState('patient')];
          // Stops at the first of store, patient and record that is lacking. The action then
          // returns false, which onAnswer turns into the warning.
          const record = store && patient && (await ensureHealthRecord(this, store, patient));
          // Without a document the request goes on, and the clinician asks again.
          return Boolean(record && (await this.updateHealthDocument(record, change)));
        }

        override render(): ReactNode {
          return this._isHandedOver ? null : super.render();
        }
      },
    (isMobile) => {
      const route: RouteDeclaration = {
        title: { term: isMobile ? 'medical_chart' : titleTerm },
        icon,
        next: { page: `${name}Page` },
      };
      // One object serves the four request flows, so a section is asked or skipped by the same
      // rule in each.
      const question: RouteDeclaration = {
        ...route,
        area: 'requestForm',
        pageType: 'question',
        shouldMount: questionsShouldMountFactory(key),
      };
      return {
        account: { ...route, area: 'account', shouldMount: never },
        requestVisit: question,
        scheduleVisit: question,
        confirmVisit: question,
        editVisit: question,
        enrollment: { ...question, area: 'enrollment', shouldMount: never },
      };
    },
  );
}

function addListPage(
  { name, key, titleTerm, itemNameTerm, itemNamePluralTerm, icon }: Section,
  following: PageName,
) {
  const next = { page: following };
  const list: RouteDeclaration = { title: { term: titleTerm }, icon, hasSideMenu: false };
  const inRequest: RouteDeclaration = {
    ...list,
    next,
    area: 'requestForm',
    pageType: 'account',
    shouldMount: questionsShouldMountFactory(key),
  };
  pageFactory(
    questionsListStyles,
    `${name}Page`,
    ({ Parent }) =>
      class HealthListPage extends Parent<object, ListState> {
        override resolveState(context: ResolveContext): Values {
          const { state, selectors } = context;
          const selectedUser = selectors.getShownPatient(state);
          return this.own(super.resolveState(context), {
            selectedUser,
            readOnly: !canUserModifyData(selectedUser, selectors.getCurrentUser(state)),
          });
        }

        override render(): ReactNode {
          const { selectedUser, readOnly } = this.state;
          const flow = this.props.routeInfo?.flow;
          // Within a request the list is a step of the flow, in edit mode and with handlers for
          // next and back. Elsewhere both handlers are undefined.
          const isStep = isRequestFlow(flow);
          const itemNamePlural = this.langTerm(itemNamePluralTerm);
          return super.render(
            <ContainerView layoutContext="main" style={this.style('pageStyle', 'column')}>
              {this.isMobileView ? (
                <AdvancedText role="heading" style={this.style('heading')}>
                  {this.langTerm('health_record_list_of_items', { itemNamePlural, format: '{term}:' })}
                </AdvancedText>
              ) : (
                <PageHeader {...this.getPageHeaderProps({ pageTitle: itemNamePlural })} />
              )}
              <MedicalChartFragment
                user={selectedUser}
                readOnly={readOnly}
                editMode={isStep}
                dataKey={key}
                itemName={this.langTerm(itemNameTerm)}
                itemNamePlural={itemNamePlural}
                currentFlow={flow}
                onNext={isStep ? () => this.navigateNext() : undefined}
                onBack={isStep ? this.onBack : undefined}
              />
            </ContainerView>,
          );
        }
      },
    () => ({
      account: { ...list, area: 'account' },
      requestVisit: inRequest,
      scheduleVisit: inRequest,
      editVisit: inRequest,
      confirmVisit: { ...inRequest, hasSideMenu: true },
      enrollment: { ...list, next, area: 'enrollment', hasSideMenu: true, shouldMount: never },
      // The provider home's own base page doesn't scroll.
      providerHome: { ...list, area: 'waitingRoom', pageType: 'account' },
      visitHistory: list,
      visit: { ...list, area: 'visit' },
    }),
  );
}

// GeneralAllergies, at index 0, leads to 'MedicationAllergiesQuestionPage'. FamilyHistory, at
// index 5, has no entry after it and leads to 'MiscQuestionsPage', so the order of SECTIONS is
// also the order of the pages.
for (const [index, section] of SECTIONS.entries()) {
  const following = SECTIONS[index + 1];
  const page: PageName = following ? `${following.name}QuestionPage` : 'MiscQuestionsPage';
  addListPage(section, page);
  addQuestionPage(section, page);
}
