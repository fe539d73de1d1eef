/*
 * Lays a coloured frame and a small "TEST MODE" tab over the page. Only the tab takes presses, and
 * it reports them through onHide. The component keeps no state of its own, so it stays visible
 * until its owner stops rendering it.
 */
import { AdvancedText, ContainerView } from '@/app/kit';
import { componentFactory, type Handler, TouchableOpacity } from '@/framework';
import { testModeOverlayStyles } from './test-mode-overlay-styles';

export interface TestModeOverlayProps {
  /**
   * The press event arrives wrapped in an object, not as a bare argument.
   */
  onHide?: Handler<{ event: unknown }>;
}

/** Frames the whole screen while a test account is signed in; the page below stays usable. */
export const TestModeOverlay = componentFactory(
  'TestModeOverlay',
  ({ Parent }) =>
    class TestModeOverlay extends Parent<TestModeOverlayProps> {
      static override styleSheet = testModeOverlayStyles;

      onHideTestModeOverlay(event: unknown) {
        this.callProvidedCallback('onHide', { event });
      }

      /**
       * The pointerEvents values keep the page below usable: box-none lets presses pass through
       * the overlay but still reach its children, and none takes the frame out of touch handling
       * altogether. Without them the overlay would swallow presses meant for the page.
       */
      override render() {
        return (
          <ContainerView
            className={this.getRootClassName()}
            style={this.style('testModeOverlay')}
            pointerEvents="box-none"
          >
            <ContainerView style={this.style('testModeBorder')} pointerEvents="none" />
            <TouchableOpacity
              accessibilityRole="button"
              activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
              style={this.style('testModeTouchArea')}
              onPress={this.onHideTestModeOverlay}
              testID="testModeLabel"
            >
              <ContainerView style={this.style('testModeLabelContainer')}>
                <AdvancedText style={this.style('testModeLabel')}>TEST MODE</AdvancedText>
              </ContainerView>
            </TouchableOpacity>
          </ContainerView>
        );
      }
    },
);
export type TestModeOverlay = InstanceType<typeof TestModeOverlay>;
