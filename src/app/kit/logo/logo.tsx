import type { ImageLoadEvent } from 'react-native';
import {
  componentFactory,
  getMediaAsset,
  Image,
  type ImageProps,
  type ResolveContext,
  type StyleInput,
  type Values,
} from '@/framework';
import { ContainerView } from '../container-view/container-view';
import { logoStyles } from './logo-styles';

export interface LogoProps {
  /** What stands for a practice without a logo on a phone: "default" is white, for dark pages. */
  theme?: 'color' | 'default';
  /** A picture to show in place of the practice's logo. */
  source?: ImageProps['source'];
  uri?: string;
  containerStyle?: StyleInput;
  imageStyle?: StyleInput;
}

/** The practice's logo, or the application's own. */
export const Logo = componentFactory(
  'Logo',
  ({ Parent }) =>
    class Logo extends Parent<LogoProps, { practiceName: string; proportions?: StyleInput }> {
      static override styleSheet = logoStyles;
      static override defaultProps = { theme: 'default' };

      override resolveState(context: ResolveContext<LogoProps>): Values {
        const practice = context.state && context.selectors.getCurrentPractice(context.state);
        return this.own(super.resolveState(context), {
          ...this.getState({ proportions: undefined }),
          practiceName: practice?.name ?? 'Rareze',
        });
      }

      /** Where the place leaves its width open, it is as wide as its picture. */
      onLoad({ nativeEvent: { source } }: ImageLoadEvent) {
        const { width, height } = source;
        if (width && height) this.setState({ proportions: { aspectRatio: width / height, minWidth: 0 } });
      }

      getLogo(): ImageProps['source'] {
        const { source, uri, theme } = this.props;
        if (source) return source;
        const address = uri || this.styleProp<string | undefined>('LOGO', undefined);
        if (address) return { uri: address };
        return getMediaAsset(
          this.isMobileView && theme === 'default' ? 'practice-logo-white' : 'rareze-logo',
        );
      }

      override render() {
        const { containerStyle, imageStyle } = this.props;
        return (
          <ContainerView
            className={this.getRootClassName()}
            style={this.style('logoContainer', containerStyle)}
          >
            <Image
              source={this.getLogo()}
              accessibilityLabel={this.state.practiceName}
              resizeMode="contain"
              style={this.style('logo', imageStyle, this.state.proportions)}
              onLoad={this.onLoad}
            />
          </ContainerView>
        );
      }
    },
);
export type Logo = InstanceType<typeof Logo>;
