/*
 * Renders a card for one provider: the portrait, a veil, then the name, specialty, address and
 * biography text. The address is looked up in the store by resolveState, and render reads it back
 * from this.state. A provider whose profile is absent or not published yields no card at all.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, VerbiageView } from '@/app/kit';
import { componentFactory, Image, type ResolveContext, type Values } from '@/framework';
import { type Address, getUserAvatar, type User } from '@/store';
import { biographyStyles } from './biography-styles';

/**
 * Names every element as well as the body, so that links, which browsers colour themselves, take
 * the colour too.
 */
const buildRules = (color: string) => ({ 'html,body,*': { color } });

/** A provider's published biography, over their portrait. */
export const UserBio = componentFactory(
  'UserBio',
  ({ Parent }) =>
    class UserBio extends Parent<{ provider: User }, { address: Address | undefined }> {
      static override styleSheet = biographyStyles;

      override resolveState(context: ResolveContext<{ provider: User }>): Values {
        const { state, selectors, props } = context;
        return this.own(super.resolveState(context), {
          address: selectors.getUserAddress(state, props.provider),
        });
      }

      override render(): ReactNode {
        const { provider } = this.props;
        if (!provider.profile?.published) return null;
        const { line1, line2, city, state, zip } = this.state.address ?? {};
        // Empty parts are dropped twice, once inside the place line and once when the lines are
        // joined. A city "Salem" without a state and with zip "97301" gives "Salem, 97301". With
        // no address the place line is an empty string, which the later filter removes, so only
        // the specialty remains.
        const lines = [provider.specialty, line1, line2, [city, state, zip].filter(Boolean).join(', ')];
        return (
          <ContainerView style={this.style('card')}>
            <Image
              source={{ uri: provider.large_url || getUserAvatar('medium', provider) }}
              resizeMode="cover"
              style={this.style('portrait')}
            />
            <ContainerView style={this.style('veil')} />
            <AdvancedText style={this.style('largeText')}>{provider.full_name}</AdvancedText>
            <AdvancedText style={this.style('text')}>{lines.filter(Boolean).join('\n')}</AdvancedText>
            <AdvancedText style={this.style('strongText', 'aboutMe')}>
              {this.langTerm('about_me')}
            </AdvancedText>
            <ContainerView style={this.style('bioText')}>
              <VerbiageView
                verbiage={provider.profile.body}
                scrollEnabled
                autoHeight
                webviewCSS={this.memoize(buildRules, this.styleProp<string>('GREY04_COLOR'))}
              />
            </ContainerView>
          </ContainerView>
        );
      }
    },
);
