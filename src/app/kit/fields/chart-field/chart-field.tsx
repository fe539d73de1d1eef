import type { ReactNode } from 'react';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { preventEventDefault, stopEventPropagation } from '@/platform';
import type { MenuItem } from '../../popup-menu/menu-items';
import type { FieldOption } from '../field/field-options';
import type { FieldProps, ValueOptions } from '../field/field-props';
import { SelectBoxField } from '../select-box-field/select-box-field';
import { chartFieldStyles } from './chart-field-styles';

/** A ready-made answer: a text to add, or a small form of its own ("robust"). */
export interface AnswerTemplate {
  id: string | number;
  label?: string | null;
  kind?: string | null;
  template_type?: string | null;
  output?: string | null;
}

interface ChartFieldQuestion {
  templates?: readonly AnswerTemplate[] | null;
}

export interface ChartFieldAnswer {
  value?: string | null;
  /** A form has written the text, so only that form changes it. */
  generated_from_dynamic_template_id?: string | number | null;
}

/** What the field's callbacks are told. */
export interface ChartFieldEvent {
  event: unknown;
  question: ChartFieldQuestion;
  template?: AnswerTemplate;
  /** The answer's text. */
  value: string;
}

/** The field's `value` property is the id of the chosen template. */
export interface ChartFieldProps {
  question: ChartFieldQuestion;
  questionResponse?: ChartFieldAnswer | null;
  /** Nothing can be typed before a template is chosen. */
  mandateTemplate?: boolean;
  /** False refuses the template. */
  onTemplateSelected?(pick: ChartFieldEvent): unknown;
  onEditTemplate?(press: ChartFieldEvent): unknown;
  onTextChange?(change: ChartFieldEvent): unknown;
  onTextFocus?(focus: ChartFieldEvent & { focussedFieldValue: unknown }): unknown;
}

interface ChartFieldState {
  chartValue: string;
  /** The text began with "#", and filters the templates. */
  fastSearch: boolean;
}

const isRobust = ({ kind, template_type }: AnswerTemplate) => kind === 'robust' || template_type === 'robust';

