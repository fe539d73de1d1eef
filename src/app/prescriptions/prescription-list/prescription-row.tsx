/*
 * Draws one prescription as a row: an icon, the drug with its amounts and pharmacy, one control at
 * the right and, on request, the reason why its sending failed. The props decide what the row
 * offers: the handlers that are passed choose the control and make the row selectable.
 * `resolveState` looks up the pharmacy by the id that the prescription carries, and `render`
 * builds the content from props and state and wraps it through the render of `GenericRow`.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import { Button, GenericRow, Icon, IconButton } from '@/app/kit';
import { componentFactory, type Handler, type ResolveContext, Text, type Values, View } from '@/framework';
import type { Pharmacy, Prescription } from '@/store';
import { addZeroWidthSpaces } from '@/utils';
import { describePharmacy } from '../pharmacy/pharmacy-record';
import { prescriptionRowStyles } from './prescription-row-styles';

/**
 * Each handler gets the prescription itself, so that a list can pass the same function to all its
 * rows.
 */
export type PrescriptionHandler = Handler<{ prescription: Prescription }>;

interface PrescriptionRowProps {
  prescription: Prescription;
  /** The row was pressed. */
  onSelect?: PrescriptionHandler;
  /**
   * Puts a pencil at the right, unless `onDelete` is passed too, which takes precedence.
   */
  onEdit?: PrescriptionHandler;
  /**
   * Puts the delete button at the right, in place of the pencil or the chevron.
   */
  onDelete?: PrescriptionHandler;
  hidePharmacyInfo?: boolean;
  showLeftIcon?: boolean;
  /** Offers the reason why its sending failed. */
  showErrors?: boolean;
}

interface PrescriptionRowState {
  /**
   * While this is undefined, the row leaves the pharmacy's lines out.
   */
  pharmacy: Pharmacy | undefined;
  showMessage: boolean;
}

export const PrescriptionRow = componentFactory(
  'PrescriptionRow',
  ({ Parent }) =>
    class PrescriptionRow extends Parent<PrescriptionRowProps, PrescriptionRowState> {
      static override styleSheet = prescriptionRowStyles;
      /**
       * Leaving the prop out shows the icon, so a caller has to pass false to be rid of it.
       */
      static override defaultProps = { showLeftIcon: true };

      override resolveProps(...args: Parameters<GenericRow['resolveProps']>): this['props'] {
        const props = super.resolveProps(...args);
        // An `onSelect` that is passed as undefined counts as none: the row is selectable just
        // when there is a handler to call.
        return { ...props, rowSelectable: 'onSelect' in props && Boolean(props.onSelect) };
      }

      override resolveState(context: ResolveContext<PrescriptionRowProps>): Values {
        const { state, selectors, props } = context;
        // The lookup runs on the id, and a prescription without a pharmacy passes undefined to the
        // selector.
        return this.own(super.resolveState(context), {
          pharmacy: selectors.getPharmacy(state, props.prescription.pharmacy?.id),
        });
      }

      override onPress(): unknown {
        return this.callProvidedCallback('onSelect', { prescription: this.props.prescription });
      }

      renderPharmacy(pharmacy: Pharmacy): ReactNode {
        // Empty parts are dropped before the join, so a pharmacy with no street shows
        // "Springfield" and not ", Springfield".
        const { name, street, town } = describePharmacy(pharmacy);
        return (
          <Text style={this.style('detail')}>{`${name}\n${[street, town].filter(Boolean).join(', ')}`}</Text>
        );
      }

      renderRightButton(name: string): ReactNode {
        const { prescription, onDelete, onEdit } = this.props;
        // The order of the checks is the precedence: delete, then edit, then the chevron. There is
        // room for one control of 44 by 44.
        if (onDelete)
          return (
            <IconButton
              icon="fal-fa-minus-circle"
              tooltip={`${this.langTerm('delete')} ${name}`}
              size={this.styleProp('ICON_SIZE_XSMALL')}
              inactiveColor={this.styleProp('ERROR_COLOR')}
              containerStyle={this.style('rightButton')}
              onPress={() => onDelete({ prescription })}
            />
          );
        // With neither handler, the chevron is a plain icon that has no press handler of its own.
        if (!onEdit)
          return (
            <Icon
              icon="fal-fa-chevron-right"
              style={this.style('chevron')}
              containerStyle={this.style('rightButton')}
            />
          );
        return (
          <IconButton
            icon="fal-fa-pen"
            testID="prescriptionEditBtn"
            tooltip={`${this.langTerm('edit')} ${name}`}
            size={this.styleProp('ICON_SIZE_SMALL')}
            containerStyle={this.style('rightButton')}
            onPress={() => onEdit({ prescription })}
          />
        );
      }

      /**
       * The toggle is always drawn, and its box with date and message just while `showMessage` is
       * set. The date is left out when the record has none, because moment would take undefined
       * for the present time.
       */
      renderError({ error_date, error_message }: Prescription): ReactNode {
        const { showMessage } = this.state;
        return (
          <>
            <Button
              type="link"
              theme="error"
              testID="prescriptionToggleErrorMessage"
              caption={this.langTerm('show_error_details')}
              rightIcon={showMessage ? 'fal-fa-chevron-up' : 'fal-fa-chevron-down'}
              style={this.style('errorToggle')}
              captionStyle={this.style('errorText')}
              onPress={() => this.setState({ showMessage: !showMessage })}
            />
            {showMessage && (
              <View style={this.style('errorBox')}>
                {error_date && (
                  <Text style={this.style('errorText')}>{moment(error_date).format('LL - LT')}</Text>
                )}
                <Text style={this.style('errorText')}>{error_message}</Text>
              </View>
            )}
          </>
        );
      }

      override render(): ReactNode {
        // `disabled` takes away the control at the right, but the error toggle stays, as the
        // reason of a failure is still worth reading.
        const { prescription, showLeftIcon, hidePharmacyInfo, showErrors, disabled } = this.props;
        // A missing quantity is shown as an empty text and missing refills as "0". Since `??` is
        // used, a quantity of 0 is still shown as "0".
        const { is_dme, quantity, refills, error_message } = prescription;
        const { pharmacy } = this.state;
        // The name also goes into the tooltips, so a missing one becomes an empty text instead of
        // the word "undefined".
        const name = prescription.drug_name ?? '';
        return super.render(
          <>
            <View style={this.style('content')} testID="prescriptionRow">
              {showLeftIcon && (
                <Icon icon={is_dme ? 'fal-fa-wheelchair' : 'fal-fa-pills'} style={this.style('leftIcon')} />
              )}
              <View style={this.style('info')}>
                <Text style={this.style('name')}>{addZeroWidthSpaces(name)}</Text>
                <Text style={this.style('detail')}>
                  {this.langTerm('prescription_amounts', {
                    quantity: String(quantity ?? ''),
                    refills: String(refills ?? 0),
                  })}
                </Text>
                {!hidePharmacyInfo && pharmacy && this.renderPharmacy(pharmacy)}
              </View>
              {!disabled && this.renderRightButton(name)}
            </View>
            {showErrors && error_message ? this.renderError(prescription) : null}
          </>,
        );
      }
    },
  { parent: GenericRow },
);
