import {
  type Medication,
  type PrescriptionEntry,
  type PrescriptionFavorite,
  type PrescriptionInput,
  wasRefused,
} from '@/api';
import type { Form } from '@/app/kit';
import { mixinFactory, type ResolveContext, type Values } from '@/framework';
import type { Prescription } from '@/store';
import { newestOnly } from '@/utils';
import { PrescriptionActions } from '../prescription-actions';
import {
  computeDispense,
  EMPTY_ENTRY,
  entryOfFavorite,
  isAllowedSchedule,
  isSameDrug,
  needsDispenseInput,
  readDirections,
  writeDirections,
} from './prescription-entry';

interface EntryProps {
  /** False for a supply. */
  medicationMode?: boolean;
  viewOnly?: boolean;
}

/** What is known of the chosen drug and strength. Only an allowed one can be saved. */
type Verdict = 'unchecked' | 'allowed' | 'controlled';

interface EntryState {
  /** The prescription that the form was opened for. It stays when the session's selection is cleared. */
  selectedPrescription: Prescription | undefined;
  entry: PrescriptionEntry;
  isMedicationSelected: boolean;
  strengthOptions: readonly string[];
  /** The service's record of the chosen drug and strength. */
  medicationData: Medication | undefined;
  verdict: Verdict;
  /** True once directions were typed. From then on the form composes none itself, also for another drug. */
  customDirections: boolean;
  /** True for an order that came without frequency and dose, as long as it keeps its drug. */
  isScheduleOptional: boolean;
  favoriteMedications: readonly PrescriptionFavorite[];
  /** The list of favourites is open. */
  isFavorite: boolean;
  /** The entry is a favourite, unchanged since it was loaded. */
  isLoadedFromFavorite: boolean;
  addToFavorites: boolean;
}

const NO_DRUG = { medicationData: undefined, verdict: 'unchecked' } as const;

const BLANK = {
  ...NO_DRUG,
  entry: EMPTY_ENTRY,
  isMedicationSelected: false,
  strengthOptions: [],
  isFavorite: false,
  isLoadedFromFavorite: false,
  addToFavorites: false,
  isScheduleOptional: false,
} satisfies Partial<EntryState>;

