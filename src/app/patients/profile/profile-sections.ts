/*
 * Turns the facts about one patient into the sections of the profile's side bar. getPanelSections
 * lays out four possible rows in a fixed order, drops those that the facts switch off, and lets
 * two helpers fill the health record and visit history rows. Both helpers check the load status
 * before they look at the data, so a row shows waiting, failure, emptiness or the real items.
 * Nothing is loaded or kept here: the caller passes everything in, even the function that a retry
 * calls.
 */
import { PersonalInfoPanel } from '@/app/account';
import { InsurancePanel } from '@/app/billing';
import {
  CurrentConditionsMedicalInfoPanel,
  FamilyHistoryMedicalInfoPanel,
  MedicalProceduresMedicalInfoPanel,
  MedicalQuestionnaireMedicalInfoPanel,
  MedicationAllergiesMedicalInfoPanel,
  MedicationsMedicalInfoPanel,
  OtherAllergiesMedicalInfoPanel,
} from '@/app/chart';
import { MessageRow, type MessageRowProps } from '@/app/kit';
import { HealthRecordFailure } from '@/app/people';
import { type SideBarSection, VisitHistoryRow } from '@/app/visits';
import { langTerm } from '@/language';
import type { User, Visit } from '@/store';
import { VisitHistoryPanel } from '../visit-history-panel/visit-history-panel';

type LoadStatus = 'loading' | 'loaded' | 'failed';

export interface ProfileFacts {
  patient: User;
  readOnly: boolean;
  acceptsInsurance: boolean;
  keepsHealthRecord: boolean;
  documentStatus: LoadStatus;
  reloadDocument(): void;
  isRecordEmpty: boolean;
  historyStatus: LoadStatus;
  /** The latest ones. */
  visitHistory: readonly Visit[];
}

/**
 * Place of the health record row in the list of getPanelSections, counted before rows are dropped:
 * personal info 0, insurance 1, health records 2, visit history 3. Moving or inserting a row there
 * means changing this number as well.
 */
export const HEALTH_RECORDS_ROW = 2;

const HEALTH_PANELS = [
  OtherAllergiesMedicalInfoPanel,
  MedicationAllergiesMedicalInfoPanel,
  MedicationsMedicalInfoPanel,
  CurrentConditionsMedicalInfoPanel,
  MedicalProceduresMedicalInfoPanel,
  FamilyHistoryMedicalInfoPanel,
  MedicalQuestionnaireMedicalInfoPanel,
];

/**
 * Compares by identity, so a section without a panel, such as a message or a waiting row, gives
 * false.
 */
export const isHealthSection = ({ panel }: SideBarSection) => HEALTH_PANELS.some((one) => one === panel);

const message = (props: MessageRowProps): SideBarSection => ({ type: MessageRow, items: [{ props }] });

function getHealthRecordItems(facts: ProfileFacts): SideBarSection {
  const { patient, readOnly, documentStatus, reloadDocument, isRecordEmpty } = facts;
  const icon = 'fal-fa-notes-medical';
  // isRecordEmpty counts only once the status is neither loading nor failed, so an unfinished load
  // is not shown as an incomplete profile.
  if (documentStatus === 'loading') return message({ waiting: true });
  if (documentStatus === 'failed')
    return { type: HealthRecordFailure, items: [{ props: { onRetry: reloadDocument } }] };
  if (isRecordEmpty) return message({ message: langTerm('patient_profile_incomplete'), icon });
  return {
    items: HEALTH_PANELS.map((panel) => {
      // The testID is the term in camel case: an underscore goes and the letter after it is
      // raised, so other_allergies would become otherAllergies.
      const { icon, captionTerm } = panel.descriptor;
      return {
        icon,
        caption: langTerm(captionTerm),
        testID: captionTerm.replace(/_(\w)/g, (_, letter: string) => letter.toUpperCase()),
        parentCaption: langTerm('health_records'),
        panel,
        props: { patient, readOnly },
      };
    }),
  };
}

function getVisitHistoryItems({ historyStatus, visitHistory }: ProfileFacts): SideBarSection {
  if (historyStatus === 'loading') return message({ waiting: true });
  if (historyStatus === 'failed') return message({ message: langTerm('visit_history_not_loaded') });
  if (visitHistory.length === 0)
    return message({ message: langTerm('patient_has_no_previous_visits'), icon: 'meeting' });
  return {
    type: VisitHistoryRow,
    items: visitHistory.map((visit) => ({
      panel: VisitHistoryPanel,
      props: { visit },
      parentCaption: langTerm('visit_history'),
    })),
  };
}

/** The rows of a patient's profile. */
export function getPanelSections(facts: ProfileFacts): SideBarSection[] {
  const shown = { user: facts.patient, columns: 1, viewOnly: true, buttons: [] };
  const sections: (SideBarSection | false)[] = [
    {
      icon: 'fal-fa-address-card',
      caption: langTerm('personal_info'),
      testID: 'personalInfo',
      panel: PersonalInfoPanel,
      props: { ...shown, hideUserAvatar: true, sidebarView: true },
    },
    facts.acceptsInsurance && {
      icon: 'fal-fa-shield-plus',
      caption: langTerm('insurance'),
      testID: 'insurance',
      panel: InsurancePanel,
      props: { ...shown, showEmptyState: true },
    },
    facts.keepsHealthRecord && {
      icon: 'fal-fa-notes-medical',
      caption: langTerm('health_records'),
      testID: 'healthRecords',
      ...getHealthRecordItems(facts),
    },
    {
      icon: 'fal-fa-history',
      caption: langTerm('visit_history'),
      testID: 'visitHistory',
      ...getVisitHistoryItems(facts),
    },
  ];
  // flatMap passes the index in the full list, so a dropped row leaves a gap instead of shifting
  // the later ones: without insurance the rows carry 0, 2 and 3. That keeps HEALTH_RECORDS_ROW
  // right for every patient.
  return sections.flatMap((section, rowIndex) => (section ? [{ ...section, rowIndex }] : []));
}
