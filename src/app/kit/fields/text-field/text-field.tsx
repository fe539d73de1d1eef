/*
 * Draws a text input with a floating caption, an icon and a description, and keeps its text in
 * step with the field's value. A keystroke goes from the native change through onChangeText to
 * value(), which may run a formatter; the formatted text and the caret's place then return to the
 * input with the next drawing. With realTimeUpdates off the input keeps its own text, and value()
 * writes to the element what came from elsewhere. Focus, value and the browser's autofill together
 * decide whether the caption stands small above the text or large in its place. Each drawing
 * starts from getTextFieldProps, whose result the parts share.
 */
import type { ReactNode } from 'react';
import {
  componentFactory,
  Image,
  type ResolveContext,
  TextInput,
  TouchableOpacity,
  type Values,
} from '@/framework';
import { getNativeEvent, preventEventDefault, stopEventPropagation } from '@/platform';
import { type FormatterMode, getComponentTestID } from '@/utils';
import { AdvancedText } from '../../advanced-text/advanced-text';
import { ContainerView } from '../../container-view/container-view';
import { Icon } from '../../icon/icon';
import { Field } from '../field/field';
import type { FieldInput, FieldProps, FormatOptions } from '../field/field-props';
import { getAutofillName, toAutofillHint } from './autofill-name';
import { followCaret, toSelectionRange } from './caret';
import { FloatingCaption } from './floating-caption';
import type {
  CaptionRenderProps,
  TextFieldProps,
  TextFieldRenderProps,
  TextFieldState,
} from './text-field-props';
import { textFieldStyles } from './text-field-styles';

/**
 * Ties the style sheet to onAnimationStart, which acts on this name alone. The animation goes from
 * full opacity to full opacity, so it shows nothing and still fires its event.
 */
const AUTOFILL_START = 'onautofillstart';
/**
 * The animation is the only sign of a password that the browser has filled in before anybody touched the page. The
 * endless delay keeps the browser from colouring part of the field.
 */
const AUTOFILL_CSS = `@keyframes ${AUTOFILL_START}{from{opacity:1}to{opacity:1}}
input:autofill{animation:${AUTOFILL_START} 1ms;transition:background-color 0s 999999s}`;

/** Letters that a narrow form shows. What a practice asks can be longer, and stands above its answer as a whole. */
const LINE_OF_CAPTION = 40;

/** More keystrokes than these never wait for an owner. */
const MAX_TYPED = 20;

/** Longer than a field keeps its focussed look after it was left. */
const BLUR_CAPTION_DELAY = 40;

/** Typing goes on while an icon is pressed, and the on-screen keyboard stays. */
export const KEEPS_FOCUS: object = { onMouseDown: preventEventDefault };

/**
 * Parent is Field with the FloatingCaption mixin applied, as the options at the end say, so a call
 * to super can reach either of them.
 */
