/*
 * Translates the error from opening the devices into a term, and lets that term decide the whole
 * view. A refusal leads to numbered steps through the browser's settings, with a drawer that shows
 * them in more detail; any other problem leads to a button that restarts. The banner restarts as
 * well, in either case, and the way to support is always there. The one piece of state is whether
 * the drawer is open. The steps and the drawer draw the same icon, so that both point to the same
 * symbol.
 */
import type { ReactNode } from 'react';
import { Button, Drawer, Icon, IconButton } from '@/app/kit';
import {
  componentFactory,
  getRarezeIconFontFamily,
  glyphMap,
  type Handler,
  ScrollView,
  Text,
  TouchableOpacity,
  View,
} from '@/framework';
import type { TermKey } from '@/language';
import { isMobileSafari } from '@/platform';
import { restart } from '../session/hardware-state';
import { getMediaErrorTerm } from '../session/media-devices';
import { hardwareAdviceStyles } from './hardware-advice-styles';
import { ShowMeHow } from './show-me-how';

interface HardwareAdviceProps {
  /** Why the camera or the microphone could not be opened. */
  error: unknown;
  onContactSupport: Handler;
}

/** What the lobby shows without camera and microphone: why, and the way to them in this person's browser. */
export const HardwareAdvice = componentFactory(
  'HardwareAdvice',
  ({ Parent }) =>
    class HardwareAdvice extends Parent<HardwareAdviceProps, { showMeHowDrawer?: boolean }> {
      static override styleSheet = hardwareAdviceStyles;

      /** The symbol in the browser's address bar. */
      renderAdviceIcon(): ReactNode {
        // The glyphs are looked up by the name of the icon font, and the style 'glyph' sets that
        // same font; with another font the character would not show as the icon. If the font has
        // no map, the text stays empty.
        const glyphs = glyphMap[getRarezeIconFontFamily()];
        return (
          <Text style={this.style('glyph')} aria-hidden>
            {glyphs?.[isMobileSafari() ? 'fas-fa-ios-aa' : 'fas-fa-android-lock']}
          </Text>
        );
      }

      renderSteps(): ReactNode {
        // On mobile Safari the first step's term is 'video_lobby_ios_permission_advice_step_1';
        // every other browser gets the android wording. The constant type keeps the exact prefix,
        // so that the composed names can be checked as terms.
        const prefix = `video_lobby_${isMobileSafari() ? 'ios' : 'android'}_permission_advice` as const;
        const bold = (term: TermKey) => <Text style={this.style('bold')}>{this.langTerm(term)}</Text>;
        // The keys are also the numbers shown. Integer keys are listed in ascending order, so
        // Object.entries yields 1 to 4 whatever order they are written in. The names inside the
        // braces are the placeholders that the translated terms fill in.
        const steps: Record<number, ReactNode> = {
          1: this.langTerm(`${prefix}_step_1`, { icon: this.renderAdviceIcon() }),
          2: this.langTerm(`${prefix}_step_2`, {
            Permissions: bold('permissions'),
            website_settings: bold('website_settings'),
          }),
          3: this.langTerm(`${prefix}_step_3`, {
            Camera: bold('camera'),
            Microphone: bold('microphone'),
            switched_on: bold('switched_on'),
            Allow: bold('allow'),
            Done: bold('done'),
          }),
          4: this.langTerm('refresh_this_page'),
        };
        return (
          <>
            <View role="list" style={this.style('steps')}>
              {Object.entries(steps).map(([number, text]) => (
                <View key={number} role="listitem" style={this.style('step')}>
                  <Text style={this.style('stepNumber')}>{number}.</Text>
                  <Text style={this.style('stepText')}>{text}</Text>
                </View>
              ))}
            </View>
            <Button
              type="link"
              testID="showMeHowButton"
              eventID="showMeHowButton"
              caption={this.langTerm('show_me_how')}
              onPress={() => this.setState({ showMeHowDrawer: true })}
            />
          </>
        );
      }

      /**
       * The drawer is always passed as visible, because it is rendered only while showMeHowDrawer
       * is set. Closing removes it from the tree.
       */
      renderShowMeHow(): ReactNode {
        return (
          <View style={this.style('drawerPlace')}>
            <Drawer visible slideUp drawerStyle={this.style('drawer')}>
              <IconButton
                icon="fal-fa-times"
                testID="showMeHowClose"
                accessibilityLabel={this.langTerm('close')}
                containerStyle={this.style('close')}
                iconStyle={this.style('closeIcon')}
                onPress={() => this.setState({ showMeHowDrawer: false })}
              />
              <ShowMeHow adviceIcon={this.renderAdviceIcon()} />
            </Drawer>
          </View>
        );
      }

      override render(): ReactNode {
        // Only 'video_error_denied' counts as a refusal. It gets the lobby's own wording in the
        // banner, while other problems show their term unchanged.
        const problem = getMediaErrorTerm(this.props.error);
        // No setting of the browser helps with a camera that is absent or busy.
        const isRefused = problem === 'video_error_denied';
        return (
          <View style={this.style('container')}>
            <TouchableOpacity role="button" style={this.style('banner')} onPress={restart}>
              <Icon icon="fas-fa-circle-exclamation" style={this.style('bannerIcon')} />
              <Text role="alert" style={this.style('bannerText')}>
                {this.langTerm(isRefused ? 'video_lobby_permission_error' : problem)}
              </Text>
            </TouchableOpacity>
            <ScrollView contentContainerStyle={this.style('advice')}>
              {isRefused ? (
                this.renderSteps()
              ) : (
                <Button caption={this.langTerm('show_me_refresh_page')} onPress={restart} />
              )}
            </ScrollView>
            <View style={this.style('help')}>
              <Text style={this.style('helpText')}>{this.langTerm('need_more_help')}</Text>
              <Button
                type="link"
                testID="contactSupport"
                eventID="contactSupport"
                caption={this.langTerm('contact_support')}
                onPress={() => this.callProvidedCallback('onContactSupport')}
              />
            </View>
            {this.getState('showMeHowDrawer') && this.renderShowMeHow()}
          </View>
        );
      }
    },
);
