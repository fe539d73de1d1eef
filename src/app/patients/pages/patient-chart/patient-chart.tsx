import { sideMenuItem } from '@/app/chrome';
import { HEALTH_RECORD_PARTS, SummaryBasePage, type SummaryLink, turnToVisitPatient } from '@/app/visits';
import { type ResolveContext, rarezeStyleFactory, type StyleSheet, type Values } from '@/framework';
import { type PageName, pageFactory, type RouteDeclaration } from '@/navigation';

interface ChartLink {
  page: PageName;
  eventID: string;
  icon: string;
  /** The part of the health record that it leads to. A link without one is for staff only. */
  dataKey?: string;
}

const link = (page: PageName, eventID: string, icon: string, dataKey?: string): ChartLink => ({
  page,
  eventID,
  icon,
  dataKey,
});

const LINKS = [
  link('CreateQuickEntryVisitPage', 'createQuickEntryVisit', 'fal-fa-video'),
  link('GeneralAllergiesPage', 'generalAllergies', 'fal-fa-allergies', 'allergies'),
  link('MedicationAllergiesPage', 'medicationAllergies', 'fal-fa-allergies', 'allergies'),
  link('MedicationsPage', 'medications', 'fal-fa-prescription-bottle-alt', 'medications'),
  link('MedicalConditionsPage', 'medicalConditions', 'fal-fa-heartbeat', 'conditions'),
  link('ProceduresPage', 'procedures', 'fal-fa-syringe', 'procedures'),
  link('FamilyHistoryPage', 'familyHistory', 'fal-fa-family-pants', 'family_history'),
  link('MiscQuestionsPage', 'miscQuestions', 'fal-fa-stethoscope', 'questions'),
];

const patientChartStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(() => ({ qevCaptionStyle: { color: '#06B66C' } }), baseSheet);

const route: RouteDeclaration = { title: { term: 'chart' }, pageType: 'summary' };

/** From a child's visit, a parent comes to the child's records, and not to their own. */
const ofVisit: RouteDeclaration = { ...route, willMount: turnToVisitPatient };

/** A patient's card, and the links to the parts of their health record. */
pageFactory(
  patientChartStyles,
  'PatientChartPage',
  ({ Parent }) =>
    class PatientChartPage extends Parent {
      /** The card names the person whose records the links open. */
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          patient: selectors.getShownPatient(state) ?? selectors.getCurrentUser(state),
        });
      }

      isLinkOffered({ dataKey }: ChartLink): boolean {
        if (!this.state.isPatient) return true;
        const byVisitType = this.getNavigationService()?.getCurrentFlow() !== 'account';
        return Boolean(
          this.getStore(({ state, selectors }) =>
            selectors.isHealthRecordRequired(state, dataKey, byVisitType),
          ),
        );
      }

      override getPageLinks(): readonly SummaryLink[] {
        return LINKS.filter(this.isLinkOffered).map(({ page, eventID, icon, dataKey }) => ({
          eventID,
          icon,
          caption: this.getNavigationService()?.getPageCaption({ flow: 'account', page }),
          captionStyle: this.style(!dataKey && 'qevCaptionStyle'),
          // A patient stays in the flow of the visit, whose pages show the lists of its patient.
          onPress: () => this.navigateTo(this.state.isPatient ? { page } : { flow: 'account', page }),
        }));
      }
    },
  () => ({
    account: {
      ...route,
      area: 'account',
      title: { term: 'my_chart' },
      sideMenuItem: sideMenuItem(
        ({ isPatient, state, selectors }) =>
          isPatient &&
          selectors.isHealthRecordRequired(state, HEALTH_RECORD_PARTS) && {
            order: 50,
            icon: 'fal-fa-clipboard-list',
            title: { term: 'health_records' },
          },
      ),
    },
    visitHistory: { ...ofVisit, area: 'visitHistory' },
    providerHome: { ...route, area: 'waitingRoom' },
    visit: { ...ofVisit, area: 'visit' },
  }),
  { parent: SummaryBasePage },
);