export const TextField = componentFactory(
  'TextField',
  ({ Parent }) =>
    class TextField extends Parent<TextFieldProps, TextFieldState> {
      static override styleSheet = textFieldStyles;
      static override resolvableProps = [
        'autoFocus',
        'type',
        'multiline',
        'inputStyle',
        'captionStyle',
        'maxLength',
        'autoExpand',
        'iconDisabled',
        'icon',
        'iconStyle',
        'viewOnly',
        'fieldThumb',
        'canClear',
        'autoFill',
      ];
      static override defaultProps: object = { autoCapitalize: 'sentences', keyboardType: 'default' };

      /** What was typed since the field got the focus, and its owner has not given back yet. */
      declare _typed: unknown[];

      override construct() {
        super.construct();
        // A declared property creates nothing at run time, so the list begins here.
        this._typed = [];
      }

      override resolveState(context: ResolveContext<FieldProps>): Values {
        const state = super.resolveState(context);
        const sceneMounted = context.selectors.getSceneIsMounted?.(context.state) ?? true;
        // Later calls refresh sceneMounted and leave the other three alone. The prop
        // secureTextEntry is thus a starting value, and neither the caret's place nor the autofill
        // flag is reset by an update. Without a selector for it, the scene counts as mounted.
        if (!context.initial) return { ...state, sceneMounted };
        const secureTextEntry = Boolean(this.props.secureTextEntry);
        return { ...state, sceneMounted, secureTextEntry, selectionRange: null, webKitAutoFill: false };
      }

      /** A drawing that waits until the page has slid in would take back what is typed meanwhile. */
      override areUpdatesFrozen() {
        return !this.isFlagFocussed() && super.areUpdatesFrozen();
      }

      override componentMounted() {
        super.componentMounted();
        // Announces the focus at once, although the browser gives it only when the scene is
        // mounted. If the field is focussed by now, there is nothing left to announce.
        if (this.props.autoFocus && !this.isFlagFocussed()) this.onFocus();
      }

      override componentUnmounting() {
        super.componentUnmounting();
        // The listeners were added to the element by hand in setFieldReference, so React doesn't
        // take them off.
        const input = this.getFieldReference();
        input?.removeEventListener('animationstart', this.onAnimationStart);
        input?.removeEventListener('beforeinput', this.onBeforeInput);
      }

      onStateUpdated_sceneMounted(isMounted: boolean, wasMounted: boolean) {
        // React acts on autoFocus only when an input mounts. A field that was drawn before its
        // scene was ready therefore has to be focussed by hand, once, at the change from false to
        // true.
        if (isMounted && !wasMounted && (this.isFlagFocussed() || this.props.autoFocus))
          this.getFieldReference()?.focus();
      }

      onStateUpdated_value() {
        // The flag goes before the caption is updated, because updateCaption keeps the caption
        // small for as long as it is set. Now that the value is known, the value decides.
        this.setStatePassive({ webKitAutoFill: false });
        this.updateCaption();
      }

      /** Ignores a value typed a moment ago that comes back from the owner: it would take later letters away. */
      override onPropUpdated_value(value: unknown, previous: unknown, initial: boolean) {
        // After "A", "Ab" and "Abc" were typed, an owner that gives back "Ab" is found at index 1.
        // The splice drops "A" and "Ab", leaves "Abc" waiting, and the input keeps its three
        // letters. A value that isn't in the list, such as one the owner has corrected, is taken
        // over as usual.
        const index = this._typed.indexOf(value);
        if (index < 0) super.onPropUpdated_value(value, previous, initial);
        else this._typed.splice(0, index + 1);
      }

      // ---------------------------------------------------------------- the native input

      override setFieldReference(input: FieldInput | null) {
        // React passes null when the input goes away, hence the question marks.
        input?.addEventListener('animationstart', this.onAnimationStart);
        input?.addEventListener('beforeinput', this.onBeforeInput);
        this._nameInput(input);
        super.setFieldReference(input);
      }

      override componentDidUpdate() {
        this._nameInput(this.getFieldReference());
      }

      // Password managers go by the name. The view below doesn't pass it on, and React takes away what it doesn't
      // know, with each drawing and after each change.
      _nameInput(input: FieldInput | null | undefined) {
        if (input) input.name = this.getNameFromField(this.getFieldName()) ?? '';
      }

      /**
       * A name given by the owner wins. Otherwise it follows from the field's name, and a field
       * without one has none. _renderInput derives the autofill hint from the same result, so the
       * two agree.
       */
      getNameFromField(fieldName: string | undefined): string | undefined {
        return this.props.name ?? (fieldName && getAutofillName(fieldName));
      }

      onAnimationStart(event: unknown) {
        const { animationName } = getNativeEvent<AnimationEvent>(event);
        // With a value there is nothing to wait for: the caption is small already.
        if (animationName !== AUTOFILL_START || this.hasValue()) return;
        // The value itself stays untouched. The flag just makes room for the text until the value
        // changes or the field gets the focus.
        this.setState({ webKitAutoFill: true });
        this.updateCaption();
      }

      /** The browser cuts a pasted text to the length that fits, and doesn't say so. */
      onBeforeInput({ data, target }: Event & Partial<InputEvent>): void {
        const { value, maxLength, selectionStart, selectionEnd } = target as FieldInput;
        // Works out the length the text would have: 8 letters with 2 selected and 5 pasted make 8
        // - 2 + 5 = 11, too long for a limit of 10. Blanks at the end of the pasted text don't
        // count, and a deletion brings no data and adds 0.
        const length =
          value.length - ((selectionEnd ?? 0) - (selectionStart ?? 0)) + (data?.trimEnd().length ?? 0);
        // The browser reports -1 where there is no limit. A single letter is let go without a
        // message, so typing on at the limit doesn't raise an error.
        if (maxLength < 0 || length <= maxLength || data?.length === 1) return;
        const message = this.langTerm('text_was_cut', { count: maxLength });
        // The change itself takes errors away.
        this.delay(() => this.setError(message), 0, 'tellOfCut');
      }

      /**
       * The function form gets the field both as this and as its argument. Leaving the prop out
       * counts as true. The answer is asked for anew at each change and drawing.
       */
      realTimeUpdates(): boolean {
        const { realTimeUpdates } = this.props;
        return typeof realTimeUpdates === 'function'
          ? realTimeUpdates.call(this, this)
          : realTimeUpdates !== false;
      }

      // ---------------------------------------------------------------- value and caret

      /** For formatters that reshape a text while it is typed: leaves the caret where it is. */
      unsetCaretPos<T>(value: T): T {
        // Null means that no selection is imposed. Giving the value back lets a formatter end with
        // this call, as it can with setCaretPos.
        this.setStatePassive({ selectionRange: null });
        return value;
      }

      /** For formatters that reshape a text while it is typed: places the caret or a selection; -1 is the end. */
      setCaretPos<T>(value: T, positions: unknown): T {
        this.setStatePassive({ selectionRange: toSelectionRange(value, positions) });
        return value;
      }

      /**
       * The two caret functions are there in either case, so a formatter can call them without
       * asking; when nothing is updated they just hand the text back. The caller's options are
       * spread last and can replace them.
       */
      override _formatValue(
        value: unknown,
        direction: FormatterMode,
        options?: FormatOptions,
        update = false,
      ) {
        // A value that is only looked at must not move the caret.
        const caret = update
          ? { unsetCaretPos: this.unsetCaretPos, setCaretPos: this.setCaretPos }
          : { unsetCaretPos: (text: unknown) => text, setCaretPos: (text: unknown) => text };
        return super._formatValue(value, direction, { ...caret, ...options }, update);
      }

      override formatValue(value: unknown, direction: FormatterMode, options: FormatOptions): unknown {
        // Blanks at the ends go only when the field isn't focussed. Trimmed during typing, "Ann "
        // would lose its blank before the next word could begin.
        const isDone = direction === 'unformat' && !options.focussed && typeof value === 'string';
        return super.formatValue(isDone ? value.trim() : value, direction, options);
      }

      override value(...args: Parameters<InstanceType<typeof Parent>['value']>): unknown {
        const result = super.value(...args);
        // A call without a value only reads and must leave the element alone. Null does write, and
        // shows as an empty text. skipStateUpdate comes from onChangeText, where the input already
        // holds what was typed.
        const [value, { skipStateUpdate = false } = {}] = args;
        const input = this.getFieldReference();
        // An input that keeps its own text has to be told of what it didn't type.
        if (value !== undefined && !skipStateUpdate && input && !this.realTimeUpdates())
          input.value = this.getNativeFieldValue().value;
        return result;
      }

      /**
       * The text as the input shows it: null and undefined become empty, while 0 becomes "0". A
       * range placed by a formatter goes before the one from the props, and null leaves the caret
       * to the browser.
       */
      getNativeFieldValue() {
        const value = this.value(undefined, { format: 'format' });
        return {
          value: value == null ? '' : String(value),
          selectionRange: this.state.selectionRange ?? this.props.selectionRange ?? null,
        };
      }

      onChangeText(text: string, event?: unknown): void {
        // Drops the range of the previous keystroke first. Left in place, it would look below as
        // if the formatter had just placed the caret.
        this.unsetCaretPos(text);
        // Read before the value is written, while the caret still belongs to the text as typed.
        const { selectionStart: caret } = (event as { target?: FieldInput } | undefined)?.target ?? {};
        const skipStateUpdate = !this.realTimeUpdates();
        this.value(text, { userInitiated: true, skipStateUpdate, event });
        const { value: shown } = this.getNativeFieldValue();
        // The caret needs help only if formatting changed the text and the formatter didn't place
        // it. An input that keeps its own text isn't rewritten, and without a known caret there is
        // nothing to follow.
        if (skipStateUpdate || shown === text || caret == null || this.state.selectionRange) return;
        this.setCaretPos(shown, followCaret(text, caret, shown));
      }

      override onChange(value: unknown, event?: unknown): void {
        // Noted before the change is passed on, so that a value the owner gives back at once is
        // recognised by onPropUpdated_value. The last 20 and the new one remain, 21 at most.
        this._typed = [...this._typed.slice(-MAX_TYPED), value];
        super.onChange(value, event);
      }

      /**
       * Called without an argument, it judges the field's own formatted value. Null, false and the
       * empty text count as nothing, 0 counts as a value, and the owner's hasValue overrules this.
       */
      override hasValue(value: unknown = this.value(undefined, { format: 'format' })): boolean {
        if (this.props.hasValue) return this.props.hasValue(value);
        return value != null && value !== false && value !== '';
      }

      // ---------------------------------------------------------------- focus

      /** The browser itself knows best what Enter and a blank do in a text. */
      onKeyboardNavigation(_args: object): false {
        return false;
      }

      override updateCaption() {
        if (this.props.viewOnly || this.state.webKitAutoFill || this.hasValue()) this.minimizeCaption(1);
        else if (!this.isFlagFocussed()) this.maximizeCaption(1);
      }

      onFocus(event?: unknown) {
        // A field that is to have the focus from the start has announced it before the browser gives it.
        const isAnnounced = this.isFlagFocussed() && this.getCurrentlyFocussedComponent() === this;
        if (!isAnnounced) this.defaultOnFocusHandler(event);
        // What was typed in an earlier visit no longer waits for the owner: if such a value
        // arrives now, it is to be shown.
        this._typed = [];
        // The focus makes room for the text anyway, and on leaving the real value decides.
        this.setState({ webKitAutoFill: false });
        // Nothing can be typed into a read-only field, so its caption needn't make way.
        if (!this.props.readOnly) this.minimizeCaption();
      }

      onBlur(event?: unknown) {
        this.defaultOnBlurHandler(event);
        // Called at once, updateCaption would find the field still focussed and leave the caption
        // of an empty field small.
        if (!this.props.readOnly) this.delay(this.updateCaption, BLUR_CAPTION_DELAY, 'updateCaption');
      }

      _onSubmit(event: unknown) {
        // Hands over the value from the state, not the text in the input, which may be formatted.
        return this.onSubmitEditing(this.state.value, event);
      }

      onIconPress(event?: unknown): void {
        // Comes before the check, so a press on a disabled icon doesn't reach a pressable row
        // around the field either.
        stopEventPropagation(event);
        const { iconDisabled, disabled, iconEventID } = this.props;
        if (iconDisabled || disabled) return;
        if (iconEventID) {
          this.triggerAnalyticsEvent({
            action: 'selected',
            actionTarget: iconEventID,
            targetType: 'button',
          });
        }
        this.callProvidedCallback('onIconPress', [event]);
      }

      // ---------------------------------------------------------------- drawing

      /** All that the parts of the field are drawn from. */
      getTextFieldProps(props: this['props'] = this.props) {
        const { viewOnly, canClear = this.isMobilePlatform, theme = 'default' } = props;
        const flags = this.getComponentFlags();
        const native = this.getNativeFieldValue();
        const disabled = Boolean(flags.disabled || viewOnly);
        // A mobile view has no pointer to hover with, so there the focus brings out the clear
        // icon. A disabled or view-only field is never active.
        const active = !disabled && Boolean(this.isMobileView ? flags.focussed : flags.hovered);
        const iconClearState = canClear && active && native.value !== '';
        // The later assignment wins: clearing goes before the error sign, and that before the
        // owner's icon. A focussed mobile field with an error and the text "Ann" thus shows the
        // clear icon if it can be cleared, and the triangle once it is empty. The owner's icon
        // style is dropped along with the icon it was meant for.
        let { icon, iconStyle } = props;
        if (flags.error && this.isMobileView) [icon, iconStyle] = ['fal-fa-triangle-exclamation', undefined];
        if (iconClearState) [icon, iconStyle] = ['fas-fa-times-circle', undefined];
        // The order of the spreads counts: flags replace props of the same name, and the keys
        // below replace both. So disabled here includes viewOnly, while flags.disabled keeps its
        // own meaning. TextFieldRenderProps is the type of this result, so a key added here
        // reaches the render methods.
        return {
          ...props,
          ...flags,
          ...native,
          flags,
          canClear,
          theme,
          disabled,
          active,
          iconClearState,
          icon,
          iconStyle,
          iconDisabled: Boolean(props.disabled || props.iconDisabled),
          desc: props.description,
          hasThumb: false,
          caption: this.getCaption({ asElement: false }),
        };
      }

      _getCaptionText({ caption, validate, noOptional, viewOnly }: TextFieldRenderProps): ReactNode {
        // Outside a form nothing is marked. In one, "Name" becomes "Name (optional)" in English; a
        // caption that is an element or empty stays as it is.
        const isOptional = !validate && !noOptional && !viewOnly && this.getParentForm();
        return isOptional && typeof caption === 'string' && caption
          ? `${caption} ${this.langTerm('optional_with_parens')}`
          : caption;
      }

      renderCaption(props: TextFieldRenderProps): ReactNode {
        if (props.labelPosition === 'placeholder') return null;
        const { disabled, error, ...others } = props.flags;
        // A view-only field looks neither disabled nor wrong, and a disabled one doesn't show its
        // error.
        const flags = props.viewOnly ? others : { ...others, disabled, error: error && !props.disabled };
        // This only adds a class name. The caption itself is moved by updateCaption and onFocus.
        const isMinimized = props.focussed || props.value !== '' || this.state.webKitAutoFill;
        const captionStyleNames = this.generateStyleNames(props.theme, 'fieldCaption', flags);
        const captionPositionStyleNames = [
          ...captionStyleNames,
          'fieldCaptionPosition',
          props.hasThumb && 'fieldCaptionWithThumb',
          props.icon ? 'fieldCaptionWithIcon' : null,
        ];
        // The style comes in two forms, with the floating position and without it, so that an
        // owner's renderCaption can put the caption elsewhere. It can also fall back on
        // renderDefaultCaption, which is passed along.
        const renderProps: CaptionRenderProps = {
          ...props,
          caption: this._getCaptionText(props),
          captionCaptureRef: this.captureCaption,
          captionClassName: [
            this.getClassName(null, 'caption', Object.keys(flags)),
            isMinimized && this.getClassName(null, 'captionMinimized'),
          ]
            .filter(Boolean)
            .join(' '),
          captionStyleNames,
          captionPositionStyleNames,
          captionStyle: this.style(captionStyleNames, props.captionStyle),
          captionPositionStyle: this.style(captionPositionStyleNames, props.captionStyle),
          onCaptionLayout: this.onCaptionLayout,
          renderDefaultCaption: this.renderDefaultCaption,
        };
        return this.props.renderCaption
          ? this.props.renderCaption.call(this, renderProps)
          : this.renderDefaultCaption(renderProps);
      }

      /** Such a caption takes up room. A question that stands above the field isn't its own. */
      hasLongCaption(): boolean {
        // Measures the caption without the mark for optional fields. One of 35 letters still
        // floats, although the mark makes it 46 in English; 40 letters float too, and 41 stand
        // above.
        const own = this.getCaption({ asElement: false });
        return typeof own === 'string' && own.length > LINE_OF_CAPTION;
      }

      renderDefaultCaption(props: CaptionRenderProps): ReactNode {
        // Has neither the ref nor the layout handler, so the floating leaves it alone. The key
        // makes React build a new element when a caption changes between long and short, instead
        // of reusing one that has been moved.
        if (props.caption && this.hasLongCaption())
          return (
            <AdvancedText
              key="long"
              className={props.captionClassName}
              style={this.style(props.captionStyleNames, 'longCaption', this.props.captionStyle)}
              suppressHighlighting
              raw
            >
              {props.caption}
            </AdvancedText>
          );
        return (
          <AdvancedText
            ref={props.captionCaptureRef}
            className={props.captionClassName}
            style={props.captionPositionStyle}
            numberOfLines={1}
            ellipsizeMode="tail"
            suppressHighlighting
            onLayout={props.onCaptionLayout}
            raw
          >
            {props.caption}
          </AdvancedText>
        );
      }

      renderIcon(props: TextFieldRenderProps): ReactNode {
        const { canClear, icon, iconClearState, iconDisabled, multiline, autoExpand } = props;
        // A field that can be cleared keeps the box even while it is empty, so the text doesn't
        // lose width when the clear icon appears.
        if (!icon && !canClear) return null;
        // The clear icon isn't coloured as an error, though the field may have one.
        const showsError = props.flags.error && !iconClearState;
        // Without a label the icon gets no button role and no place in the tab order.
        const label = iconClearState ? this.langTerm('clear_text') : props.iconLabel;
        return (
          <TouchableOpacity
            {...KEEPS_FOCUS}
            style={this.style(
              'iconContainer',
              (multiline || autoExpand) && 'multilineIconContainer',
              props.iconContainerStyle,
              !props.onIconPress && !props.canClear && 'noPointer',
            )}
            activeOpacity={iconDisabled || showsError ? 1 : this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            onPress={iconClearState ? this.onClearIconPress : this.onIconPress}
            // Tab leads to the text. Where none can be typed, only the icon leads on.
            tabIndex={props.readOnly && label && !iconDisabled ? 0 : -1}
            role={label ? 'button' : undefined}
            aria-label={label}
            testID={props.iconTestID}
          >
            {typeof icon === 'string' ? (
              <Icon
                icon={icon}
                style={this.style(
                  'icon',
                  showsError && 'errorIcon',
                  props.iconStyle,
                  iconClearState && 'clearIcon',
                )}
              />
            ) : (
              icon
            )}
          </TouchableOpacity>
        );
      }

      _renderInput(props: TextFieldRenderProps): ReactNode {
        const { viewOnly, readOnly, disabled, labelPosition, caption, flags, keyboardType } = props;
        const isFixed = disabled || readOnly;
        // Text that can't be edited shows whole: an address ends with the apartment.
        const isMultiline = Boolean(props.multiline || props.autoExpand || viewOnly);
        // Decided before the text is replaced, because the style at the end needs to know that the
        // words aren't an answer.
        const hasNoAnswer = viewOnly && props.value === '';
        let text = hasNoAnswer ? `${this.langTerm('patient_no_response_given')}.` : props.value;
        // An empty text that can't be edited becomes a blank. A password is left out, since its
        // blank would show as a dot that looks like content.
        if (text === '' && isFixed && !props.lowerDisabledCaption && props.type !== 'password') text = ' ';
        // An input of one line would join the words beside a line break.
        if (!isMultiline) text = text.replace(/\s*\n\s*/g, ' ');
        const label = typeof caption === 'string' ? caption : undefined;
        // The hint does two things: it fills autoComplete where the owner gave none, and in an
        // input of one line it turns autocorrection off by default.
        const hint = toAutofillHint(this.getNameFromField(this.getFieldName()));
        // With value, React holds the input to the field's text at each drawing; defaultValue only
        // starts it off, and value() writes later changes. autoFocus waits for the scene, and
        // onStateUpdated_sceneMounted sees to the inputs that were mounted before it was ready.
        return (
          <TextInput
            ref={this.setFieldReference as (input: HTMLElement | null) => void}
            testID={props.testID ?? getComponentTestID('input', props)}
            aria-label={this.getLabel()}
            {...this.getErrorProps()}
            autoComplete={props.autoFill === false ? 'off' : (props.autoComplete ?? hint)}
            autoCapitalize={props.autoCapitalize}
            // A phone would turn names and addresses into words that it knows, and the apostrophe in O'Brien into another.
            autoCorrect={props.autoCorrect ?? (isMultiline || !hint)}
            autoFocus={Boolean((props.autoFocus || flags.focussed) && this.state.sceneMounted)}
            // Here "numeric" is a keyboard with a decimal point; to the browser it is one without.
            keyboardType={keyboardType === 'numeric' ? 'decimal-pad' : keyboardType}
            maxLength={props.maxLength}
            multiline={isMultiline}
            placeholder={labelPosition === 'placeholder' && !flags.focussed ? label : undefined}
            placeholderTextColor={this.styleProp<string>('PLACEHOLDER_TEXT_COLOR')}
            returnKeyType={props.returnKeyType ?? (typeof props.actionable === 'string' ? 'go' : 'next')}
            secureTextEntry={this.state.secureTextEntry}
            selection={props.selectionRange ?? undefined}
            editable={!isFixed}
            tabIndex={isFixed ? -1 : undefined}
            // The field itself decides where Enter leads.
            submitBehavior={isMultiline ? 'newline' : 'submit'}
            onSubmitEditing={this._onSubmit}
            onFocus={this.onFocus}
            onBlur={this.onBlur}
            onChange={this._onNativeChange}
            {...(this.realTimeUpdates() ? { value: text } : { defaultValue: text })}
            style={this.style(
              this.generateStyleNames(props.theme, 'fieldInput', flags),
              isMultiline && 'multilineInput',
              viewOnly && 'viewOnlyInput',
              labelPosition === 'placeholder' && 'placeholderInput',
              isFixed && 'fixedInput',
              Boolean(props.icon || props.canClear) && 'inputBesideIcon',
              props.inputStyle,
              hasNoAnswer && 'italicInputText',
            )}
          />
        );
      }

      _onNativeChange(event: { nativeEvent: { text: string } }) {
        this.onChangeText(event.nativeEvent.text, event);
        // React puts the input's attributes in order after the handler has returned, so the name
        // is set again in a microtask. The input may be gone by then, which _nameInput allows for.
        queueMicrotask(() => this._nameInput(this.getFieldReference()));
      }

      override render(children?: ReactNode): ReactNode {
        // Collected once for the whole drawing, so that caption, input and icon agree on the same
        // value and flags.
        const props = this.getTextFieldProps();
        const { desc, flags } = props;
        // React puts style elements with the same href into the page once, however many fields are
        // shown. The underline is left out in a mobile view, where the border of the wrapper takes
        // its place, and a view-only field has neither underline nor icon.
        return super.render(
          <>
            <style href="rareze-autofill" precedence="low">
              {AUTOFILL_CSS}
            </style>
            {this.renderCaption(props)}
            <ContainerView style={this.style('fieldInputContainer', props.textInputContainerStyle)}>
              {props.hasThumb && props.fieldThumb && (
                <ContainerView style={this.style('fieldThumbContainer')}>
                  <Image source={props.fieldThumb} style={this.style('fieldThumb')} />
                </ContainerView>
              )}
              {this._renderInput(props)}
              {!props.viewOnly && this.renderIcon(props)}
            </ContainerView>
            {!this.isMobileView && !props.viewOnly && !props.hideUnderLine && (
              <ContainerView style={this.style(this.generateStyleNames(null, 'underlineContainer', flags))}>
                <ContainerView style={this.style(this.generateStyleNames(null, 'underline', flags))} />
              </ContainerView>
            )}
            {children}
            {typeof desc === 'string' ? (
              <AdvancedText style={this.style('descriptionText')}>{desc}</AdvancedText>
            ) : (
              desc
            )}
          </>,
        );
      }
    },
  { parent: Field, mixins: [FloatingCaption] },
);
/**
 * The type shares its name with the constant, so TextField can also stand for an instance, as in a
 * ref or in the props' types.
 */
export type TextField = InstanceType<typeof TextField>;
