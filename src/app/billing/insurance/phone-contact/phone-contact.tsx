/*
 * Shows a contact's name with a phone number beneath it that can be pressed to call. The number is
 * formatted for display only; the call uses the value as it was given.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, Icon, Link } from '@/app/kit';
import { componentFactory } from '@/framework';
import { links } from '@/platform';
import { formatPhoneNumber } from '@/store';
import { phoneContactStyles } from './phone-contact-styles';

interface PhoneContactProps {
  name: string;
  /**
   * May be missing or null; the link is then disabled, and the placeholder, if there is one, is
   * its caption.
   */
  phone?: string | null;
  /** Stands in the place of a number that isn't known. */
  placeholder?: string;
}

/** Whom to call, and the number as a link that opens the device's dialler. */
export const PhoneContact = componentFactory(
  'PhoneContact',
  ({ Parent }) =>
    class PhoneContact extends Parent<PhoneContactProps> {
      static override styleSheet = phoneContactStyles;

      callUs(): unknown {
        // Guards the call itself as well: without a number nothing is dialled.
        return this.props.phone && links.callNumber(this.props.phone);
      }

      override render(): ReactNode {
        const { name, phone, placeholder } = this.props;
        // A known number comes first, then the placeholder. With neither, the caption is empty and
        // the whole row, icon included, is left out, so only the name remains.
        const caption = formatPhoneNumber(phone) || placeholder;
        return (
          <ContainerView style={this.style('container')}>
            <AdvancedText style={this.style('name')}>{this.langTerm('contact_name', { name })}</AdvancedText>
            {caption ? (
              <ContainerView style={this.style('phone')}>
                <Icon icon="fal-fa-phone" style={this.style('icon')} />
                <Link
                  caption={caption}
                  eventID="callUs"
                  testID="callUs"
                  disabled={!phone}
                  textStyle={this.style('number')}
                  onPress={this.callUs}
                />
              </ContainerView>
            ) : null}
          </ContainerView>
        );
      }
    },
);
