/*
 * Draws one pharmacy as a row: an icon, the texts that `describePharmacy` makes from the record,
 * and at the end either a mark that it is chosen or a button to choose it. The row holds no state;
 * the owner says through props what is active, selectable or recommended, and hears of a press
 * through `onSelect`. Children are drawn below the row, and they alone remain when there is no
 * pharmacy.
 */
import type { ReactNode } from 'react';
import { Button, GenericRow, Icon } from '@/app/kit';
import { componentFactory, type StyleValue, Text, View } from '@/framework';
import type { Pharmacy } from '@/store';
import { noe } from '@/utils';
import type { PharmacyPick } from '../pharmacy-actions';
import { describePharmacy } from '../pharmacy-record';
import { pharmacyRowStyles } from './pharmacy-row-styles';

interface PharmacyRowProps {
  /**
   * Null, undefined or an empty record leaves out the whole row, not just its texts.
   */
  pharmacy?: Pharmacy | null;
  /** Offers a button that chooses it. */
  selectable?: boolean;
  /** It is the chosen one. */
  active?: boolean;
  /**
   * Adds the label only; the place in the list is the owner's affair.
   */
  recommended?: boolean;
  /** Says so when it is a mail-order pharmacy. */
  showSpecialties?: boolean;
  /** With phone and fax. */
  providerView?: boolean;
  /**
   * Matters only outside the mobile view, which has no leading icon in any case.
   */
  hideIcon?: boolean;
  /**
   * The result isn't awaited or looked at, so the handler must deal with its own failures.
   */
  onSelect?(pick: PharmacyPick & { event: unknown }): unknown;
  pharmacyContainerStyle?: StyleValue;
  infoContainerStyle?: StyleValue;
  captionStyle?: StyleValue;
  /**
   * Applies to the street, town, phone, fax and mail-order lines alike.
   */
  addressStyle?: StyleValue;
  iconStyle?: StyleValue;
  iconContainerStyle?: StyleValue;
}

export const PharmacyRow = componentFactory(
  'PharmacyRow',
  ({ Parent }) =>
    class PharmacyRow extends Parent<PharmacyRowProps> {
      static override styleSheet = pharmacyRowStyles;
      // Only the button chooses: a finger that scrolls the list must not.
      static override defaultProps = { rowSelectable: false };

      renderInfo(pharmacy: Pharmacy): ReactNode {
        const { props } = this;
        // The texts can be empty. The name then gives way to a message and the town's line is left
        // out, while the street, phone and fax keep their lines.
        const { name, street, town, specialties, phone, fax } = describePharmacy(pharmacy);
        const line = this.style('address', props.addressStyle);
        // The label is nested in the line's own text, so that label and number flow together and
        // are cut as one line.
        const renderNumber = (label: string, number: string) => (
          <Text style={line} numberOfLines={1}>
            <Text style={this.style('label')}>{label}</Text> {number}
          </Text>
        );
        return (
          <View style={this.style('infoContainer', props.infoContainerStyle)}>
            {props.recommended && (
              <Text style={this.style('recommended')}>{this.langTerm('recommended')}</Text>
            )}
            <Text style={this.style('caption', props.captionStyle)} numberOfLines={1}>
              {name || this.langTerm('no_pharmacy_set')}
            </Text>
            <Text style={line} numberOfLines={1}>
              {street}
            </Text>
            {town !== '' && (
              <Text style={line} numberOfLines={1}>
                {town}
              </Text>
            )}
            {props.providerView && renderNumber(this.langTerm('phone'), phone)}
            {props.providerView && renderNumber(this.langTerm('fax'), fax)}
            {props.showSpecialties && specialties.includes('Mail Order') && (
              <Text style={this.style('specialties', props.addressStyle)}>{this.langTerm('mail_order')}</Text>
            )}
          </View>
        );
      }

      renderChoice(pharmacy: Pharmacy): ReactNode {
        // Tested before `selectable`: in a list where each row can be chosen, the active one shows
        // the mark and no button.
        if (this.props.active)
          return (
            <View style={this.style('choice')}>
              {this.isMobileView && <Icon icon="fas-fa-star" style={this.style('icon')} />}
              <Text style={this.style('choiceText')}>{this.langTerm('selected')}</Text>
            </View>
          );
        // A row that is neither active nor selectable, such as the one in the confirmation
        // question, ends after its texts.
        if (!this.props.selectable) return null;
        // The visible caption is the same on each button of a list, so the accessibility label
        // adds the pharmacy's name to tell them apart.
        const caption = this.langTerm('select');
        return (
          <Button
            theme="white"
            caption={caption}
            accessibilityLabel={`${caption} ${describePharmacy(pharmacy).name}`}
            eventID="selectPharmacy"
            style={this.style('choice')}
            internalContainerStyle={this.style('selectButton')}
            captionStyle={this.style('choiceText')}
            onPress={({ event }) => this.props.onSelect?.({ event, pharmacy })}
          />
        );
      }

      override render(children?: ReactNode) {
        const { props } = this;
        const { pharmacy, active } = props;
        // The parent still gets the children, so content that the owner put below the row isn't
        // lost with it.
        if (!pharmacy || noe(pharmacy)) return super.render(children);
        return super.render(
          <>
            <View
              testID={props.testID}
              style={this.style(
                'pharmacyContainer',
                props.selectable && 'selectable',
                active && 'active',
                props.pharmacyContainerStyle,
              )}
            >
              {!props.hideIcon && !this.isMobileView && (
                <Icon
                  icon={active ? 'fas-fa-star' : 'fas-fa-prescription-bubble'}
                  style={this.style('icon', props.iconStyle)}
                  containerStyle={this.style('iconContainer', props.iconContainerStyle)}
                />
              )}
              {this.renderInfo(pharmacy)}
              {this.renderChoice(pharmacy)}
            </View>
            {children}
          </>,
        );
      }
    },
  { parent: GenericRow },
);
