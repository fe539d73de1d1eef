import type { DragEvent, ReactNode } from 'react';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  type StyleValue,
  type Values,
  View,
  type ViewProps,
} from '@/framework';
import { listenToPage, preventEventDefault } from '@/platform';

export interface DropZoneProps {
  /** Larger files are refused, in bytes. */
  maxSize?: number;
  onDrop?(file: File): unknown;
  /** Gets all that was dropped, of any kind and size. */
  onDropFiles?(files: readonly File[]): unknown;
  /** Nothing among what was dropped is a picture of the allowed size. */
  onRefuse?: Handler<[files: readonly File[]]>;
  onLayout?: ViewProps['onLayout'];
  style?: StyleValue;
  /** While a file is held over it. */
  activeStyle?: StyleValue;
  children?: ReactNode;
}

/** Takes one picture, or any files, that a person drags into it from their computer. */
export const DropZone = componentFactory(
  'DropZone',
  ({ Parent }) =>
    class DropZone extends Parent<DropZoneProps, { isActive: boolean }> {
      declare _stopListening?: () => void;

      override resolveState(context: ResolveContext<DropZoneProps>): Values {
        return this.own(super.resolveState(context), this.getState({ isActive: false }));
      }

      override componentMounted() {
        super.componentMounted();
        // A file that misses the zone would replace the application in its window.
        this._stopListening = listenToPage('dragover drop', preventEventDefault);
      }

      override componentUnmounting() {
        this._stopListening?.();
        super.componentUnmounting();
      }

      onDragOver() {
        this.setState({ isActive: true });
      }

      onDragLeave({ currentTarget, relatedTarget }: DragEvent) {
        if (!currentTarget.contains(relatedTarget as Node | null)) this.setState({ isActive: false });
      }

      onDrop({ dataTransfer }: DragEvent) {
        this.setState({ isActive: false });
        const files = [...dataTransfer.files];
        const { maxSize = Infinity } = this.props;
        this.props.onDropFiles?.(files);
        const picture = files.find(({ type, size }) => type.startsWith('image/') && size <= maxSize);
        if (picture) this.props.onDrop?.(picture);
        else if (files.length > 0) this.callProvidedCallback('onRefuse', [files]);
      }

      override render(children?: ReactNode) {
        const { style, activeStyle, onLayout } = this.props;
        return (
          <div
            style={{ display: 'contents' }}
            onDragOver={this.onDragOver}
            onDragLeave={this.onDragLeave}
            onDrop={this.onDrop}
          >
            <View style={[style, this.state.isActive && activeStyle]} onLayout={onLayout}>
              {children}
            </View>
          </div>
        );
      }
    },
);
export type DropZone = InstanceType<typeof DropZone>;
