// Controls, fields, forms, calendars and modal bases that know no feature.

export { AdvancedText, type AdvancedTextProps } from './advanced-text/advanced-text';
export { AlertRow, type AlertRowProps } from './alert-row/alert-row';
export { AuthPageHeader, type AuthPageHeaderProps } from './auth-page-header/auth-page-header';
export { NotificationExclamationBubble } from './badges/notification-exclamation-bubble';
export {
  NotificationNumberBubble,
  type NotificationNumberBubbleProps,
} from './badges/notification-number-bubble';
export { Button, type ButtonProps } from './button/button';
export { ButtonBar, type ButtonBarProps } from './button-bar/button-bar';
export {
  BaseCalendar,
  type BaseCalendarProps,
  type CalendarMode,
} from './calendars/base-calendar/base-calendar';
export { CalendarRow } from './calendars/calendar-row/calendar-row';
export type { DateRange } from './calendars/monthly-calendar/day-facts';
export { MonthlyCalendar, type MonthlyCalendarProps } from './calendars/monthly-calendar/monthly-calendar';
export { ScrollableDateSelector } from './calendars/scrollable-date-selector/scrollable-date-selector';
export type { Caption } from './caption/caption';
export { ClipboardButton, type ClipboardButtonProps } from './clipboard-button/clipboard-button';
export { copyToClipboard } from './clipboard-button/copy-to-clipboard';
export { CollapsableView, type CollapsableViewProps } from './collapsable-view/collapsable-view';
export { ContainerView, type ContainerViewProps } from './container-view/container-view';
export {
  DetailsInfoSection,
  type DetailsInfoSectionProps,
} from './details-info-section/details-info-section';
export { AlertModal, type AlertModalProps } from './dialogs/alert-modal/alert-modal';
export { alertModalStyles } from './dialogs/alert-modal/alert-modal-styles';
export { BottomModal } from './dialogs/bottom-modal/bottom-modal';
export { ConfirmModal, type ConfirmModalProps } from './dialogs/confirm-modal/confirm-modal';
export { confirmModalStyles } from './dialogs/confirm-modal/confirm-modal-styles';
export {
  type ContentArguments,
  GenericModal,
  type GenericModalProps,
  type ModalButton,
  type ModalButtonEntry,
} from './dialogs/generic-modal/generic-modal';
export { genericModalStyles } from './dialogs/generic-modal/generic-modal-styles';
export {
  MAX_IMAGE_SIZE,
  MediaLibraryModal,
  type MediaLibraryModalProps,
  type PickedMedia,
} from './dialogs/media-library-modal/media-library-modal';
export { MessageModal, type MessageModalProps } from './dialogs/message-modal/message-modal';
export { CLOSE_RESULT, type CloseEvent, Modal, type ModalProps } from './dialogs/modal/modal';
export { OptionsModal, type OptionsModalProps } from './dialogs/options-modal/options-modal';
export { Drawer, type DrawerProps } from './drawer/drawer';
export { DropZone, type DropZoneProps } from './drop-zone/drop-zone';
export {
  type DynamicFieldDefinition,
  DynamicFieldList,
  type DynamicFieldListProps,
  type DynamicFieldProps,
  type FieldPropsBuilder,
} from './dynamic-field-list/dynamic-field-list';
export { ExpandableRow, type ExpandableRowProps } from './expandable-row/expandable-row';
export { expandableRowStyles } from './expandable-row/expandable-row-styles';
export {
  AddressField,
  type AddressFieldProps,
  type AddressValue,
} from './fields/address-field/address-field';
export { ADDRESS_PARTS } from './fields/address-field/address-parts';
export {
  AutoCompleteField,
  type AutoCompleteFieldProps,
} from './fields/auto-complete-field/auto-complete-field';
export { autoCompleteFieldStyles } from './fields/auto-complete-field/auto-complete-field-styles';
export { CalendarField, type CalendarFieldProps } from './fields/calendar-field/calendar-field';
export {
  type AnswerTemplate,
  ChartField,
  type ChartFieldEvent,
  type ChartFieldProps,
} from './fields/chart-field/chart-field';
export { CheckBoxField, type CheckBoxFieldProps } from './fields/check-box-field/check-box-field';
export { DateField, type DateFieldProps } from './fields/date-field/date-field';
export { DateRangeAccordionField } from './fields/date-range-accordion-field/date-range-accordion-field';
export { DateRangeField, type DateRangeFieldProps } from './fields/date-range-field/date-range-field';
export { EmailField } from './fields/email-field/email-field';
export { Field } from './fields/field/field';
export { FieldOptions, type FieldOptionsProps } from './fields/field/field-options';
export type { FieldProps, FormatOptions } from './fields/field/field-props';
export { FieldValidation, type FieldValidationProps } from './fields/field/field-validation';
export { GenderField } from './fields/gender-field/gender-field';
export { GroupRadioButtonField } from './fields/group-radio-button-field/group-radio-button-field';
export { MoneyField, type MoneyFieldProps } from './fields/money-field/money-field';
export { NumberField, type NumberFieldProps } from './fields/number-field/number-field';
export {
  PasswordField,
  type PasswordFieldProps,
  type PasswordFieldState,
} from './fields/password-field/password-field';
export { PasswordValidationReport } from './fields/password-field/password-validation-report';
export { PhoneField } from './fields/phone-field/phone-field';
export { PopupField } from './fields/popup-field/popup-field';
export { popupFieldStyles } from './fields/popup-field/popup-field-styles';
export { RadioButtonField } from './fields/radio-button-field/radio-button-field';
export { RatingField } from './fields/rating-field/rating-field';
export { SchedulingTimeField } from './fields/scheduling-time-field/scheduling-time-field';
export { SelectBoxField, type SelectBoxFieldProps } from './fields/select-box-field/select-box-field';
export { SelectCheckBoxField } from './fields/select-check-box-field/select-check-box-field';
export { SelectLanguageField } from './fields/select-language-field/select-language-field';
export { SelectLocationField } from './fields/select-location-field/select-location-field';
export { SliderField } from './fields/slider-field/slider-field';
export type { SwitchRenderOptions } from './fields/switch-field/switch-field';
export { SwitchField, type SwitchFieldProps } from './fields/switch-field/switch-field';
export { FloatingCaption } from './fields/text-field/floating-caption';
export type { Matrix } from './fields/text-field/matrix';
export { KEEPS_FOCUS, TextField } from './fields/text-field/text-field';
export type { TextFieldProps } from './fields/text-field/text-field-props';
export { textFieldStyles } from './fields/text-field/text-field-styles';
export { YesNoField, type YesNoFieldProps } from './fields/yes-no-field/yes-no-field';
export { FilterBar, type FilterBarProps, type FilterReport, type Filters } from './filter-bar/filter-bar';
export { filterBarStyles } from './filter-bar/filter-bar-styles';
export { Form, type FormProps } from './form/form';
export { tabletInset } from './form/tablet-inset';
export { ApplicationBase, type NavigationArguments } from './frame/application-base';
export { findMainAction } from './frame/focus-order';
export { getRegisteredModals, registerModals } from './frame/modal-registry';
export { ModalStackHandler } from './frame/modal-stack-handler';
export { TooltipStackHandler } from './frame/tooltip-stack-handler';
export { FunFacts, type FunFactsProps } from './fun-facts/fun-facts';
export type { RowPress } from './generic-row/generic-row';
export { GenericRow, type GenericRowProps } from './generic-row/generic-row';
export { genericRowStyles } from './generic-row/generic-row-styles';
export { GenericSection, type GenericSectionProps } from './generic-section/generic-section';
export { HeartLoading } from './heart-loading/heart-loading';
export { HTMLEditor, type HTMLEditorProps } from './html-editor/html-editor';
export { Icon, type IconProps } from './icon/icon';
export { IconButton, type IconButtonProps } from './icon-button/icon-button';
export { LayoutContainer, type LayoutContainerProps } from './layout-container/layout-container';
export { Link, type LinkProps } from './link/link';
export type { ListSection } from './list/list';
export { List, type ListProps } from './list/list';
export { ListWindow, type ListWindowProps } from './list/list-window';
export { RefreshPull, type RefreshPullProps } from './list/refresh-pull';
export { LoadingSpinner, type LoadingSpinnerProps } from './loading-spinner/loading-spinner';
export { Logo, type LogoProps } from './logo/logo';
export { MessageRow, type MessageRowProps } from './message-row/message-row';
export { type ButtonDefinition, ButtonsHelper, type ButtonsHelperProps } from './mixins/buttons-helper';
export { DataSource } from './mixins/data-source';
export type {
  EmptyListArguments,
  ListArguments,
  LoadAnswer,
  LoadOptions,
  LoadRequest,
  RowRenderArguments,
  SectionHeaderArguments,
} from './mixins/data-source-types';
export type { FieldDefinition } from './mixins/fields-helper';
export { FieldsHelper, type FieldsHelperProps } from './mixins/fields-helper';
export { Formable, type FormableProps } from './mixins/formable';
export { InputValidations } from './mixins/input-validations';
export { StaysOn } from './mixins/stays-on';
export { VisibilityChange } from './mixins/visibility-change';
export {
  MultiPageContainer,
  type MultiPageContainerProps,
} from './multi-page-container/multi-page-container';
export { NavigationButtons, type NavigationButtonsProps } from './navigation-buttons/navigation-buttons';
export { PageHeader, type PageHeaderProps } from './page-header/page-header';
export { type PageArguments, Pager, type PagerBarArguments, type PagerProps } from './pager/pager';
export { PagerBar, type PagerBarProps, type Tab, type TabPress } from './pager-bar/pager-bar';
export { pagerBarStyles } from './pager-bar/pager-bar-styles';
export { PanelBase, type PanelBaseProps } from './panel-base/panel-base';
export { panelBaseStyles } from './panel-base/panel-base-styles';
export { Popup, type PopupProps } from './popup/popup';
export type { MenuItem } from './popup-menu/menu-items';
export { PopupMenu, type PopupMenuProps } from './popup-menu/popup-menu';
export { PopupMenuItem, type PopupMenuItemProps } from './popup-menu/popup-menu-item';
export { ProgressBar, type ProgressBarProps } from './progress-bar/progress-bar';
export { Slate, type SlateProps } from './slate/slate';
export { slateStyles } from './slate/slate-styles';
export { TableView, type TableViewProps } from './table-view/table-view';
export { buildPlainTOSAgreements, buildTOSAgreementsComponents } from './terms-of-service/terms-of-service';
export { type TimeSlot, TimeSlots } from './time-slots/time-slots';
export { Tooltip, type TooltipProps } from './tooltip/tooltip';
export { cleanMarkup } from './verbiage-view/clean-markup';
export type { PageRules } from './verbiage-view/page-rules';
export type { PracticePage } from './verbiage-view/practice-page';
export { VerbiageView, type VerbiageViewProps } from './verbiage-view/verbiage-view';
export { ZoomableImage, type ZoomableImageProps } from './zoomable-image/zoomable-image';
export { ZoomableImageModal } from './zoomable-image/zoomable-image-modal';
