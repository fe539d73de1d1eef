/*
 * Shows a height and a weight as editable texts and keeps them in step with the current visit's
 * health document. On mounting and on a change of visit the stored vitals are read, gaps are
 * filled from the patient's earlier ones, and the result is shown in the units that the person
 * chose. Typing goes through _enter, which holds the metrics in _unsaved along with the records
 * they belong to. Leaving a field starts a delayed autosave, and _saveEntered writes the entry to
 * the visit first and then to the patient. While _unsaved is set, stored values don't replace what
 * is typed, and the unload task reports itself as pending.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, Form, IconButton, NumberField, SelectBoxField } from '@/app/kit';
import {
  componentFactory,
  type ResolveContext,
  type StyleInput,
  type Values,
  type VaultRecord,
} from '@/framework';
import { addPendingUnloadTask, removePendingUnloadTask } from '@/platform';
import type { HealthDocument, PHIRecord, Vitals } from '@/store';
import { areObjectsEqualShallow, type ErrorRecord, noe } from '@/utils';
import { bodyMetricsStyles } from './body-metrics-styles';
import {
  enterMetric,
  fillMetrics,
  type HeightUnit,
  isComplete,
  type Metrics,
  type MetricsField,
  switchWeightUnit,
  toMetrics,
  toVitals,
  type WeightUnit,
} from './vitals';

export interface BodyMetricsProps {
  /** True unless it is false. */
  required?: boolean;
  /** Loads from the current visit and its patient, and saves each change to both. True unless it is false. */
  autoLoadSave?: boolean;
  /**
   * Replaces the default title, except in the mobile view, which shows a note instead.
   */
  renderTitle?(): ReactNode;
  containerStyle?: StyleInput;
  style?: StyleInput;
}

/**
 * The two records are resolved from the store, while metrics are taken from it only at the start
 * and then belong to the component.
 */
interface BodyMetricsState {
  healthRecord: PHIRecord | undefined;
  patientHealthRecord: PHIRecord | undefined;
  metrics: Metrics;
}

/** Metrics with the records that they belong to, since another visit may be current when they are written. */
type Entry = BodyMetricsState;

/**
 * The name under which render captures the form and validation finds it again.
 */
const FORM = 'metricForm';
/**
 * Gives the focus time to reach the next field, so that _autosave can see whether the person is
 * still typing.
 */
const AUTOSAVE_DELAY = 300;

/**
 * The keys are those of Metrics, the names those of the form's fields, and they differ: heightFeet
 * is called heightFt in the form. _autosave compares the focussed field with the names.
 */
const FIELDS = {
  heightCM: { name: 'heightCM', decimalPlaces: 2, testID: 'ePrescribeHeightCM' },
  // Decimals are allowed, or a typed 4.5 would become 45.
  heightFeet: { name: 'heightFt', decimalPlaces: 2, testID: 'ePrescribeHeightFt' },
  heightIn: { name: 'heightIN', decimalPlaces: 2, testID: 'ePrescribeHeightIN' },
  weight: { name: 'weight', decimalPlaces: 2, testID: 'ePrescribeWeight' },
} as const;

const WEIGHT_OPTIONS = [
  { value: 'kg', caption: 'kg' },
  { value: 'lb', caption: 'lb' },
];

/**
 * A visit's document has its vitals at the top, a patient's has them under phh, so either part can
 * be passed. Without a part the result is undefined.
 */
const vitalsOf = (part: HealthDocument | HealthDocument['phh'] | undefined) =>
  part?.vitals as Vitals | undefined;

