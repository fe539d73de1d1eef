/*
 * Keeps a field's value in its state in unformatted form and formats it for display. A write goes
 * through value(), which formats the input, unformats the outcome, stores that and then calls the
 * owner's callbacks; the first value makes the same round trip without being recorded. Mounting
 * registers the field with its form and unmounting takes it out again. Focus remembers the value
 * so that blur can tell whether it changed. Choices and validation come from mixins, and a
 * person's write clears the error they show.
 */
import type { PointerEvent, ReactNode } from 'react';
import {
  type AnalyticsEvent,
  type Component,
  componentFactory,
  Focusable,
  findComponents,
  type ResolveContext,
  type StyleInput,
  type Values,
} from '@/framework';
import {
  getNativeEvent,
  preventEventDefault,
  stopEventImmediatePropagation,
  stopEventPropagation,
} from '@/platform';
import { type FormatterMode, noe, type ValidationContext } from '@/utils';
import { AdvancedText } from '../../advanced-text/advanced-text';
import { type Caption, type CaptionOptions, getCaption } from '../../caption/caption';
import { ContainerView } from '../../container-view/container-view';
import type { Form } from '../../form/form';
import type { FocusableComponent } from '../../frame/focus-order';
import { FieldOptions } from './field-options';
import type { FieldInput, FieldProps, FieldState, FormatOptions, ValueOptions } from './field-props';
import { fieldStyles } from './field-styles';
import { FieldValidation } from './field-validation';

/**
 * Stricter than hasValue(): 0 and false count as filled here, so initialValue does not replace
 * them.
 */
const isEmptyText = (value: unknown) => value == null || value === '';

/** Milliseconds between leaving a field and the end of its focussed look, so that its own icons can be pressed. */
const BLUR_DELAY = 25;

