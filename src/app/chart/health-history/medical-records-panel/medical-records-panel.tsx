/*
 * Builds the panels of the health history, one for each list, from short descriptors. The factory
 * turns a descriptor into a panel that holds the edit mode and renders either the list fragment or
 * the questionnaire form. The mode flows both ways: the owner's prop sets it, and the editor
 * inside reports its own changes back. A further panel combines the two kinds of allergies by
 * nesting their panels.
 */
import type { ReactNode } from 'react';
import { ContainerView, PanelBase, type PanelBaseProps } from '@/app/kit';
import { componentFactory, type Handler, type ResolveContext, type Values } from '@/framework';
import type { TermKey } from '@/language';
import type { User } from '@/store';
import { MedicalChartFragment } from '../medical-chart-fragment/medical-chart-fragment';
import { MiscQuestionsForm } from '../misc-questions-form/misc-questions-form';
import { allergiesPanelStyles, medicalInfoPanelStyles } from './medical-records-panel-styles';

/**
 * The owner's view of a panel. The same props serve the combined allergies panel, which hands them
 * on to both of its parts.
 */
export interface MedicalInfoPanelProps extends PanelBaseProps {
  patient?: User;
  /** True unless it is false. The questionnaire decides by itself who may edit it. */
  readOnly?: boolean;
  editMode?: boolean;
  formButtonDirection?: 'vertical' | 'horizontal';
  /** "account" on the pages where patients edit their own data. */
  currentFlow?: string;
  /** After a list was saved. */
  onUpdate?: Handler;
}

/** What a screen shows for a panel: on its tab, or above its section. */
interface PanelCaption {
  icon: string;
  captionTerm: TermKey;
}

interface Descriptor extends PanelCaption {
  /** The key in the health history. */
  dataKey: string;
  itemNameTerm: TermKey;
  itemNamePluralTerm: TermKey;
  /**
   * Without it, the header of an empty list uses the plural name.
   */
  itemNameEmptyTerm?: TermKey;
  /**
   * Without it, the input's caption is built from the item names.
   */
  itemMedicalDescription?: TermKey;
}

/**
 * Each call makes a component class of its own. Its methods read the descriptor from this closure,
 * so what a panel shows is fixed when the module loads, and only the wording is looked up on
 * rendering.
 */
function medicalInfoPanelFactory(name: string, descriptor: Descriptor) {
  // One object serves as the default title and as part of the static descriptor, so the panel's
  // title and a caption taken from the descriptor cannot differ.
  const titleTerm = { term: descriptor.captionTerm };
  return componentFactory(
    `${name}MedicalInfoPanel`,
    ({ Parent }) =>
      class MedicalInfoPanel extends Parent<MedicalInfoPanelProps, { editMode: boolean }> {
        static override styleSheet = medicalInfoPanelStyles;
        static override defaultProps = {
          showSpinner: true,
          title: titleTerm,
          editMode: false,
          readOnly: true,
        };
        /**
         * Static, so that a screen can read the icon and the caption without rendering the panel.
         */
        static descriptor = { ...descriptor, titleTerm };

        override resolveState(context: ResolveContext<MedicalInfoPanelProps>): Values {
          // The prop supplies the starting value. After that the state belongs to the panel, as
          // the editor can change the mode without the owner.
          return this.own(super.resolveState(context), this.getState({ editMode: context.props.editMode }));
        }

        /**
         * A later change of the prop overrides the panel's own mode. The initial call is skipped
         * because resolveState has already taken that value.
         */
        onPropUpdated_editMode(editMode: boolean, _before: boolean, initial: boolean) {
          if (!initial) this.setState({ editMode });
        }

        /**
         * Called by the editor inside, on mounting as well as on each change of mode. Keeping the
         * mode here lets render follow it.
         */
        onEditModeChange(editMode: boolean): void {
          this.setState({ editMode });
        }

        renderEditor(): ReactNode {
          const { patient, readOnly, currentFlow, formButtonDirection, onUpdate } = this.props;
          const { dataKey, itemNameTerm, itemNamePluralTerm, itemNameEmptyTerm } = descriptor;
          // What both editors understand. The button props are added for the horizontal direction
          // only. Otherwise they are absent, and the fragment falls back to its vertical default.
          const shared = {
            user: patient,
            editMode: this.state.editMode,
            onEditModeChange: this.onEditModeChange,
            ...(formButtonDirection === 'horizontal' && {
              buttonsContainerDirection: formButtonDirection,
              buttonsContainerStyle: this.style('formButtonsDirection'),
            }),
          };
          // The questionnaire has a form of its own, chosen by its key. It gets neither readOnly
          // nor onUpdate, so changing those on the panel has no effect on it.
          if (dataKey === 'questions') return <MiscQuestionsForm {...shared} />;
          return (
            <MedicalChartFragment
              {...shared}
              readOnly={readOnly}
              dataKey={dataKey}
              itemName={this.langTerm(itemNameTerm)}
              itemNamePlural={this.langTerm(itemNamePluralTerm)}
              itemNameEmpty={itemNameEmptyTerm && this.langTerm(itemNameEmptyTerm)}
              itemMedicalDescription={descriptor.itemMedicalDescription}
              saveButtonCaption={this.langTerm('save')}
              currentFlow={currentFlow}
              onUpdate={onUpdate}
            />
          );
        }

        /**
         * The separator is drawn above the editor only while reading. It follows the state, so it
         * goes as soon as the editor reports edit mode.
         */
        override render(): ReactNode {
          return super.render(
            <>
              {!this.state.editMode && <ContainerView style={this.style('listRowSeparator')} />}
              {this.renderEditor()}
            </>,
          );
        }
      },
    { parent: PanelBase },
  );
}

