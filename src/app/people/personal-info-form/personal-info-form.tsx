/*
 * Shows one person's details as a form, taking the person from the props or else from the store.
 * State pairs that user with their stored address; an address that is missing at mounting is
 * fetched into the store, and comes back through `resolveState`. One layout, computed from the
 * props and the screen, decides which fields exist, when the memoized list is rebuilt and how wide
 * each field is. Definitions are listed first, then completed one by one with values, captions and
 * spans before rendering.
 */
import type { ReactNode } from 'react';
import {
  type AddressFieldProps,
  ContainerView,
  type FieldDefinition,
  FieldsHelper,
  Formable,
} from '@/app/kit';
import {
  componentFactory,
  type ResolveContext,
  rarezeStyleFactory,
  type StyleInput,
  type Values,
} from '@/framework';
import type { Address, ID, User } from '@/store';
import { get, isPlainObject } from '@/utils';
import {
  getAddressSpans,
  getDefaultSpan,
  getPersonalInfoFields,
  type PersonalInfoLayout,
} from './personal-info-fields';

export interface PersonalInfoFormProps {
  /** The current user when absent. */
  user?: User | null;
  /** Compact and read-only, with fewer fields. */
  reviewState?: boolean;
  /**
   * On its own this gives a single column and, unlike review, keeps the gender and time zone
   * fields.
   */
  viewOnly?: boolean;
  disabled?: boolean;
  /**
   * Handed to the address field alone.
   */
  requestLocation?: AddressFieldProps['requestLocation'];
  style?: StyleInput;
}

interface PersonalInfoFormState {
  user: User | undefined;
  address: Address | undefined;
  currentUserIsProvider: boolean;
}

const personalInfoFormStyles = rarezeStyleFactory((theme) => ({
  container: { flexGrow: 0, flexShrink: 0, alignSelf: 'stretch' },
  formableWaitingSpinnerContainer: { padding: theme.DEFAULT_PADDING * 2 },
}));

/**
 * Turns `phone_cell` into `phoneCell`: each run of other characters goes, and the character after
 * it becomes upper case. A name without separators, such as `dateCreated`, stays as it is.
 */
const toCamelCase = (name: string) =>
  name.replace(/[^a-z\d]+(.)/gi, (_, letter: string) => letter.toUpperCase());

/** One person's names, address, phone, birthday and preferences. Its host reads them with `getFormData`. */
export const PersonalInfoForm = componentFactory(
  'PersonalInfoForm',
  ({ Parent }) =>
    class PersonalInfoForm extends Parent<PersonalInfoFormProps, PersonalInfoFormState> {
      static override styleSheet = personalInfoFormStyles;

      /**
       * The address is looked up for the very user chosen here, so the two in state belong
       * together. A null `user` also falls back to the current one.
       */
      override resolveState(context: ResolveContext<PersonalInfoFormProps>): Values {
        const { state, selectors, props } = context;
        const user = props.user ?? selectors.getCurrentUser(state);
        return this.own(super.resolveState(context), {
          user,
          address: selectors.getUserAddress(state, user),
          currentUserIsProvider: selectors.isCurrentUserAPhysician(state),
        });
      }

      override componentMounting() {
        super.componentMounting();
        const { address, user } = this.state;
        // A failure is shown, and the address starts empty.
        if (!address && user?.address_id) void this.runDataAction('getAddress', user.address_id);
      }

      /**
       * The answer goes into the store, not into this form's state. An answer without an address
       * changes nothing.
       */
      async getAddressAction(addressID: ID): Promise<void> {
        const address = (await this.rarezeAPI('getAddress', { addressID }))?.address;
        if (address) await this.getStore()?.multiDispatchUpdate({ data: { addresses: [address] } });
      }

      isViewOnly(): boolean {
        return Boolean(this.props.reviewState || this.props.viewOnly);
      }

      /**
       * `viewOnly` wins when both flags are set. A `columns` of 0 counts as not given, which
       * leaves 2 on mobile and 12 elsewhere.
       */
      override formableGetColumnCount(): number {
        const { viewOnly, reviewState, columns } = this.props;
        if (viewOnly) return 1;
        return reviewState ? 2 : columns || (this.isMobileView ? 2 : 12);
      }

      _getLayout(): PersonalInfoLayout {
        return {
          columns: this.formableGetColumnCount(),
          isPhone: this.isMobileView,
          reviewState: Boolean(this.props.reviewState),
          viewOnly: this.isViewOnly(),
        };
      }

      // ---------------------------------------------------------------- fields

      override getFields() {
        const { user, currentUserIsProvider } = this.state;
        return getPersonalInfoFields({ ...this._getLayout(), user, currentUserIsProvider });
      }

      override _fieldsHelperMemoizeFields(
        build: (layout: PersonalInfoLayout) => FieldDefinition[],
      ): FieldDefinition[] {
        const { user, address, currentUserIsProvider } = this.state;
        // The layout is a new object at each call, so its single values serve as keys; the object
        // itself would never equal the last one.
        const looks = [...Object.values(this._getLayout()), this.props.disabled];
        return super._fieldsHelperMemoizeFields(
          () => build(this._getLayout()),
          user,
          address,
          currentUserIsProvider,
          ...looks,
        );
      }

      /** Completes a definition, before the host's own changes. */
      override _fieldsHelperFieldPropsMutator(field: FieldDefinition): void {
        const { name = '' } = field;
        const { user, address } = this.state;
        const { disabled, requestLocation, colSpans } = this.props;
        const layout = this._getLayout();
        // Makes a new object, because the three name fields share one `props` object. The form's
        // own flags replace any in the definition.
        field.props = { ...field.props, disabled, viewOnly: layout.viewOnly };
        // A value that the definition brings stays, as with `language`. The address isn't read
        // from the user's record but from state.
        field.value ??= name === 'address' ? address : get(user, name);
        // Only a missing number is filled in: the 0 of `email` stays 0, while `specialty` gets 4
        // of 12 columns.
        field.columns ??= getDefaultSpan(layout);
        field.label ??= this.computedTerm(name);
        field.testID ??= toCamelCase(name);
        field.required = field.required === true;
        if (name === 'address') {
          // The host's spans come last and replace single parts. With 12 columns the defaults are
          // 8 and 4 for the two lines, then 4 each for city, state and zip.
          const childColSpans = {
            ...getAddressSpans(layout, address),
            ...(isPlainObject(colSpans?.address) && colSpans.address),
          };
          Object.assign(field.props, { childColSpans, requestLocation });
        }
        super._fieldsHelperFieldPropsMutator(field, layout);
      }

      override formableGetFormFields(): readonly FieldDefinition[] {
        return this._getFields();
      }

      override render(): ReactNode {
        const { reviewState, viewOnly, style } = this.props;
        const formProps = {
          forceMobileColumns: true,
          horizontalFieldSpacing: reviewState ? 0 : undefined,
          verticalFieldSpacing: viewOnly ? this.styleProp<number>('DEFAULT_FIELD_SPACING') : undefined,
          noOptional: this.isViewOnly(),
        };
        return (
          // The key gives another person new fields, without what was typed for the one before.
          <ContainerView key={this.state.user?.id} style={this.style('container', style)}>
            {this._formableRender({ waiting: this.isWaiting('data'), formProps })}
          </ContainerView>
        );
      }
    },
  { mixins: [FieldsHelper, Formable] },
);
/**
 * The constant is a class made at run time; this type of the same name lets a ref be typed as
 * `createRef<PersonalInfoForm>()`.
 */
export type PersonalInfoForm = InstanceType<typeof PersonalInfoForm>;
