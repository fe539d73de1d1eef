import { View } from '@/framework';

interface SkeletonProps {
  variant?: 'rectangular' | 'circular';
  width: number | `${number}%`;
  height: number;
}

/** A grey shape where something is about to show. */
export const Skeleton = ({ variant, width, height }: SkeletonProps) => (
  <View
    style={{
      width,
      height,
      borderRadius: variant === 'circular' ? height / 2 : 5,
      backgroundColor: '#E5E7EB',
    }}
  />
);
