/*
 * Shows one randomly picked fact on a card over the bottom of its parent. Mounting starts the
 * choice, which takes the facts from the props or else from the service, narrows them to the
 * current locale and puts one in the state. Rendering draws nothing until a fact stands there.
 */
import { componentFactory, type Handler, type ResolveContext, type Values } from '@/framework';
import { langTerm } from '@/language';
import { noe } from '@/utils';
import { AdvancedText } from '../advanced-text/advanced-text';
import { Button } from '../button/button';
import { ContainerView } from '../container-view/container-view';
import { Icon } from '../icon/icon';
import { funFactsStyles } from './fun-facts-styles';

export interface FunFact {
  locale?: string;
  fact?: string;
}

export interface FunFactsProps {
  /** Facts to show in place of the service's. */
  facts?: readonly FunFact[];
  onClose?: Handler<[event: unknown]>;
}

/** A fact in the reader's language, on a card that can be closed. */
export const FunFacts = componentFactory(
  'FunFacts',
  ({ Parent }) =>
    class FunFacts extends Parent<FunFactsProps, { fact: string | null }> {
      static override styleSheet = funFactsStyles;

      override resolveState(context: ResolveContext<FunFactsProps>): Values {
        return this.own(super.resolveState(context), this.getState({ fact: null }));
      }

      getRandomFact(facts: readonly FunFact[]): string | null {
        // The match is exact, so a fact without a locale is dropped.
        const readable = facts.filter(({ locale }) => locale === this.getCurrentLocale());
        // With three readable facts a draw of 0.5 gives Math.floor(1.5) = 1, the second one. With
        // none the index is 0, the lookup finds nothing and the result is null.
        return readable[Math.floor(Math.random() * readable.length)]?.fact ?? null;
      }

      override componentMounting() {
        super.componentMounting();
        // Mounting does not wait for the service; a failed request is caught inside _chooseFact.
        void this._chooseFact();
      }

      async _chooseFact() {
        const { facts } = this.props;
        try {
          const known = noe(facts) ? await this.rarezeAPI('getFunFacts', {}) : facts;
          // An answer of null or undefined counts as an empty list, which ends in a null fact.
          this.setState({ fact: this.getRandomFact(known ?? []) });
        } catch {
          // A failure leaves the card hidden instead of showing an error.
          this.setState({ fact: null });
        }
      }

      onCloseButtonPress({ event }: { event: unknown }) {
        // The fact stays in the state, so the card goes away only when the owner stops rendering
        // it.
        return this.callProvidedCallback('onClose', [event]);
      }

      override render() {
        const { fact } = this.state;
        // An empty text is treated like a missing one, so no card stands there without a fact.
        if (!fact) return null;
        return (
          <ContainerView style={this.style('container')} pointerEvents="box-none">
            <ContainerView style={this.style('card')}>
              <Icon icon="fal-fa-lightbulb-on" style={this.style('icon')} />
              <ContainerView style={this.style('texts')}>
                <AdvancedText style={this.style('heading')}>
                  {langTerm('did_you_know', '{^^^term}')}
                </AdvancedText>
                <AdvancedText style={this.style('fact')}>{fact}</AdvancedText>
              </ContainerView>
              <Button
                theme="white"
                testID="funFactsClose"
                disableWaiting
                leftIcon="fal-fa-times"
                leftIconStyle={this.style('closeButtonIcon')}
                style={this.style('closeButton')}
                internalContainerStyle={this.style('closeButtonInternalContainer')}
                onPress={this.onCloseButtonPress}
              />
            </ContainerView>
          </ContainerView>
        );
      }
    },
);
export type FunFacts = InstanceType<typeof FunFacts>;