/** What all fields have in common: the value and its formats, the form, the focus, and what is wrong with them. */
export const Field = componentFactory(
  'Field',
  ({ Parent }) =>
    class Field extends Parent<FieldProps, FieldState> {
      static override styleSheet = fieldStyles;
      /**
       * With these two, options such as { value: 1, caption: 'One' } need no further settings. A
       * record in a map that lacks a value takes its key instead.
       */
      static override defaultProps: object = {
        displayField: 'caption',
        valueField: 'value',
        theme: 'default',
      };

      /**
       * The object around the value tells a field that was never focussed from one that was
       * focussed while it held null. Blur does not reset it.
       */
      declare _valueAtFocus?: { value: unknown };
      /**
       * The last recorded answer for each direction, handed to the formatter as oldValue.
       */
      declare _formatted: Partial<Record<FormatterMode, unknown>>;
      declare _input?: FieldInput | null;
      declare _givenFlags?: Readonly<Record<string, unknown>>;

      // ---------------------------------------------------------------- lifecycle

      override construct() {
        super.construct();
        // Must exist before the first state is resolved, because getDefaultValue() reads it
        // through _formatValue().
        this._formatted = {};
      }

      override resolveProps(...args: [Readonly<FieldProps>?, Readonly<FieldProps>?]): this['props'] {
        const props = super.resolveProps(...args);
        if (!noe(props.field) || noe(props.caption)) return props;
        const { caption } = props;
        const isText = typeof caption === 'string' || typeof caption === 'number';
        // "Date of birth" gives date_of_birth. The name follows the caption's wording, so a
        // translated caption without a field name changes the path in the form's data. A caption
        // that is an element gives no name.
        const name = isText ? String(caption).toLowerCase().replace(/\W+/g, '_') : '';
        return { ...props, field: name || undefined };
      }

      override resolveState(context: ResolveContext<FieldProps>): Values {
        const state = super.resolveState(context);
        // Later rounds must not touch the value, or a cleared field would get its default back.
        if (!context.initial) return state;
        const { tooltip } = this.props;
        return { ...state, value: this.getDefaultValue(), errorMessage: null, tooltip, height: 0 };
      }

      override provideContext(): Record<string, unknown> | undefined {
        return { ...super.provideContext(), parentField: this };
      }

      override componentMounting() {
        super.componentMounting();
        if (!this.props.skipFormRegistration) this.getParentForm<Form>()?.registerFormField(this);
      }

      override componentMounted() {
        super.componentMounted();
        // Reports the first value after formatting, without onChange, since no person entered it.
        this.onValueChange(this.state.value, false, null);
        const { autoTooltip, tooltip, value } = this.props;
        const input = this.getFieldReference();
        if (this.isMobileView || !autoTooltip || !noe(tooltip) || !input) return;
        // Measured once, when the control is in the page: a clientWidth of 120 against a
        // scrollWidth of 180 means that text is cut off.
        if (input.clientWidth < input.scrollWidth) this.setState({ tooltip: String(value ?? '') });
      }

      override componentUnmounting() {
        super.componentUnmounting();
        // Runs for each field, registered or not, so the form has to accept one that it does not
        // know.
        this.getParentForm<Form>()?.unregisterFormField(this);
        this.getParentForm<Form>()?.getEntries()?.forget(this);
      }

      /** The field's own focus and errors stay when a property that never set them changes. */
      override updateComponentFlagsFromProps(props: Readonly<Record<string, unknown>> = this.props) {
        const before = this._givenFlags ?? {};
        // With error unset both before and now, the name is left out and an error from setError()
        // survives. When it goes from true to unset it is passed on, so the owner can take back
        // what it set.
        const isOwn = (name: string) =>
          /^(focussed|hovered|error)$/.test(name) && !props[name] && !before[name];
        super.updateComponentFlagsFromProps(this.filterProps(isOwn, props));
        this._givenFlags = props;
      }

      onPropUpdated_value(value: unknown, _previous: unknown, initial: boolean) {
        // The first value is reported on mounting and would be reported twice here. A value that
        // was taken away arrives as undefined, which value() would take for a read; null makes it
        // a write.
        if (!initial) this.value(value ?? null);
      }

      // ---------------------------------------------------------------- name, caption and surroundings

      getFieldName(): string | undefined {
        return this.props.field;
      }

      getParentField(): Component | undefined {
        return this.context.parentField as Component | undefined;
      }

      getCaption(
        captionOrOptions?: string | number | boolean | CaptionOptions,
        defaultValue?: Caption,
      ): ReactNode {
        const given = typeof captionOrOptions === 'object' ? captionOrOptions : { caption: captionOrOptions };
        // Because of ??, an explicit false or empty text is passed on as the caption; the field's
        // own steps in for null and undefined alone.
        return getCaption.call(this, {
          defaultValue,
          ...given,
          caption: given.caption ?? this.props.caption,
        });
      }

      /** What a screen reader calls the field. */
      getLabel(): string | undefined {
        const caption = this.getCaption({ asElement: false });
        return typeof caption === 'string' && caption ? caption : this.props.accessibilityLabel;
      }

      /** The given properties without their event handlers. */
      propsWithoutEvents<P extends object>(props: P = this.props as P) {
        // The capital letter matters: onChange is dropped, while a name such as "once" stays.
        // onFormatValue is dropped as well.
        return this.filterProps(/^on[A-Z]/, props);
      }

      override triggerAnalyticsEvent(event: AnalyticsEvent) {
        // The event is spread last, so a targetName of its own wins over the field's name.
        return super.triggerAnalyticsEvent({ targetName: this.getFieldName(), ...event });
      }

      // ---------------------------------------------------------------- value

      /** `value`, else `defaultValue`, else what a developer has set up for the page; formatted like any other. */
      getDefaultValue(): unknown {
        const { value, defaultValue } = this.props;
        // An empty text or 0 counts as given; null passes on to the next source.
        const initial = value ?? defaultValue ?? this._getPageData() ?? null;
        const options = { userInitiated: false };
        // Without the round trip the first value could differ from the same value written later.
        // Nothing is recorded in _formatted here, as update stays false.
        return this._formatValue(this._formatValue(initial, 'format', options), 'unformat', options);
      }

      _getPageData(): unknown {
        const page = this.getParentPage()?.props as
          | { routeInfo?: { flow?: string; page?: string } }
          | undefined;
        const name = this.getFieldName();
        if (!page?.routeInfo || !name) return undefined;
        // "auth / Login" gives the flow auth and the page Login. "Login" alone keeps the current
        // flow, and an empty source falls back to both names of the current route.
        const source = (this.props.pageDataSource ?? '').split('/').map((part) => part.trim());
        const pageName = source.at(-1) || page.routeInfo.page;
        const flow = (source.length > 1 && source[0]) || page.routeInfo.flow;
        return (
          this.getDeveloperSessionProp(`pageData.${flow}/${pageName}.${name}`) ??
          this.getDeveloperSessionProp(`pageData.${pageName}.${name}`)
        );
      }

      /** Turns a value into what displays ("format") and back ("unformat"). */
      formatValue(value: unknown, direction: FormatterMode, options: FormatOptions): unknown {
        return this.props.onFormatValue ? this.props.onFormatValue(value, direction, options) : value;
      }

      _formatValue(
        value: unknown,
        direction: FormatterMode,
        options?: FormatOptions,
        update = false,
      ): unknown {
        // The caller's options come last and can override the flags; userInitiated, for one,
        // reaches the formatter this way.
        const result = this.formatValue(value, direction, {
          oldValue: this._formatted[direction],
          ...this.getComponentFlags(),
          update,
          ...options,
        });
        // Only writes are recorded, so reading the value for display does not disturb the oldValue
        // of the next write.
        if (update) {
          this._formatted[direction] = result;
          // Outside the focus the next "format" call gets the unformatted value as its oldValue,
          // not the text that was displayed.
          if (direction === 'unformat' && !this.isFlagFocussed()) this._formatted.format = result;
        }
        return result;
      }

      /** Whether there is anything in the field; 0 and "0" are nothing. */
      hasValue(): boolean {
        const shown = this.value(undefined, { format: 'format' });
        // Number() makes 0 of '0.00', of blanks and of an empty list, so they count as nothing.
        // Words give NaN and count as a value.
        return shown != null && shown !== false && !(Number(shown) === 0);
      }

      isSameValue(a: unknown, b: unknown): boolean {
        // Compares by identity: two lists with equal items differ. Kinds whose values are objects
        // can override this.
        return a === b;
      }

      _isSameValue(a: unknown, b: unknown): boolean {
        return this.isSameValue(a, b);
      }

      /** True while its form is being saved: nothing in it changes. */
      isBeingSaved(): boolean {
        // A field without a form is never locked.
        return this.getParentForm<Form>()?.isLocked() ?? false;
      }

      /** Reads the value, or writes one. */
      value(value?: unknown, options: ValueOptions = {}): unknown {
        const { userInitiated = false, skipStateUpdate = false, event, format } = options;
        const held = this.state.value;
        // Since undefined means reading, a caller that wants to empty the field has to pass null.
        if (value === undefined) return format ? this._formatValue(held, format) : held;
        // Only a person's change is refused during saving; writes from code still go through.
        if (userInitiated && this.isBeingSaved()) return held;
        // Nothing is new, so neither the formatter nor the callbacks run.
        if (skipStateUpdate && this._isSameValue(value, held)) return value;
        // At this point the state still holds the old value.
        if (userInitiated) this.getParentForm<Form>()?.getEntries()?.note(this);
        const shown = this._formatValue(value, 'format', { userInitiated }, true);
        // The state gets what the display can express: with a formatter that rounds to two
        // decimals, 1.239 shows as 1.24 and is kept as 1.24.
        const result = this._formatValue(shown, 'unformat', { userInitiated }, true);
        if (skipStateUpdate) this.setStatePassive({ value: result });
        else this.setState({ value: result });
        if (userInitiated) {
          // Comes before the callbacks, so an error that an onChange handler sets is not wiped at
          // once.
          this.clearError();
          this.onChange(result, event);
        }
        this.onValueChange(result, userInitiated, event);
        return result;
      }

      clearValue(userInitiated = false): void {
        // By default this counts as a write from code: onChange is not called and a shown error
        // stays.
        this.value(null, { userInitiated });
      }

      onChange(value: unknown, event?: unknown): void {
        this.callProvidedCallback('onChange', [value, event, this]);
      }

      onValueChange(value: unknown, userInitiated: boolean, event?: unknown): void {
        this.callProvidedCallback('onValueChange', [value, userInitiated, event, this]);
      }

      override _getValidationContext(options: object): ValidationContext {
        const caption = this.getCaption({ asElement: false });
        // Validators get the caption as text or not at all; an element could not stand in a
        // message.
        const props = { ...this.props, caption: typeof caption === 'string' ? caption : undefined };
        return { ...super._getValidationContext(options), props, getOption: this.getOption };
      }

      onClearIconPress(event?: unknown, ...more: unknown[]): void {
        // Keeps the press on the icon from also reaching what lies around it.
        stopEventPropagation(event);
        // value() would refuse the clearing by itself, but the event and the callback would still
        // go out.
        if (this.isBeingSaved()) return;
        this.triggerAnalyticsEvent({
          action: 'selected',
          actionTarget: `clear-${this.getFieldName()}`,
          targetType: 'button',
        });
        this.clearValue(true);
        this.callProvidedCallback('onClearIconPress', [event, ...more]);
      }

      // ---------------------------------------------------------------- focus

      setFieldReference(input: FieldInput | null) {
        this._input = input;
        // The callback also gets null when the control goes away, so its owner can let go of it.
        this.callProvidedCallback('inputRef', [input]);
      }

      getFieldReference(): FieldInput | null | undefined {
        return this._input;
      }

      override getFocusableReference() {
        return this.getFieldReference();
      }

      override getFocusableContext(argument?: unknown): Component[] | undefined {
        return this.getParentForm<Form>()?.getFocusableContext(argument);
      }

      canReceiveFocus(): boolean {
        const { disabled, viewOnly, skipFormRegistration } = this.props;
        // A read-only field still takes the focus, as readOnly is not asked here.
        return !disabled && !viewOnly && !skipFormRegistration;
      }

      /** Kinds that open something when they are pressed name it here. */
      registerDefaultFocussedAction(): void {}

      _reportFocus(action: 'focussed' | 'changed' | 'blurred') {
        this.triggerAnalyticsEvent({ action, actionTarget: this.getFieldName(), targetType: 'field' });
      }

      override defaultOnFocusHandler(event?: unknown, fromRequest?: boolean): false | undefined {
        const input = this.getFieldReference();
        if (!input) {
          // Without a native control there is no text to fill in or compare, so the field is only
          // marked as the focussed one.
          this.setCurrentlyFocussedComponent(this, fromRequest);
          return undefined;
        }
        // The field may have been left a moment ago, with its blur still pending.
        this._zoBlurDelay?.cancel();
        const { initialValue } = this.props;
        const { value } = this.state;
        // The initial text comes with the press, which would leave the caret amid it. E-mail inputs have none to move.
        if (initialValue && !input.value && input.selectionStart !== null)
          this.delay(() => input.setSelectionRange(input.value.length, input.value.length));
        // Filled in by code and not by the person, so onValueChange is called but onChange is not.
        if (initialValue && isEmptyText(value) && !this._valueAtFocus) this.value(initialValue);
        // Holds the value from before the filling: with initialValue "US" this is null, so blur
        // sees "US" and reports 'changed'. The focus callback gets the earlier value too.
        this._valueAtFocus = { value };
        this._reportFocus('focussed');
        this.triggerUserInteraction();
        return super.defaultOnFocusHandler(event, fromRequest, [event, value, input, this]);
      }

      override defaultOnBlurHandler(event?: unknown): false | undefined {
        const input = this.getFieldReference();
        if (!input) return undefined;
        const { value } = this.state;
        if (value !== this._valueAtFocus?.value) {
          // Moves the mark, so a second blur without a focus between does not report the same
          // change again.
          this._valueAtFocus = { value };
          this._reportFocus('changed');
        }
        this._reportFocus('blurred');
        // Writes the displayed form back, which lets the formatter tidy what was typed. This calls
        // onValueChange on each blur, changed or not. The null is needed because undefined would
        // only read.
        this.value(this.value(undefined, { format: 'format' }) ?? null);
        // The value was read before the tidying, so onBlur gets it as it was typed.
        return super.defaultOnBlurHandler(event, [event, value, input, this], BLUR_DELAY);
      }

      focusNextField(value?: unknown, event?: unknown, reverse = false) {
        return this.onSubmitEditing(value, event, reverse);
      }

      /** Enter: presses the button that the field names, or moves on to the next field. */
      onSubmitEditing(value?: unknown, event?: unknown, reverse = false): false | undefined {
        // A handler that answers false takes over completely: the event keeps its default action
        // and the focus does not move.
        if (this.callProvidedCallback('onSubmitEditing', [value, event, reverse, this]) === false)
          return false;
        preventEventDefault(event);
        stopEventImmediatePropagation(event);
        const { actionable } = this.props;
        const { code, key } = getNativeEvent<Partial<KeyboardEvent>>(event);
        // The pattern also matches NumpadEnter. A field with its own onSubmitEditing ignores
        // actionable, and other keys go on to the next field.
        if (
          !this.hasProvidedCallback('onSubmitEditing') &&
          typeof actionable === 'string' &&
          /Enter$/.test(code || key || '')
        ) {
          const target = this._findActionable(actionable);
          // The event's default was prevented above, so with no such component Enter does nothing
          // and the focus stays.
          if (!target) return undefined;
          target.onAction?.({ event });
          this.blur();
          return false;
        }
        this.getApp(({ app }) =>
          app.focusNextComponent({
            event,
            reverseOrder: reverse,
            focussedComponent: this,
            components: this.isMobileView ? (this.getFocusableContext(true) ?? []) : undefined,
          }),
        );
        return undefined;
      }

      _findActionable(name: string): FocusableComponent | undefined {
        // The same button may also stand on a page that is just leaving, or behind a modal.
        const isHere = ({ context }: Component) =>
          context.page === this.context.page && context.modal === this.context.modal;
        // Looks from the nearest place outwards and takes the first hit. Only the search by
        // eventID covers all components, so only it needs the check of page and modal.
        return (this.getReference<Component>(name) ??
          this.getParentPage()?.getReference<Component>(name) ??
          this.getComponentReferenceByID(name) ??
          findComponents(
            (component) => (component.props as { eventID?: string }).eventID === name && isHere(component),
          )[0]) as FocusableComponent | undefined;
      }

      onMouseOver(_event?: PointerEvent) {
        this.setComponentFlagsFromObject({ hovered: true });
      }

      onMouseOut(_event?: PointerEvent) {
        this.setComponentFlagsFromObject({ hovered: false });
      }

      // ---------------------------------------------------------------- drawing

      getInputWrapperStyles(styles: StyleInput) {
        return this.style(styles, this.props.inputWrapperStyle);
      }

      buildHitSlop(size: number) {
        return this.memoize(toHitSlop, size);
      }

      /** What is wrong, in words, below the control. */
      renderError(): ReactNode {
        const { errorMessage } = this.state;
        // The id must be the one that getErrorProps() puts on the control, or a screen reader
        // would not connect the two.
        return errorMessage ? (
          <AdvancedText
            className={this.getClassName(null, 'error')}
            accessibilityLiveRegion="polite"
            nativeID={this.getErrorID()}
            style={this.style('errorText')}
          >
            {errorMessage}
          </AdvancedText>
        ) : null;
      }

      /** The id of the error's text. A text field that is the face of another field refers to that field's error. */
      getErrorID(): string {
        // The outer field holds the message and draws it, so a control inside it has to point to
        // that id. Without an outer field it is the field's own.
        const owner = (this.props.skipFormRegistration && this.getParentField()) || this;
        return `${owner.getComponentID()}-error`;
      }

      /** Ties the error to the control for screen readers. */
      getErrorProps() {
        return this.isFlagError() ? { 'aria-invalid': true, 'aria-describedby': this.getErrorID() } : {};
      }

      /**
       * Kinds pass their control as children, and the error is drawn after it. A hidden field is
       * still mounted and keeps its place in the form; only its display is off.
       */
      override render(children?: ReactNode): ReactNode {
        const { hidden, viewOnly, wrapperStyle, tooltipSide, tooltipType, theme } = this.props;
        const flags = this.getComponentFlagsAsArray();
        return (
          <ContainerView
            key={this.getComponentID()}
            className={this.getRootClassName(null, flags, viewOnly && 'viewOnly')}
            data-field={this.getFieldName()}
            style={this.style(
              this.generateStyleNames(theme, 'fieldWrapper', flags),
              hidden && 'hiddenField',
              wrapperStyle,
            )}
            onMouseEnter={this.onMouseOver}
            onMouseLeave={this.onMouseOut}
            ref={this.captureReference<HTMLElement>('_rootView')}
            data-tooltip={this.state.tooltip}
            data-tooltip-side={tooltipSide ?? 'bottom'}
            data-tooltip-type={tooltipType ?? 'default'}
          >
            {children}
            {this.renderError()}
          </ContainerView>
        );
      }
    },
  { mixins: [Focusable, FieldOptions, FieldValidation] },
);
/**
 * Shares the constant's name, so that Field can also be written as the type of an instance.
 */
export type Field = InstanceType<typeof Field>;

/**
 * Stands outside the class so that memoize gets the same function at each call; a size of 8 gives
 * 8 on all four sides.
 */
const toHitSlop = (size: number) => ({ top: size, left: size, right: size, bottom: size });