/** The answer to one question of a chart: a free text, to which templates add. It saves nothing itself. */
export const ChartField = componentFactory(
  'ChartField',
  ({ Parent }) =>
    class ChartField extends Parent<ChartFieldProps, ChartFieldState> {
      static override styleSheet = chartFieldStyles;

      /** The texts that have stood here since the field took the focus. */
      readonly _textsSinceFocus = new Set<string>();

      /** What stood here when a "#" was put in front of it to search the templates. */
      _textBeforeSearch = '';

      override resolveProps(...args: Parameters<InstanceType<typeof Parent>['resolveProps']>): this['props'] {
        return { ...super.resolveProps(...args), displayField: 'label', valueField: 'id' };
      }

      override resolveState(context: ResolveContext<FieldProps>): Values {
        return this.own(super.resolveState(context), this.getState({ chartValue: '', fastSearch: false }));
      }

      /** A save that comes back late must not take away what was typed since. */
      onPropUpdated_questionResponse(response: ChartFieldAnswer | null | undefined) {
        const chartValue = response?.value ?? '';
        if (this.allowRealTimeUpdates() || !this._textsSinceFocus.has(chartValue))
          this.setState({ chartValue });
      }

      allowRealTimeUpdates(): boolean {
        return !this.isFlagFocussed();
      }

      override hasTypedFace() {
        return true;
      }

      /** A form reads the text; what is written is the template's id. */
      override value(value?: unknown, options?: ValueOptions): unknown {
        return value === undefined && !options?.format ? this.state.chartValue : super.value(value, options);
      }

      // ---------------------------------------------------------------- templates

      _getTemplates(): readonly AnswerTemplate[] {
        return this.props.question?.templates ?? NO_TEMPLATES;
      }

      _findTemplate(id: unknown): AnswerTemplate | undefined {
        return this._getTemplates().find((template) => template.id === id);
      }

      _needsTemplate(): boolean {
        return Boolean(this.props.mandateTemplate) && !this.state.chartValue;
      }

      _buildOptions(templates: readonly AnswerTemplate[], search: string) {
        return templates
          .filter(({ label }) => (label ?? '').toLowerCase().includes(search))
          .map((template) => ({
            ...template,
            icon: isRobust(template) ? 'fal-fa-infinity' : 'fal-fa-text',
            iconStyle: this.style('templateIcon'),
            iconContainerStyle: this.style('templateIconContainer'),
          }));
      }

      override getOptions() {
        const { chartValue, fastSearch } = this.state;
        const answer = this._getAnswerBesideSearch();
        const search = fastSearch ? chartValue.slice(1, chartValue.length - answer.length).toLowerCase() : '';
        return this.memoize(this._buildOptions, this._getTemplates(), search);
      }

      /** What was typed to find a template is no part of the answer. */
      _getAnswerBesideSearch(): string {
        const { chartValue, fastSearch } = this.state;
        if (!fastSearch) return chartValue;
        return chartValue.endsWith(this._textBeforeSearch) ? this._textBeforeSearch : '';
      }

      getTemplateOutput(template: AnswerTemplate | undefined): string {
        return template?.kind === 'robust' ? '' : (template?.output ?? '');
      }

      _describe(event: unknown): ChartFieldEvent {
        const { question, value } = this.props;
        return { event, question, template: this._findTemplate(value), value: this.state.chartValue };
      }

      _setText(chartValue: string, draws = true) {
        this._textsSinceFocus.add(chartValue);
        if (draws) this.setState({ chartValue });
        else this.setStatePassive({ chartValue });
        this.clearError();
      }

      override async onMenuItemClick(event: unknown, item: MenuItem | FieldOption): Promise<void> {
        const template = this._findTemplate(item.value);
        const value = [this._getAnswerBesideSearch(), this.getTemplateOutput(template)]
          .filter(Boolean)
          .join(' ');
        const pick = { ...this._describe(event), template, value };
        if ((await this.callProvidedCallback('onTemplateSelected', [pick])) === false) return;
        this._setText(value);
        this.setState({ fastSearch: false });
        super.onMenuItemClick(event, item);
      }

      toggleFastSearch(fastSearch: boolean): void {
        this.setState({ fastSearch });
        this.togglePopup(fastSearch);
      }

      override onIconPress(event?: unknown): unknown {
        // A note may begin with "#", too. Whoever asks for the list gets all of it.
        if (!this.state.popupVisible) this.setState({ fastSearch: false });
        if (!this.props.questionResponse?.generated_from_dynamic_template_id) return super.onIconPress(event);
        preventEventDefault(event);
        stopEventPropagation(event);
        return this.callProvidedCallback('onEditTemplate', [this._describe(event)]);
      }

      // ---------------------------------------------------------------- the text

      override onEventChange(typed: unknown, event?: unknown): void {
        const text = String(typed ?? '');
        const { chartValue, fastSearch } = this.state;
        // The input shows what is typed by itself. Only the list of templates and an empty line look different.
        this._setText(text, fastSearch || !text || !chartValue);
        if (!fastSearch) this._textBeforeSearch = text === `#${chartValue}` ? chartValue : '';
        if (fastSearch ? !text : text.startsWith('#')) this.toggleFastSearch(!fastSearch);
        this.callProvidedCallback('onTextChange', [this._describe(event)]);
      }

      /** False: the focus is this field's, and the face is told of it by its flag. */
      onTextFocus(event?: unknown): false {
        if (this._needsTemplate()) return false;
        this._textsSinceFocus.clear();
        this._textsSinceFocus.add(this.state.chartValue);
        this.defaultOnFocusHandler(event);
        const focussedFieldValue = this._valueAtFocus?.value;
        this.callProvidedCallback('onTextFocus', [{ ...this._describe(event), focussedFieldValue }]);
        return false;
      }

      onTextBlur(event?: unknown): void {
        this.defaultOnBlurHandler(event);
      }

      /** Without the pressable around it: only the icon opens the list. */
      override renderSelectBoxField(): ReactNode {
        const { questionResponse, readOnly, testID, viewOnly } = this.props;
        const { chartValue } = this.state;
        const isGenerated = Boolean(questionResponse?.generated_from_dynamic_template_id);
        const isUnanswered = viewOnly && !chartValue;
        const hasIcon = !viewOnly && this._getTemplates().length > 0;
        return this.renderSelectBoxTextField({
          testID,
          value: isUnanswered ? `${this.langTerm('provider_no_response_given')}.` : chartValue,
          inputStyle: this.style(this.props.inputStyle, isUnanswered && 'italicInputText'),
          readOnly: Boolean(readOnly) || isGenerated || this._needsTemplate(),
          icon: hasIcon ? (isGenerated ? 'fal-fa-pen' : 'fal-fa-ellipsis') : undefined,
          iconLabel: this.langTerm(isGenerated ? 'edit' : 'choose_template'),
          iconStyle: this.style('rightIcon'),
          hideUnderLine: this._needsTemplate(),
          realTimeUpdates: false,
          multiline: true,
          autoExpand: true,
          canClear: false,
          onFocus: this.onTextFocus,
          onBlur: this.onTextBlur,
        });
      }
    },
  { parent: SelectBoxField },
);
export type ChartField = InstanceType<typeof ChartField>;

const NO_TEMPLATES: readonly AnswerTemplate[] = [];
