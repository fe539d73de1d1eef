/*
 * Puts the location question into a dialog and reports the answer after the dialog has closed.
 * GenericModal supplies the frame and close(), while this class fills in the name, the content and
 * the two button handlers. In a mobile view the same content is rearranged: the buttons stack in
 * reverse order and the statement loses its first line break.
 */
import {
  AdvancedText,
  Button,
  ContainerView,
  GenericModal,
  type GenericModalProps,
  Icon,
  NavigationButtons,
} from '@/app/kit';
import { componentFactory } from '@/framework';
import type { GeolocationProps } from './geolocation-drawer';
import { geolocationModalStyles } from './geolocation-styles';
import { getLocationQuestion } from './location-question';

export interface GeolocationModalProps extends GenericModalProps, GeolocationProps {}

/** Asks whether the patient is still where the provider is licensed, where no drawer can. */
export const GeolocationModal = componentFactory(
  'GeolocationModal',
  ({ Parent }) =>
    class GeolocationModal extends Parent<GeolocationModalProps> {
      static override styleSheet = geolocationModalStyles;

      /**
       * Closing comes first, so the owner's callback doesn't run while this dialog is still
       * closing. Only a strict false from close() holds the callback back; undefined counts as
       * closed. If close() rejects, the callback is skipped and the rejection passes on to the
       * caller.
       */
      async onContinue() {
        if ((await this.close()) !== false) await this.props.onContinue?.(this.props.visit);
      }

      /**
       * The same guard as in onContinue applies: a refused close leaves the question unanswered,
       * and the owner hears nothing of the cancellation.
       */
      async onCancel() {
        if ((await this.close()) !== false) await this.props.onCancel?.(this.props.visit);
      }

      /**
       * The name doubles as the heading inside the content, so changing it changes both.
       */
      override getDialogName() {
        return this.langTerm('confirm_your_location', '{^^term}');
      }

      override getContent() {
        // The statement keeps its line break in a wide view; in a mobile view "A\nB" becomes "A
        // B".
        const statement = this.langTerm('geolocation_authorization_statement');
        return (
          <ContainerView style={this.style('content')}>
            <Icon icon="fal-fa-map-location-dot" style={this.style('icon')} />
            <AdvancedText style={this.style('contentText', 'centered', 'heading')} role="heading">
              {this.getDialogName()}
            </AdvancedText>
            <AdvancedText style={this.style('contentText', 'centered')}>
              {this.isMobileView ? statement.replace('\n', ' ') : statement}
            </AdvancedText>
            <AdvancedText style={this.style('contentTextSemibold', 'centered')}>
              {getLocationQuestion(this.props.visit)}
            </AdvancedText>
            <NavigationButtons
              vertical={this.isMobileView}
              reverseOrder={this.isMobileView}
              style={this.style('buttons')}
            >
              <Button
                type="link"
                caption={this.langTerm('no_cancel_my_visit')}
                testID="cancelButton"
                onPress={this.onCancel}
              />
              <Button
                caption={this.langTerm('yes_proceed_with_visit')}
                testID="continueButton"
                onPress={this.onContinue}
              />
            </NavigationButtons>
          </ContainerView>
        );
      }
    },
  { parent: GenericModal },
);
