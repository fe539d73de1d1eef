/*
 * Draws an activity indicator, with a message under it when one is given, in a container whose
 * class name carries the theme. `hidden` takes nothing out of the tree: the container gets a style
 * of its own, while the indicator stops turning and leaves the accessibility tree. An explicit
 * `color` wins over the colour that belongs to the theme.
 */
import { ActivityIndicator, componentFactory, type StyleValue } from '@/framework';
import { noe } from '@/utils';
import { AdvancedText } from '../advanced-text/advanced-text';
import { ContainerView } from '../container-view/container-view';
import { loadingSpinnerStyles } from './loading-spinner-styles';

export interface LoadingSpinnerProps {
  theme?: 'default' | 'contrast' | 'inverse' | (string & {});
  /**
   * "tiny" reaches the indicator as "small"; a number goes through as it is.
   */
  size?: 'tiny' | 'small' | 'large' | number;
  color?: string;
  /** Invisible, but keeps its place. */
  hidden?: boolean;
  message?: string;
  spinnerStyle?: StyleValue;
  containerStyle?: StyleValue;
}

/**
 * Names of style constants, not colours: `styleProp` looks the value up at render.
 */
const COLOURS: Record<string, string> = {
  default: 'MAIN_COLOR',
  contrast: 'SPINNER_CONTRAST_COLOR',
  inverse: 'SPINNER_INVERSE_CONTRAST_COLOR',
};

export const LoadingSpinner = componentFactory(
  'LoadingSpinner',
  ({ Parent }) =>
    class LoadingSpinner extends Parent<LoadingSpinnerProps> {
      static override styleSheet = loadingSpinnerStyles;

      override render() {
        const {
          theme,
          size = 'small',
          color,
          hidden,
          message,
          spinnerStyle,
          containerStyle,
          testID,
        } = this.props;
        // A theme without an entry here yields no constant, so the indicator then gets a colour
        // only from `color`.
        const constant = COLOURS[theme || 'default'];
        return (
          <ContainerView
            className={this.getRootClassName(null, theme || 'default')}
            style={this.style('containerStyle', hidden && 'hiddenStyle', containerStyle)}
            testID={testID}
          >
            <ActivityIndicator
              // An unseen spinner that turns has the browser sort the page's layers anew in every frame.
              animating={!hidden}
              aria-hidden={hidden}
              aria-label={message || this.langTerm('processing')}
              size={size === 'tiny' ? 'small' : size}
              style={spinnerStyle}
              color={color ?? (constant && this.styleProp<string>(constant))}
            />
            {!noe(message) && (
              <AdvancedText style={this.style('spinnerMessageStyle')}>{message}</AdvancedText>
            )}
          </ContainerView>
        );
      }
    },
);
