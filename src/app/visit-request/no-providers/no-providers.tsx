/*
 * Draws a centred icon with one text beneath it, taken from the first source that has one: the
 * message passed in, the practice's custom verbiage, or a standard term. The verbiage comes from
 * the store through resolveState, whether or not a message is given.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, Icon, VerbiageView } from '@/app/kit';
import { componentFactory, type ResolveContext, rarezeStyleFactory, type Values } from '@/framework';

const noProvidersStyles = rarezeStyleFactory((theme) => ({
  container: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: theme.DEFAULT_PADDING,
    padding: theme.DEFAULT_PADDING * 2,
  },
  icon: { fontSize: theme.FONT_SIZE_SUPER, color: theme.MAIN_COLOR },
  verbiage: { alignSelf: 'stretch' },
  text: {
    ...theme.FONT_REGULAR,
    fontSize: theme.FONT_SIZE_SMALL,
    color: theme.GREY06_COLOR,
    textAlign: 'center',
  },
}));

const CENTERED = { '*': { textAlign: 'center' } };

/** Stands where no provider can be offered: with the given message, else in the practice's own words. */
export const NoProviders = componentFactory(
  'NoProviders',
  ({ Parent }) =>
    class NoProviders extends Parent<{ message?: string | null }, { noProviderAvailableVerbiage?: string }> {
      static override styleSheet = noProvidersStyles;

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          noProviderAvailableVerbiage: selectors.getCurrentPracticeCustomVerbiage(
            state,
            'no_providers_available',
          ),
        });
      }

      override render(): ReactNode {
        const { message } = this.props;
        // A message with text makes this false, so the practice's general words never hide a more
        // specific one. A null or empty message lets the verbiage through, if the practice has
        // any.
        const verbiage = !message && this.state.noProviderAvailableVerbiage;
        // With message null and a verbiage of "Please call us", that verbiage is shown; with
        // neither, the ?? below falls to the standard term.
        return (
          <ContainerView testID="noProvidersAvailable" style={this.style('container')}>
            <Icon icon="search-documents" style={this.style('icon')} />
            {verbiage ? (
              <VerbiageView
                verbiage={verbiage}
                autoHeight
                bodyStyle={CENTERED}
                style={this.style('verbiage')}
              />
            ) : (
              <AdvancedText style={this.style('text')}>
                {message ?? this.langTerm('no_providers_are_currently_available')}
              </AdvancedText>
            )}
          </ContainerView>
        );
      }
    },
);
