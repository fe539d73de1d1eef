/*
 * Shows a user's personal and contact details as two headed lists of fields. The address is looked
 * up in the store while state is resolved, and rendering feeds the user and that address to the
 * two detail getters. Each getter's tuples of name, test ID and value then pass through one shared
 * helper, which draws a heading and a list.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, DynamicFieldList } from '@/app/kit';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import type { TermKey } from '@/language';
import type { Address, User } from '@/store';
import { capitalize } from '@/utils';
import { formPanelStyles } from '../panel-styles';
import { type Detail, getContactDetails, getPersonalDetails } from './personal-details';

interface PersonalInfoFragmentProps {
  user: User;
  viewOnly?: boolean;
  columns?: number;
}

/** Who a person is and how to reach them, as two lists. */
export const PersonalInfoFragment = componentFactory(
  'PersonalInfoFragment',
  ({ Parent }) =>
    class PersonalInfoFragment extends Parent<PersonalInfoFragmentProps, { address: Address | undefined }> {
      static override styleSheet = formPanelStyles;

      override resolveState(context: ResolveContext<PersonalInfoFragmentProps>): Values {
        const { state, selectors, props } = context;
        return this.own(super.resolveState(context), {
          address: selectors.getUserAddress(state, props.user),
        });
      }

      _renderList(header: TermKey, headerTestID: string, details: readonly Detail[]): ReactNode {
        const { viewOnly, columns } = this.props;
        // A detail with an empty value gets no field at all, rather than a blank one. The detail's
        // name doubles as its label term; `zip_code` alone also passes a template to `langTerm`.
        const fields = details
          .filter(([, , value]) => value)
          .map(([name, testID, value]) => ({
            name,
            testID,
            label: this.langTerm(name, name === 'zip_code' ? '{^^term}' : undefined),
            value: capitalize(value, true),
            required: false,
            props: { autoTooltip: true },
          }));
        return (
          <ContainerView style={this.style('block')}>
            <AdvancedText role="heading" testID={headerTestID} style={this.style('strongText', 'inset')}>
              {this.langTerm(header)}
            </AdvancedText>
            <DynamicFieldList fields={fields} viewOnly={viewOnly} columns={columns} noOptional />
          </ContainerView>
        );
      }

      /**
       * The key is the user's ID, so showing another user mounts both lists afresh instead of
       * reusing the former user's fields.
       */
      override render(): ReactNode {
        const { user } = this.props;
        const contact = getContactDetails(user, this.state.address);
        return (
          <ContainerView key={user.id}>
            {this._renderList('personal_information', 'pifPersonalInfoHeader', getPersonalDetails(user))}
            {this._renderList('contact_information', 'pifContactInfoHeader', contact)}
          </ContainerView>
        );
      }
    },
);
