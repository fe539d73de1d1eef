/*
 * Renders the illustrated instructions for allowing camera and microphone. On render it picks one
 * of two browser kinds, and that kind decides the wording, the pictures and the test IDs of the
 * three steps. The advice icon comes in as a prop and is placed inside the step texts.
 */
import type { ReactNode } from 'react';
import { componentFactory, getMediaAsset, Image, ScrollView, Text, View } from '@/framework';
import { isMobileSafari } from '@/platform';
import { showMeHowStyles } from './show-me-how-styles';

/**
 * Each prefix is completed with a step number, so another entry needs three terms and three
 * pictures. The literal types let the built keys be checked.
 */
const BROWSERS = {
  iosSafari: { terms: 'show_me_ios', pictures: 'safari' },
  androidChrome: { terms: 'show_me_android', pictures: 'android' },
} as const;

/** Three steps with pictures to allow camera and microphone in this person's browser. */
export const ShowMeHow = componentFactory(
  'ShowMeHow',
  ({ Parent }) =>
    class ShowMeHow extends Parent<{ adviceIcon: ReactNode }> {
      static override styleSheet = showMeHowStyles;

      override render(): ReactNode {
        // Whatever is not mobile Safari gets the Android steps.
        const kind = isMobileSafari() ? 'iosSafari' : 'androidChrome';
        // On mobile Safari, step 2 reads the term "show_me_ios_step_2" and the picture
        // "safari-step-2".
        const { terms, pictures } = BROWSERS[kind];
        return (
          <ScrollView contentContainerStyle={this.style('content')}>
            <Text role="heading" testID="showMeTitle" style={this.style('title')}>
              {this.langTerm('show_me_title')}
            </Text>
            {([1, 2, 3] as const).map((step) => (
              <View key={step}>
                <Text testID={`showMeStep${step}Title`} style={this.style('stepTitle')}>
                  {this.langTerm('step')} {step}:
                </Text>
                <Text testID={`showMeStep${step}Text-${kind}`} style={this.style('stepText')}>
                  {this.langTerm(`${terms}_step_${step}`, { icon: this.props.adviceIcon })}
                </Text>
                <Image
                  testID={`showMeStep${step}Image-${kind}`}
                  source={getMediaAsset(`${pictures}-step-${step}`)}
                  resizeMode="contain"
                  style={this.style('picture')}
                />
              </View>
            ))}
          </ScrollView>
        );
      }
    },
);