/** What the prescription form holds, and how each change of it leads to others. */
export const EntryEditing = mixinFactory(
  'EntryEditing',
  ({ Parent }) =>
    class EntryEditing extends Parent<EntryProps, EntryState> {
      /** Begins the choice of a drug or strength. Answers about earlier choices are dropped. */
      readonly _beginChoice = newestOnly();

      override resolveState(context: ResolveContext<EntryProps>): Values {
        const resolved = super.resolveState(context);
        if (!context.initial) return resolved;
        const selectedPrescription = context.selectors.getSelectedPrescription(context.state);
        return {
          ...resolved,
          ...BLANK,
          selectedPrescription,
          customDirections: false,
          favoriteMedications: [],
        };
      }

      onPropUpdated_medicationMode(_mode: boolean, _previous: boolean, initial: boolean) {
        if (initial) return;
        this._beginChoice();
        this.setStatePassive(BLANK);
      }

      isEditFlow(): boolean {
        return this.state.selectedPrescription !== undefined;
      }

      hasAllowedPrescription(): boolean {
        return !this.props.medicationMode || this.state.verdict === 'allowed';
      }

      // ---------------------------------------------------------------- the fields

      changeEntry(changes: Partial<PrescriptionEntry>): void {
        const entry = { ...this.state.entry, ...changes };
        const touches = (...names: (keyof PrescriptionEntry)[]) =>
          this.props.medicationMode && names.some((name) => name in changes);
        if ('directionsToPatient' in changes) this.setState({ customDirections: true });
        if (touches('dose', 'frequency') || (touches('duration') && !needsDispenseInput(entry)))
          entry.dispense = computeDispense(entry);
        if (entry.dispense !== (changes.dispense ?? this.state.entry.dispense))
          this.triggerAnalyticsEvent({
            action: 'changed',
            actionTarget: 'dispenseAmount',
            targetType: 'field',
          });
        if (touches('dose', 'frequency', 'dispenseUnitID') && entry.frequency && !this.state.customDirections)
          entry.directionsToPatient = writeDirections(entry);
        // The box was ticked because the entry was a favourite. Changed, it no longer is.
        const unticked = this.state.isLoadedFromFavorite && {
          isLoadedFromFavorite: false,
          addToFavorites: false,
        };
        this.setState({ entry, ...unticked });
      }

      /** A typed name isn't a chosen drug yet. */
      onNameTextChange(medicationName: string): void {
        this._beginChoice();
        this.changeEntry({ medicationName });
        this.setState({ ...NO_DRUG, isMedicationSelected: false, isFavorite: false });
      }

      // ---------------------------------------------------------------- the drug

      async searchMedication(term: string): Promise<string[]> {
        return term ? this.runNamedAction('getMedication', term) : [];
      }

      async getMedicationAction(term: string): Promise<string[]> {
        const found = await this.rarezeAPI('doseSpotSearchMedications', {
          term,
          visitID: this.state.visit!.id,
        });
        return (found ?? []).map((option) => (typeof option === 'string' ? option : option.name));
      }

      async getStrengthAction(medication: string): Promise<string[]> {
        return (
          (await this.rarezeAPI('doseSpotGetMedicationStrength', {
            medication,
            visitID: this.state.visit!.id,
          })) ?? []
        );
      }

      selectMedicationAction(medication: string, strength: string): Promise<Medication | undefined> {
        return this.rarezeAPI('doseSpotSelectMedication', {
          medication,
          strength,
          visitID: this.state.visit!.id,
        });
      }

      /** Another drug begins a new entry. The strength stays, should the new drug come in it, too. */
      async onMedicationChange(name: string | null): Promise<void> {
        const { strength, medicationName } = this.state.entry;
        // Passing its open list with Tab chooses the same drug again.
        if (this.state.isMedicationSelected && name === medicationName) return;
        this._beginChoice();
        this.setState(BLANK);
        if (name) await this.openMedication({ ...EMPTY_ENTRY, medicationName: name, strength });
      }

      async openMedication(entry: PrescriptionEntry): Promise<void> {
        const isNewest = this._beginChoice();
        this.setState({ ...NO_DRUG, entry, isMedicationSelected: true });
        const strengthOptions = await this.runNamedAction('getStrength', entry.medicationName).catch(
          () => undefined,
        );
        if (!isNewest()) return;
        if (!strengthOptions) return this.setState(BLANK);
        const strength = strengthOptions.includes(entry.strength) ? entry.strength : '';
        this.setState({ strengthOptions, entry: { ...this.state.entry, strength } });
        await this.checkStrength();
      }

      /** Looks for a saved order's drug by the name in its summary, which may have missed that the drug was changed. */
      async openOrder(order: Prescription, { medicationName, strength }: PrescriptionEntry): Promise<void> {
        const isNewest = this._beginChoice();
        this.setState({ isMedicationSelected: true });
        const strengths = await this.runNamedAction('getStrength', medicationName).catch(() => undefined);
        this.setState({ strengthOptions: strengths ?? [] });
        if (strengths && !strength) return;
        const drug =
          strengths?.includes(strength) &&
          (await this.runNamedAction('selectMedication', medicationName, strength).catch(() => undefined));
        if (!isNewest()) return;
        if (drug && isSameDrug(drug, order))
          return this.setState({ verdict: isAllowedSchedule(drug.schedule) ? 'allowed' : 'controlled' });
        // Without an answer the summary is believed. One of another drug doesn't tell the dose, but the directions may.
        const isOther = drug != null && medicationName !== order.drug_name;
        const { entry } = this.state;
        this.keepMedication(
          isOther ? { ...entry, frequency: '', dose: '', ...readDirections(entry) } : entry,
        );
      }

      /** Shows the drug by the order's own name. It needs no check: the service has accepted it. */
      keepMedication(entry: PrescriptionEntry): void {
        this.setState({
          verdict: 'allowed',
          isMedicationSelected: true,
          strengthOptions: entry.strength ? [entry.strength] : [],
          entry: { ...entry, medicationName: this.state.selectedPrescription?.drug_name ?? '' },
        });
      }

      async onStrengthSelect(strength: string | null): Promise<void> {
        this.changeEntry({ strength: strength ?? '' });
        await this.checkStrength();
      }

      /** Asks the service for the record of the drug and strength, which tells whether it is a controlled substance. */
      async checkStrength(): Promise<void> {
        const isNewest = this._beginChoice();
        this.setState(NO_DRUG);
        const { medicationName, strength } = this.state.entry;
        // A favourite keeps its unit, also when it is changed meanwhile.
        const keepsUnit = this.state.isLoadedFromFavorite;
        if (!strength) return;
        const drug = await this.runNamedAction('selectMedication', medicationName, strength).catch(
          () => undefined,
        );
        if (!isNewest()) return;
        // An unchecked drug can't be saved. Choosing the strength anew checks it again.
        if (!drug) return this.setState({ entry: { ...this.state.entry, strength: '' } });
        this.setState({
          medicationData: drug,
          verdict: isAllowedSchedule(drug.schedule) ? 'allowed' : 'controlled',
        });
        const dispenseUnitID = Number(drug.dispense_unit_id) || null;
        if (!keepsUnit && dispenseUnitID !== this.state.entry.dispenseUnitID)
          this.changeEntry({ dispenseUnitID });
      }

      // ---------------------------------------------------------------- favourites

      async loadFavorites(): Promise<void> {
        const favoriteMedications = await this.runNamedAction('favoritesQuickSearch').catch(() => []);
        this.setState({ favoriteMedications });
      }

      async favoritesQuickSearchAction(): Promise<PrescriptionFavorite[]> {
        return (await this.rarezeAPI('doseSpotFavoritesQuickSearch')) ?? [];
      }

      getFavorites(): PrescriptionFavorite[] {
        return this.state.favoriteMedications.filter(
          ({ is_dme }) => Boolean(is_dme) !== Boolean(this.props.medicationMode),
        );
      }

      async saveMedicationToFavoritesAction(prescription: PrescriptionInput): Promise<void> {
        try {
          await this.rarezeAPI('doseSpotSaveMedicationToFavorites', { prescription });
        } catch (error) {
          throw new Error(
            this.langTerm(wasRefused(error) ? 'favorite_prescription_exists' : 'favorite_not_saved'),
          );
        }
        this.showToastSuccess(this.langTerm('favorite_prescription_added'));
      }

      onToggleFavoriteList(): void {
        this.setState({ isFavorite: !this.state.isFavorite });
      }

      async populateFields(favorite: PrescriptionFavorite): Promise<void> {
        const entry = entryOfFavorite(favorite);
        // Leaving asks about a favourite's values as about typed ones.
        const form = this.getReference<Form>('form');
        form?.eachField((field) => form.getEntries()?.note(field));
        if (!this.props.medicationMode) return this.setState({ ...BLANK, entry });
        this.setState({ ...BLANK, isLoadedFromFavorite: true, addToFavorites: true });
        await this.openMedication(entry);
      }
    },
  { mixins: [PrescriptionActions] },
);
