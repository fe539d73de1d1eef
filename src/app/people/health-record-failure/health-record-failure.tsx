/*
 * Draws a centred message that the health record could not be loaded, with a link below it for
 * trying again. It keeps no state and loads nothing itself: the host decides when to show it, and
 * has to take it away once a retry has worked.
 */
import type { ReactNode } from 'react';
import { AdvancedText, Button, ContainerView } from '@/app/kit';
import { componentFactory, rarezeStyleFactory } from '@/framework';

const healthRecordFailureStyles = rarezeStyleFactory((theme) => ({
  container: { padding: theme.DEFAULT_PADDING, gap: theme.DEFAULT_PADDING / 2, alignItems: 'center' },
  text: {
    ...theme.FONT_REGULAR,
    fontSize: theme.FONT_SIZE_SMALL,
    color: theme.ERROR_COLOR,
    textAlign: 'center',
  },
}));

/** Stands in place of a part of the health record that could not be read: an empty one would say "none known". */
export const HealthRecordFailure = componentFactory(
  'HealthRecordFailure',
  ({ Parent }) =>
    class HealthRecordFailure extends Parent<{ onRetry(): unknown }> {
      static override styleSheet = healthRecordFailureStyles;

      /**
       * The press goes straight to the host's `onRetry`; nothing here shows that a retry is
       * running.
       */
      override render(): ReactNode {
        return (
          <ContainerView style={this.style('container')}>
            <AdvancedText style={this.style('text')}>
              {this.langTerm('health_record_not_loaded')}
            </AdvancedText>
            <Button
              type="link"
              caption={this.langTerm('try_again')}
              testID="retry"
              onPress={this.props.onRetry}
            />
          </ContainerView>
        );
      }
    },
);
