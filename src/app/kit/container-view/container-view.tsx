import { Animated, type LayoutContext, ScrollView, type ScrollViewProps, View } from '@/framework';

export interface ContainerViewProps extends ScrollViewProps {
  /** An animated view; wins over scrolling. */
  enableAnimation?: boolean;
  enableScrolling?: boolean;
  /** Where on its page the container belongs. */
  layoutContext?: LayoutContext;
}

/** The general container: a plain, an animated or a scrolling view. */
export function ContainerView({ enableAnimation, enableScrolling, ...props }: ContainerViewProps) {
  if (enableAnimation) return <Animated.View {...props} />;
  return enableScrolling ? <ScrollView {...props} /> : <View {...props} />;
}
