/*
 * Draws the location question as a full panel with two buttons and hands the answer to its owner.
 * The visit comes in through the props, supplies the state named in the question, and goes back
 * out through onContinue or onCancel. The drawer keeps no state and does not close itself, so
 * whoever shows it must take it away once an answer arrives.
 */
import { AdvancedText, Button, ContainerView, Icon, NavigationButtons } from '@/app/kit';
import { componentFactory } from '@/framework';
import type { Visit } from '@/store';
import { geolocationDrawerStyles } from './geolocation-styles';
import { getLocationQuestion } from './location-question';

/**
 * The modal extends these props as well, so a change here reaches both forms of the question. Both
 * callbacks are optional, and pressing a button without one does nothing.
 */
export interface GeolocationProps {
  visit: Visit;
  /** The patient is in the visit's state. */
  onContinue?(visit: Visit): unknown;
  /** The patient is elsewhere. */
  onCancel?(visit: Visit): unknown;
}

/** Asks on a phone whether the patient is still where the provider is licensed. */
export const GeolocationDrawer = componentFactory(
  'GeolocationDrawer',
  ({ Parent }) =>
    class GeolocationDrawer extends Parent<GeolocationProps> {
      static override styleSheet = geolocationDrawerStyles;
      static override defaultProps = { testID: 'geolocationDrawer' };

      /**
       * Button gets this method as a bare reference, so `this` must already be bound to the
       * drawer. The callback's result, which may be a promise, is returned to the caller.
       */
      onContinue() {
        return this.props.onContinue?.(this.props.visit);
      }

      onCancel() {
        return this.props.onCancel?.(this.props.visit);
      }

      /**
       * Replacing '\n' by a string pattern changes just the first line break of the statement; a
       * translation with two would keep the second.
       */
      override render() {
        return (
          <ContainerView style={this.style('scroll', 'container')} testID={this.props.testID}>
            <AdvancedText style={this.style('text', 'heading')} role="heading" testID="title">
              {this.langTerm('confirm_your_location', '{^^term}')}
            </AdvancedText>
            <Icon icon="fal-fa-map-location-dot" style={this.style('icon')} testID="icon" />
            <AdvancedText style={this.style('text', 'statement')} testID="statement">
              {this.langTerm('geolocation_authorization_statement').replace('\n', ' ')}
            </AdvancedText>
            <AdvancedText style={this.style('text', 'question')} testID="state">
              {getLocationQuestion(this.props.visit)}
            </AdvancedText>
            <NavigationButtons vertical style={this.style('buttons')}>
              <Button
                caption={this.langTerm('yes_proceed_with_visit')}
                testID="continueButton"
                onPress={this.onContinue}
              />
              <Button
                caption={this.langTerm('no_cancel_my_visit')}
                theme="white"
                testID="cancelButton"
                onPress={this.onCancel}
              />
            </NavigationButtons>
          </ContainerView>
        );
      }
    },
);
