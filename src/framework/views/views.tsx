import { type ComponentType, createElement } from 'react';
import {
  ActivityIndicator as NativeActivityIndicator,
  Animated as NativeAnimated,
  Image as NativeImage,
  ScrollView as NativeScrollView,
  Text as NativeText,
  TextInput as NativeTextInput,
  TouchableHighlight as NativeTouchableHighlight,
  TouchableOpacity as NativeTouchableOpacity,
  View as NativeView,
} from 'react-native';
import { type HostProps, type StyleValue, toNativeProps } from './host-props';

type Styles = 'style' | 'contentContainerStyle' | 'children' | 'ref' | 'tabIndex';
type PropsOf<C> = C extends ComponentType<infer P> ? P : never;

/** A native view that also takes class names, data attributes and pointer events. */
function host<P extends object>(name: string, Native: object): ComponentType<P> {
  const Host = (props: P) =>
    createElement(Native as ComponentType<object>, toNativeProps(props as HostProps));
  Host.displayName = name;
  return Host;
}

type Hosted<C> = Omit<PropsOf<C>, Styles | keyof HostProps> & HostProps;

export type ViewProps = Hosted<typeof NativeView>;
export type TextProps = Hosted<typeof NativeText>;
export type TouchableProps = Hosted<typeof NativeTouchableOpacity>;
export type ScrollViewProps = Hosted<typeof NativeScrollView> & { contentContainerStyle?: StyleValue };
export type TextInputProps = Hosted<typeof NativeTextInput>;
export type ImageProps = Hosted<typeof NativeImage>;

export const View = host<ViewProps>('View', NativeView);
export const Text = host<TextProps>('Text', NativeText);
export const TouchableOpacity = host<TouchableProps>('TouchableOpacity', NativeTouchableOpacity);
export const TouchableHighlight = host<Hosted<typeof NativeTouchableHighlight>>(
  'TouchableHighlight',
  NativeTouchableHighlight,
);
export const ScrollView = host<ScrollViewProps>('ScrollView', NativeScrollView);
export const TextInput = host<TextInputProps>('TextInput', NativeTextInput);
export const Image = host<ImageProps>('Image', NativeImage);
export const ActivityIndicator = host<Hosted<typeof NativeActivityIndicator>>(
  'ActivityIndicator',
  NativeActivityIndicator,
);

// An animation that is stopped halfway asks for the global object by the name that it has in Node.
Object.assign(globalThis, { global: globalThis });

/** An animated value may stand for any value of a style. */
type AnimatedStyle = { [name: string]: unknown } | StyleValue | readonly AnimatedStyle[];
type AnimatedHost<P> = ComponentType<Omit<P, 'style'> & { style?: AnimatedStyle }>;
const animated = <P extends object>(View: ComponentType<P>) =>
  NativeAnimated.createAnimatedComponent(View) as AnimatedHost<P>;

export const Animated = {
  ...NativeAnimated,
  View: animated(View),
  Text: animated(Text),
  ScrollView: animated(ScrollView),
};
