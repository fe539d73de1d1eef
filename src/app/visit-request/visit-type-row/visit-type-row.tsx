/*
 * Draws one visit type as a row with its name, whether providers are available, a price and an
 * estimated duration. `resolveState` reads the duration and the insurance kind from the store
 * through selectors, and the render methods take them from `this.state`. The price column stands
 * beside the name outside the mobile view; in the mobile view the duration moves into the expanded
 * description instead. A press on the button hands the event and the visit type to the `onSelect`
 * that was passed in.
 */
import type { ReactNode } from 'react';
import { AdvancedText, Button, ContainerView, ExpandableRow, Icon } from '@/app/kit';
import { componentFactory, type Handler, type ResolveContext, type Values } from '@/framework';
import type { VisitType } from '@/store';
import { describePriceRange } from './price-range';
import { visitTypeRowStyles } from './visit-type-row-styles';

interface VisitTypeRowProps {
  visitType: VisitType;
  onSelect?: Handler<{ event: unknown; visitType: VisitType }>;
}

interface VisitTypeRowState {
  /** In minutes. */
  estimatedDuration: number;
  insuranceType: 'manual' | 'supported' | undefined;
}

/** One kind of visit to choose; a press on the row opens its description. */
export const VisitTypeRow = componentFactory(
  'VisitTypeRow',
  ({ Parent }) =>
    class VisitTypeRow extends Parent<VisitTypeRowProps, VisitTypeRowState> {
      static override styleSheet = visitTypeRowStyles;
      static override defaultProps = {
        expandedIcon: 'fal-fa-angle-down',
        collapsedIcon: 'fal-fa-angle-right',
      };

      override resolveState(context: ResolveContext<VisitTypeRowProps>): Values {
        const { state, selectors, props } = context;
        const duration = 'timing_estimated_duration_minutes';
        return this.own(super.resolveState(context), {
          estimatedDuration: selectors.getVisitTypePreference(state, duration, 0, undefined, props.visitType),
          insuranceType: selectors.getCurrentUserInsuranceType(state),
        });
      }

      /**
       * Takes the visit type from the props at the time of the press, so the receiver gets the
       * object that the row holds then.
       */
      selectVisitType({ event }: { event: unknown }): unknown {
        return this.callProvidedCallback('onSelect', { event, visitType: this.props.visitType });
      }

      /**
       * Leaves out whatever isn't known: an empty price gives no first line, and a duration of 0
       * no second. With neither, the column itself is still rendered.
       */
      _renderPrice(): ReactNode {
        const { estimatedDuration: estimatedMinutes, insuranceType } = this.state;
        const price = describePriceRange(this.props.visitType, insuranceType);
        return (
          <ContainerView style={this.style('column')}>
            {price !== '' && <AdvancedText style={this.style('name')}>{price}</AdvancedText>}
            {estimatedMinutes > 0 && (
              <AdvancedText style={this.style('text')}>
                {this.langTerm('estimated_duration_minutes', { estimatedMinutes })}
              </AdvancedText>
            )}
          </ContainerView>
        );
      }

      /**
       * Repeats the duration only in the mobile view, because `render` leaves out `_renderPrice`
       * there. With 30 minutes, a desktop row shows them beside the name and a mobile row shows
       * them here, under their own heading.
       */
      _renderDetails(description: string): ReactNode {
        const { estimatedDuration: minutes } = this.state;
        return (
          <ContainerView style={this.style('details')}>
            <AdvancedText style={this.style('detailsHeader')}>{this.langTerm('description')}</AdvancedText>
            <AdvancedText style={this.style('text')}>{description}</AdvancedText>
            {this.isMobileView && minutes > 0 && (
              <>
                <AdvancedText style={this.style('detailsHeader')}>
                  {this.langTerm('estimated_duration')}
                </AdvancedText>
                <AdvancedText style={this.style('text')}>
                  {this.langTerm('duration_minutes', { minutes })}
                </AdvancedText>
              </>
            )}
          </ContainerView>
        );
      }

      /**
       * With `expandable` false the row has no select button and ends in a chevron instead.
       * Without an `index` the button's test ID is plain `selectVisitTypeRow`; with 2 it is
       * `selectVisitTypeRow2`.
       */
      override render(): ReactNode {
        const { visitType, index = '', expandable = true } = this.props;
        const { name, description } = visitType;
        // Either kind of provider is enough. `Boolean` turns absent flags into a plain false,
        // which then picks the text, the style and whether the button is there.
        const isAvailable = Boolean(
          visitType.has_available_providers || visitType.has_available_escalation_providers,
        );
        return super.render(
          <>
            <ContainerView style={this.style('line')}>
              <ContainerView style={this.style('column')}>
                <AdvancedText numberOfLines={1} style={this.style('name')}>
                  {name}
                </AdvancedText>
                <AdvancedText style={this.style('text', isAvailable && 'available')}>
                  {this.langTerm(isAvailable ? 'providers_available' : 'no_providers_available')}
                </AdvancedText>
              </ContainerView>
              {!this.isMobileView && this._renderPrice()}
              <ContainerView style={this.style('buttonColumn')}>
                {isAvailable && expandable && (
                  <Button
                    caption={this.langTerm('select')}
                    aria-label={`${this.langTerm('select')}: ${name}`}
                    eventID="selectVisitType"
                    testID={`selectVisitTypeRow${index}`}
                    style={this.style('button')}
                    onPress={this.selectVisitType}
                  />
                )}
              </ContainerView>
              {!expandable && <Icon icon="fal-fa-chevron-right" style={this.style('text')} />}
            </ContainerView>
            {description && this.isComponentFlag('expanded') && this._renderDetails(description)}
          </>,
        );
      }
    },
  { parent: ExpandableRow },
);
