import { Children, type ComponentType, createElement, type ReactNode } from 'react';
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

/**
 * A browser that translates the page puts elements of its own in the place of the texts. React then changes a text
 * only where it is all that its element holds, and fails to remove any other.
 */
function separateTexts(children: unknown): unknown {
  if (!Array.isArray(children)) return children;
  const isText = (child: ReactNode) => typeof child === 'string' || typeof child === 'number';
  return Children.map(children, (child: ReactNode) => (isText(child) ? <span>{child}</span> : child));
}

/** A native view that also takes class names, data attributes and pointer events. */
function host<P extends object>(name: string, Native: object): ComponentType<P> {
  const Host = (props: P) => {
    const native = toNativeProps(props as HostProps);
    if (Native === NativeText) native.children = separateTexts(native.children);
    return createElement(Native as ComponentType<object>, native);
  };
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
