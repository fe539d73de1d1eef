/*
 * Lets the viewer narrow the list of providers by availability and by the patient's state. The
 * panel keeps its own copy of the filters and the override flag, and each control changes that
 * copy first. On desktop every change is handed to the owner at once through `onApply`; on a phone
 * the copy is a draft until Apply is pressed, and Cancel only notifies the owner. The state can be
 * chosen from a list only while the override is on; otherwise the visit's own location is shown,
 * read-only.
 */
import type { ReactNode } from 'react';
import {
  AdvancedText,
  Button,
  CheckBoxField,
  ContainerView,
  Icon,
  IconButton,
  SelectBoxField,
  TextField,
} from '@/app/kit';
import { componentFactory, type Handler, type ResolveContext, type Values } from '@/framework';
import { langTerm } from '@/language';
import { areObjectsEqualShallow, getVisitPatientLocation, stateList, type Visit } from '@/store';
import { VisitPatientCard } from '../../details/visit-patient-card';
import { providerFilterPanelStyles } from './provider-filter-panel-styles';

/**
 * `state` is the code of a state, as in the options of `listStateOptions`. Without it the filters
 * name no state.
 */
export type ProviderFilters = { availability: 'all' | 'now'; state?: string };

interface ProviderFilterPanelProps {
  visit: Visit;
  filters: ProviderFilters;
  /** The patient's state is set by hand. */
  override: boolean;
  onFiltersUpdate?: Handler<[filters: ProviderFilters]>;
  onSetOverrideInProgress?: Handler<{ value: boolean }>;
  onCancel?: Handler;
}

interface ProviderFilterPanelState {
  allowLocationOverride: boolean;
  /** On a phone the filters and the override are handed on by Apply. */
  filters: ProviderFilters;
  override: boolean;
}

/**
 * A function, not a constant, so that the captions are translated when the list is first needed
 * rather than when the module loads.
 */
const listStateOptions = () =>
  stateList.map(({ name, state }) => ({ value: state, caption: `${name} (${langTerm('override')})` }));

