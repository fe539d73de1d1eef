import { pageInProgress } from '@/app/chrome';
import type { RouteDeclaration, RouteTarget } from '@/navigation';

/** In the order in which they are asked: a question whether there is anything, then the list of it. */
const sections = {
  GeneralAllergies: { icon: 'fal-fa-allergies', title: { term: 'allergies_general_question_title' } },
  MedicationAllergies: { icon: 'fal-fa-pills', title: { term: 'allergies_medication_question_title' } },
  Medications: { icon: 'fal-fa-prescription-bottle-alt', title: { term: 'medications_question_title' } },
  MedicalConditions: { icon: 'fal-fa-heartbeat', title: { term: 'conditions_question_title' } },
  Procedures: { icon: 'fal-fa-syringe', title: { term: 'procedures_question_title' } },
  FamilyHistory: { icon: 'fal-fa-family-pants', title: { term: 'family_history_question_title' } },
} as const;

const never = () => false;
const names = Object.keys(sections) as (keyof typeof sections)[];

for (const [index, name] of names.entries()) {
  const { title, icon } = sections[name];
  const following = names[index + 1];
  const next: RouteTarget = { page: following ? `${following}QuestionPage` : 'MiscQuestionsPage' };
  const list: RouteDeclaration = { title, icon, hasSideMenu: false };
  const wizardList: RouteDeclaration = { ...list, next, area: 'requestForm', pageType: 'account' };

  pageInProgress(`${name}Page`, {
    account: { ...list, area: 'account' },
    requestVisit: wizardList,
    scheduleVisit: wizardList,
    editVisit: wizardList,
    confirmVisit: { ...wizardList, hasSideMenu: true },
    enrollment: { ...list, next, area: 'enrollment', hasSideMenu: true, shouldMount: never },
    providerHome: { ...list, area: 'waitingRoom' },
    visitHistory: list,
    visit: { ...list, area: 'visit' },
  });

  pageInProgress(`${name}QuestionPage`, (isMobile) => {
    const route: RouteDeclaration = {
      title: isMobile ? { term: 'medical_chart' } : title,
      icon,
      next: { page: `${name}Page` },
    };
    const question: RouteDeclaration = { ...route, area: 'requestForm', pageType: 'question' };
    return {
      account: { ...route, area: 'account', shouldMount: never },
      requestVisit: question,
      scheduleVisit: question,
      confirmVisit: question,
      editVisit: question,
      enrollment: { ...question, area: 'enrollment', shouldMount: never },
    };
  });
}