/**
 * Both allergy lists call their items "allergies", so the name for the empty list says which kind
 * is meant.
 */
export const OtherAllergiesMedicalInfoPanel = medicalInfoPanelFactory('OtherAllergies', {
  icon: 'fal-fa-allergies',
  captionTerm: 'allergies_general',
  itemNameTerm: 'allergy',
  itemNamePluralTerm: 'allergies',
  itemNameEmptyTerm: 'allergies_general',
  itemMedicalDescription: 'list_any_known_general_allergies',
  dataKey: 'allergies_general',
});

export const MedicationAllergiesMedicalInfoPanel = medicalInfoPanelFactory('MedicationAllergies', {
  icon: 'fal-fa-pills',
  captionTerm: 'allergies_medications',
  itemNameTerm: 'allergy',
  itemNamePluralTerm: 'allergies',
  itemNameEmptyTerm: 'allergies_medications',
  itemMedicalDescription: 'list_any_known_medical_allergies',
  dataKey: 'allergies_medications',
});

export const CurrentConditionsMedicalInfoPanel = medicalInfoPanelFactory('CurrentConditions', {
  icon: 'fal-fa-heartbeat',
  captionTerm: 'conditions',
  itemNameTerm: 'condition',
  itemNamePluralTerm: 'conditions',
  itemMedicalDescription: 'list_any_kown_condition',
  dataKey: 'conditions',
});

export const MedicationsMedicalInfoPanel = medicalInfoPanelFactory('Medications', {
  icon: 'fal-fa-prescription-bottle-alt',
  captionTerm: 'medications',
  itemNameTerm: 'medication',
  itemNamePluralTerm: 'medications',
  itemMedicalDescription: 'list_any_known_medication',
  dataKey: 'medications',
});

export const MedicalProceduresMedicalInfoPanel = medicalInfoPanelFactory('MedicalProcedures', {
  icon: 'fal-fa-syringe',
  captionTerm: 'procedures',
  itemNameTerm: 'procedure',
  itemNamePluralTerm: 'procedures',
  itemMedicalDescription: 'list_any_kown_procedures',
  dataKey: 'procedures',
});

/**
 * One term serves for singular and plural, so the count in a phone's header is followed by the
 * same word for one entry as for several. There is no description, so the input's caption comes
 * from the general terms.
 */
export const FamilyHistoryMedicalInfoPanel = medicalInfoPanelFactory('FamilyHistory', {
  icon: 'fal-fa-family-pants',
  captionTerm: 'family_history',
  itemNameTerm: 'family_history',
  itemNamePluralTerm: 'family_history',
  itemNameEmptyTerm: 'family_history',
  dataKey: 'family_history',
});

/**
 * This dataKey selects the questionnaire form instead of the list fragment in renderEditor.
 */
export const MedicalQuestionnaireMedicalInfoPanel = medicalInfoPanelFactory('MedicalQuestionnaire', {
  icon: 'fal-fa-clipboard-list-check',
  captionTerm: 'questionnaire',
  itemNameTerm: 'question',
  itemNamePluralTerm: 'questions',
  dataKey: 'questions',
});

/** Both kinds of allergies, each under its own title. */
export const AllergiesMedicalInfoPanel = componentFactory(
  'AllergiesMedicalInfoPanel',
  ({ Parent }) =>
    class AllergiesMedicalInfoPanel extends Parent<MedicalInfoPanelProps> {
      /**
       * These styles remove the side padding of the outer panel, which would add to that of the
       * two panels inside.
       */
      static override styleSheet = allergiesPanelStyles;
      static descriptor: PanelCaption = { icon: 'fal-fa-allergies', captionTerm: 'allergies' };

      override render(): ReactNode {
        const { patient, readOnly, editMode, formButtonDirection, currentFlow, onUpdate } = this.props;
        // Picked one by one, so that other props of this panel, such as its title, do not reach
        // the inner ones. A value left undefined falls back to their defaults: readOnly becomes
        // true and editMode false. Each inner panel then keeps its own mode, so one can be edited
        // while the other is read.
        const props = { patient, readOnly, editMode, formButtonDirection, currentFlow, onUpdate };
        return super.render(
          <>
            <MedicationAllergiesMedicalInfoPanel {...props} />
            <OtherAllergiesMedicalInfoPanel {...props} />
          </>,
        );
      }
    },
  { parent: PanelBase },
);