/** Narrows the providers to whom a visit can go, and lets the patient's state be set by hand. */
export const ProviderFilterPanel = componentFactory(
  'ProviderFilterPanel',
  ({ Parent }) =>
    class ProviderFilterPanel extends Parent<ProviderFilterPanelProps, ProviderFilterPanelState> {
      static override styleSheet = providerFilterPanelStyles;

      override resolveState(context: ResolveContext<ProviderFilterPanelProps>): Values {
        const { state, selectors } = context;
        const { filters, override, visit } = context.props;
        // The preference is asked for this visit's preferred physician and type, and counts as off
        // if it isn't set.
        return this.own(super.resolveState(context), {
          ...this.getState({ filters, override }),
          allowLocationOverride: selectors.getVisitTypePreference(
            state,
            'allow_visit_patient_location_override',
            false,
            visit.preferred_physician_id,
            visit.visit_type_id,
          ),
        });
      }

      /**
       * Merges the changes into the current filters: `{ availability: 'now' }` on top of `{
       * availability: 'all', state: 'CA' }` keeps `CA`.
       */
      updateFilters(changes: Partial<ProviderFilters>) {
        this.setState({ filters: { ...this.state.filters, ...changes } });
        // `onApply` reads `this.state`, so the merge above has to come first. On a phone nothing
        // leaves the panel here.
        if (!this.isMobileView) this.onApply();
      }

      /**
       * Hands over the override first, then the filters, on every call, even if only one of them
       * has changed. An owner has to cope with receiving a value it already has.
       */
      onApply() {
        this.callProvidedCallback('onSetOverrideInProgress', { value: this.state.override });
        this.callProvidedCallback('onFiltersUpdate', [this.state.filters]);
      }

      onChangeAvailableProviders(isChecked: unknown) {
        // The filter is a word rather than a flag; anything falsy from the checkbox means all
        // providers.
        this.updateFilters({ availability: isChecked ? 'now' : 'all' });
      }

      onChangeState(state: unknown) {
        // Anything but a string is ignored, so an emptied selection leaves the previous state in
        // force.
        if (typeof state === 'string') this.updateFilters({ state });
      }

      /** The state becomes the patient's again, or none: one that was chosen before must not be sent unseen. */
      onChangeOverride(isChecked: unknown) {
        // Taken from the visit, not from the filters. If the visit says `CA` and `NY` was chosen
        // by hand, unticking brings back `CA`.
        const { state } = getVisitPatientLocation(this.props.visit);
        // Must precede `updateFilters`, which on desktop reports the override together with the
        // filters.
        this.setState({ override: Boolean(isChecked) });
        // `state` is passed even when it is undefined: the key then overwrites the earlier choice
        // in the merge, where leaving it out would keep that choice.
        this.updateFilters({ state });
      }

      _renderLocation(): ReactNode {
        const { override } = this.state;
        const { locationOrigin, caption } = getVisitPatientLocation(this.props.visit);
        // The location already stems from a provider's override. The checkbox is then disabled,
        // and an icon with a tooltip appears next to it.
        const isFixed = locationOrigin === 'provider_override';
        // The checkbox depends on the preference but the field below depends on `override` alone,
        // so an override passed in by the owner shows the list even where the checkbox is hidden.
        return (
          <>
            {this.state.allowLocationOverride && (
              <ContainerView style={this.style('overrideRow')}>
                <CheckBoxField
                  field="override"
                  captionInteractable
                  caption={this.langTerm('override')}
                  testID="overrideLocation"
                  value={override}
                  disabled={isFixed}
                  onChange={this.onChangeOverride}
                />
                {isFixed && (
                  <IconButton
                    icon="fal-fa-question-circle"
                    size={16}
                    tooltip={this.langTerm('unsetting_location_warning')}
                    tooltipSide="top"
                  />
                )}
              </ContainerView>
            )}
            {override ? (
              <SelectBoxField
                field="state"
                caption={this.langTerm('state')}
                testID="stateOverride"
                options={this.memoize(listStateOptions)}
                value={this.state.filters.state}
                onChange={this.onChangeState}
              />
            ) : (
              <TextField caption={this.langTerm('state')} testID="stateNoOverride" value={caption} disabled />
            )}
          </>
        );
      }

      override render(): ReactNode {
        const { filters, override } = this.state;
        // Compares the draft with what the owner last passed in. The filters are compared by their
        // fields, because each update makes a new object: ticking availability and unticking it
        // again counts as unchanged and disables Apply.
        const isUnchanged =
          override === this.props.override && areObjectsEqualShallow(filters, this.props.filters);
        // Cancel and Apply exist on mobile only, as desktop changes have been handed on already.
        // Cancel doesn't reset the draft itself; it leaves the rest to the owner's `onCancel`.
        return (
          <ContainerView style={this.style('container')}>
            <ContainerView style={this.style('titleRow')}>
              <Icon icon="fas-fa-sliders-h" style={this.style('icon')} />
              <AdvancedText style={this.style('title')} role="heading">
                {this.langTerm('filters')}
              </AdvancedText>
            </ContainerView>
            <AdvancedText style={this.style('section')}>{this.langTerm('provider', '{^term}')}</AdvancedText>
            <CheckBoxField
              field="availability"
              captionInteractable
              caption={this.langTerm('show_available_providers')}
              testID="showAvailableProviders"
              value={filters.availability === 'now'}
              onChange={this.onChangeAvailableProviders}
            />
            <ContainerView style={this.style('separator')} />
            <AdvancedText style={this.style('section')}>{this.langTerm('patient', '{^term}')}</AdvancedText>
            <VisitPatientCard visit={this.props.visit} style={this.style('patient')} />
            <AdvancedText style={this.style('label')}>
              {this.langTerm('patient_location', '{^^term}')}
            </AdvancedText>
            {this._renderLocation()}
            {this.isMobileView && (
              <ContainerView style={this.style('buttons')}>
                <Button
                  theme="white"
                  caption={this.langTerm('cancel')}
                  testID="providerFilterCancel"
                  onPress={() => this.callProvidedCallback('onCancel')}
                />
                <Button
                  caption={this.langTerm('apply')}
                  testID="providerFilterApply"
                  actionable
                  disabled={isUnchanged}
                  onPress={this.onApply}
                />
              </ContainerView>
            )}
          </ContainerView>
        );
      }
    },
);