/** A child's height and weight, which an electronic prescription needs. */
export const BodyMetrics = componentFactory(
  'BodyMetrics',
  ({ Parent }) =>
    class BodyMetrics extends Parent<BodyMetricsProps, BodyMetricsState> {
      static override styleSheet = bodyMetricsStyles;
      static override defaultProps = { required: true, autoLoadSave: true };

      /** What was entered and is not written yet. */
      declare _unsaved?: Entry;
      /** The units that the person has chosen. Metrics that are loaded later are shown in them. */
      declare _units?: Partial<Pick<Metrics, 'heightUnit' | 'weightUnit'>>;

      /**
       * The same object is added and removed, so it is made once per component. An entry that is
       * incomplete or could not be written stays in _unsaved, and the task then remains pending
       * after onBeforeUnload.
       */
      readonly _unloadTask = Object.assign(Promise.resolve(), {
        onBeforeUnload: () => this._saveEntered(),
        isPending: () => this._unsaved !== undefined,
      });

      /**
       * Without autoLoadSave there is no visit record, so nothing is loaded. Metrics are derived
       * from the document on the initial call only; doing it each time would overwrite what is
       * being typed.
       */
      override resolveState(context: ResolveContext<BodyMetricsProps>): Values {
        const { state, selectors, props } = context;
        const patient = props.autoLoadSave ? selectors.getCurrentVisitPatient(state) : undefined;
        const healthRecord = props.autoLoadSave ? selectors.getCurrentVisitHealthRecord(state) : undefined;
        return this.own(
          super.resolveState(context),
          {
            healthRecord,
            patientHealthRecord: selectors.getUserHealthRecord(state, patient),
          },
          context.initial && { metrics: toMetrics(vitalsOf(healthRecord?.document)) },
        );
      }

      /**
       * The first load starts here because onStateUpdated_healthRecord ignores its initial call.
       */
      override componentMounted() {
        super.componentMounted();
        if (this.props.autoLoadSave) addPendingUnloadTask(this._unloadTask);
        this._load();
      }

      /**
       * The task is removed only when the last write has ended, so a session that ends meanwhile
       * still finds it registered.
       */
      override componentUnmounting() {
        void this._saveEntered().finally(() => removePendingUnloadTask(this._unloadTask));
        super.componentUnmounting();
      }

      // ---------------------------------------------------------------- loading

      onStateUpdated_healthRecord(
        record: PHIRecord | undefined,
        previous: PHIRecord | undefined,
        initial: boolean,
      ) {
        if (initial) return;
        const stored = vitalsOf(record?.document);
        // Another id means another visit, not a newer version of the same document.
        if (record?.id !== previous?.id) {
          // _saveEntered picks up the entry before its first await, so the next line can clear the
          // field without losing the entry that is being written.
          void this._saveEntered();
          this._unsaved = undefined;
          // The fields are replaced at once, so the former patient's numbers don't stand there
          // while the new visit is loading.
          this.setState({ metrics: this._inChosenUnits(toMetrics(stored)) });
          this._load();
        } else if (
          stored &&
          !this._unsaved &&
          !areObjectsEqualShallow(stored, vitalsOf(previous?.document))
        ) {
          // The same visit has new vitals and nothing is being entered. If its vitals have gone
          // altogether, the fields stay as they are.
          this._show(stored);
        }
      }

      /**
       * Where no unit was chosen, the metrics keep their own. A height needs only its unit
       * changed, since its texts exist for both, whereas the two weight texts have to change
       * places: 20 kg with lb chosen gives weight 44.09 and convertedWeight 20.
       */
      _inChosenUnits(metrics: Metrics): Metrics {
        const { heightUnit = metrics.heightUnit, weightUnit = metrics.weightUnit } = this._units ?? {};
        return { ...switchWeightUnit(metrics, weightUnit), heightUnit };
      }

      /** Shows those vitals, unless the fields show the same already, in whatever units. */
      _show(vitals: Vitals | undefined): void {
        const { heightUnit, weightUnit } = this.state.metrics;
        const metrics = toMetrics(vitals);
        // Compared in the units on display, so 20 kg from the store counts as equal to 44.09 lb in
        // the field and the text is left alone.
        const inShownUnits = { ...switchWeightUnit(metrics, weightUnit), heightUnit };
        if (!areObjectsEqualShallow(toVitals(inShownUnits), this.getVitals()))
          this.setState({ metrics: this._inChosenUnits(metrics) });
      }

      /** The visit's own metrics, and for what it lacks those that the patient had last. */
      _load(): void {
        // A failed reading ends in an error toast, and the metrics on display remain.
        void this.attempt('loadMetrics', this._fillIn);
      }

      /**
       * Shows the visit's vitals, then fills the gaps from the patient's. What was filled is
       * written to the visit only if it is valid and nothing is being entered. That write is a
       * function of the document, so a measure which the document already has wins over the
       * earlier one.
       */
      async _fillIn(): Promise<void> {
        // Kept from before the reading, to tell afterwards whether the same visit is still
        // current.
        const { healthRecord, patientHealthRecord } = this.state;
        if (!healthRecord) return;
        const [visit, patient] = await Promise.all([
          // Read anew, since a colleague may have weighed the child a minute ago.
          this.getHealthDocument(healthRecord, { force: true }),
          this.getHealthDocument(patientHealthRecord),
        ]);
        // The component may have gone or moved to another visit during the reading. That visit has
        // started a load of its own, and these answers must not land in its fields.
        if (!this.isMounted() || this.state.healthRecord?.id !== healthRecord.id) return;
        // What the person has typed meanwhile wins over what was read.
        if (!this._unsaved) this._show(vitalsOf(visit));
        const earlier = vitalsOf(patient?.phh);
        const filled = fillMetrics(this.state.metrics, earlier);
        // fillMetrics returns the very same object when it has nothing to add, so comparing
        // identity is enough.
        if (filled === this.state.metrics) return;
        const metrics = this._inChosenUnits(filled);
        this.setState({ metrics });
        // The pending entry takes over the filled measure, so that its save writes all that is
        // shown. With a typed weight and an earlier height, both go out together.
        if (this._unsaved) this._unsaved = { ...this._unsaved, metrics };
        else if (this._isValid(metrics))
          await this.updateHealthDocument(healthRecord, (document) => ({
            vitals: toVitals(fillMetrics(toMetrics(vitalsOf(document)), earlier)),
          }));
      }

      // ---------------------------------------------------------------- entering

      getVitals(): Vitals {
        return toVitals(this.state.metrics);
      }

      /**
       * If the metrics aren't required, incomplete ones count as valid too.
       */
      _isValid(metrics: Metrics): boolean {
        return !this.props.required || isComplete(toVitals(metrics));
      }

      /**
       * Makes a new entry object on each call, which lets _saveEntered notice that something was
       * typed during a write. It schedules no save itself; its callers do that.
       */
      _enter(metrics: Metrics): void {
        const { healthRecord, patientHealthRecord } = this.state;
        this._unsaved = { healthRecord, patientHealthRecord, metrics };
        this.setState({ metrics });
      }

      /** Only whole inches are saved, so only those stay in their field. */
      _onFieldLeft(): void {
        const { metrics } = this.state;
        // 10.5 becomes 10. The total height needs no new calculation, because enterMetric cuts the
        // fraction off when it adds up the inches.
        const heightIn = metrics.heightIn.replace(/\..*/, '');
        // Entered only when the text has changed, or merely passing through a field would leave
        // something unsaved.
        if (heightIn !== metrics.heightIn) this._enter({ ...metrics, heightIn });
        // Also runs when the text is unchanged, so leaving a field again retries a save that
        // failed.
        this.autoLoadSaveDelay();
      }

      toggleHeightUnit(heightUnit: HeightUnit): void {
        this._showIn({ heightUnit });
      }

      toggleWeightUnit(weightUnit: WeightUnit): void {
        this._showIn({ weightUnit });
      }

      /** Changing a unit alone saves nothing, since that would date last year's weight today. */
      _showIn(units: BodyMetrics['_units']): void {
        // Merged, so that choosing a weight unit keeps the height unit chosen earlier.
        this._units = { ...this._units, ...units };
        const metrics = this._inChosenUnits(this.state.metrics);
        // An entry that waits to be saved has to follow the new unit, since it is written with the
        // unit it holds.
        if (this._unsaved) {
          this._enter(metrics);
          this.autoLoadSaveDelay();
        } else this.setState({ metrics });
      }

      // ---------------------------------------------------------------- saving

      autoLoadSaveDelay(): void {
        // Without autoLoadSave nothing is written from here, and the owner calls savePHH or
        // saveBodyMetrics itself.
        if (this.props.autoLoadSave) this.delay(this._autosave, AUTOSAVE_DELAY, 'autosave');
      }

      async _autosave(): Promise<void> {
        // Undefined when no field has the focus, which matches none of the names, so the save goes
        // ahead. The unit boxes aren't among FIELDS and don't hold it up either.
        const focussed = this.getReference<Form>(FORM)?.getFocusedField()?.getFieldName();
        // While another of the fields has the focus, its number may be half typed.
        if (!this._unsaved || Object.values(FIELDS).some(({ name }) => name === focussed)) return;
        // The form shows what is wrong.
        await this.onValidateForm().catch(() => {});
        // Called even after a failed validation, since it makes its own check of the entry.
        await this._saveEntered();
      }

      onValidateForm(): Promise<void> {
        return this.validateFormData(FORM);
      }

      /** Writes what was entered to its visit and its patient, if it is valid. */
      async _saveEntered(): Promise<void> {
        // Held in a local variable, because _unsaved may be replaced or cleared during the writes.
        const entry = this._unsaved;
        // An invalid entry is kept rather than dropped, so it can be completed and saved later.
        if (!entry?.healthRecord || !this._isValid(entry.metrics)) return;
        const vitals = toVitals(entry.metrics);
        try {
          // The visit comes first. If this fails, the patient's record is not touched and the
          // entry stays unsaved for another try.
          await this.updateHealthDocument(entry.healthRecord, { vitals });
          // Whatever was typed during the write is a newer entry and must stay.
          if (this._unsaved === entry) this._unsaved = undefined;
          this.showToastSuccess(this.langTerm('saved'));
          await this.updateHealthDocument(entry.patientHealthRecord, { phh: { vitals } });
        } catch (error) {
          // Errors end here as a toast, so callers may start a save without waiting for it.
          this.showToastError(error);
        }
      }

      /** Validates, and writes to the current visit. Rejects when either fails. */
      async saveBodyMetrics(silent = false): Promise<void> {
        // A rejection here stops the method before anything is written.
        await this.onValidateForm();
        await this.updateHealthDocument(this.state.healthRecord, { vitals: this.getVitals() });
        if (!silent) this.showToastSuccess(this.langTerm('saved'));
      }

      /** Writes the metrics into a patient's health history, unless there are none. */
      async savePHH(record: VaultRecord | undefined): Promise<void> {
        // If the metrics aren't required, one measure is enough: a weight alone is written with a
        // height of null. Unlike _saveEntered, this passes a failed write on to the caller.
        const vitals = this.getVitals();
        if ((vitals.height || vitals.weight) && this._isValid(this.state.metrics))
          await this.updateHealthDocument(record, { phh: { vitals } });
      }

      // ---------------------------------------------------------------- drawing

      /** 4 ft 0 in is a height, so feet and inches are judged together. */
      _validate(field: MetricsField, text: unknown): ErrorRecord | undefined {
        // Empty feet pass when the inches alone make a height, such as 40 in. For 4 ft with empty
        // inches there is no height, and the error appears at the inches, the field that is empty.
        const { height, weight } = this.getVitals();
        const isMissing =
          field === 'heightFeet'
            ? noe(text) && !height
            : noe(text) || !(field === 'weight' ? weight : height);
        return isMissing
          ? { type: 'error', message: this.langTerm('eprescribe_pediatric_error') }
          : undefined;
      }

      /**
       * The key is needed because feet and inches are drawn as an array. A cleared field may
       * report no text, which is entered as an empty string.
       */
      _renderNumber(field: MetricsField, unit: string): ReactNode {
        const { required } = this.props;
        const { name, decimalPlaces, testID } = FIELDS[field];
        return (
          <ContainerView key={field} style={this.style('number')}>
            <NumberField
              field={name}
              caption={required ? `${unit}*` : unit}
              testID={testID}
              decimalPlaces={decimalPlaces}
              value={this.state.metrics[field]}
              validate={required ? (text) => this._validate(field, text) : undefined}
              inputStyle={this.style('narrowInput')}
              iconContainerStyle={this.style('noIcon')}
              canClear={false}
              noOptional
              onChange={(text) => this._enter(enterMetric(this.state.metrics, field, String(text ?? '')))}
              onBlur={this._onFieldLeft}
            />
          </ContainerView>
        );
      }

      _renderTitle(): ReactNode {
        const explanation = this.langTerm('body_metrics_tooltip');
        // Here the explanation is written out as a note instead of a tooltip. This is decided
        // before the renderTitle prop is looked at.
        if (this.isMobileView)
          return (
            <AdvancedText
              style={this.style('note')}
            >{`${this.langTerm('note')} ${explanation}`}</AdvancedText>
          );
        if (this.props.renderTitle) return this.props.renderTitle();
        return (
          <ContainerView style={this.style('titleRow')}>
            <AdvancedText style={this.style('title')}>{this.langTerm('body_metrics')}</AdvancedText>
            <IconButton
              icon="fal-fa-question-circle"
              tooltip={explanation}
              size={this.styleProp<number>('ICON_SIZE_XSMALL')}
            />
          </ContainerView>
        );
      }

      /**
       * A method and not a constant like WEIGHT_OPTIONS, because the captions come from langTerm.
       * render memoizes it.
       */
      _getHeightOptions() {
        return [
          { value: 'cm', caption: this.langTerm('height_cm'), testID: 'ePrescribeHeightUnitMetric' },
          { value: 'in', caption: this.langTerm('height_inch'), testID: 'ePrescribeHeightUnitImperial' },
        ];
      }

      override render(): ReactNode {
        const { heightUnit, weightUnit } = this.state.metrics;
        // Shared by the two unit boxes. Neither can be cleared, so a measure is never left without
        // a unit.
        const unit = {
          canClear: false,
          noOptional: true,
          labelPosition: 'placeholder',
          wrapperStyle: this.style('unit'),
          inputStyle: this.style('narrowInput'),
        };
        return (
          <ContainerView
            style={this.style('bodyMetricsContainer', this.props.containerStyle, this.props.style)}
          >
            {this._renderTitle()}
            <Form
              fullWidth
              ref={this.captureReference(FORM)}
              skipFormRegistration
              showFirstError
              fieldSpacing={0}
            >
              <AdvancedText style={this.style('subHeader')}>{this.langTerm('height')}</AdvancedText>
              <ContainerView style={this.style('row')}>
                {heightUnit === 'cm'
                  ? this._renderNumber('heightCM', 'cm')
                  : [this._renderNumber('heightFeet', 'ft'), this._renderNumber('heightIn', 'in')]}
                <SelectBoxField
                  {...unit}
                  field="heightUnit"
                  accessibilityLabel={this.langTerm('height_unit')}
                  testID="ePrescribeHeightUnits"
                  options={this.memoize(this._getHeightOptions)}
                  value={heightUnit}
                  onChange={this.toggleHeightUnit}
                />
              </ContainerView>
              <AdvancedText style={this.style('subHeader')}>{this.langTerm('weight')}</AdvancedText>
              <ContainerView style={this.style('row')}>
                {this._renderNumber('weight', weightUnit === 'lb' ? 'lbs' : 'kg')}
                <SelectBoxField
                  {...unit}
                  field="weightUnit"
                  accessibilityLabel={this.langTerm('weight_unit')}
                  testID="ePrescribeWeightUnits"
                  options={WEIGHT_OPTIONS}
                  value={weightUnit}
                  onChange={this.toggleWeightUnit}
                />
              </ContainerView>
            </Form>
          </ContainerView>
        );
      }
    },
);
/**
 * Gives the instance type the name of the component, so that an owner can type a reference to it.
 */
export type BodyMetrics = InstanceType<typeof BodyMetrics>;
