import type { ReactNode } from 'react';
import {
  type Component,
  componentFactory,
  findEntries,
  type Handler,
  type ManagedModalProps,
  type ModalManager,
  Paper,
  type PaperProps,
  type ResolveContext,
  type StyleInput,
  type StyleValue,
  type Values,
  View,
} from '@/framework';
import {
  getNativeEvent,
  keepFocusWithin,
  preventEventDefault,
  stopEventImmediatePropagation,
  stopEventPropagation,
} from '@/platform';
import { Slate } from '../../slate/slate';
import { modalStyles } from './modal-styles';

/** How a modal was closed. */
export const CLOSE_RESULT = {
  confirmed: 1,
  denied: 0,
  closeButton: -1,
  withoutChoice: -2,
} as const;

/** What the callbacks of a close are told. */
export interface CloseEvent {
  /** The press or key that closed it, if any. */
  event?: unknown;
  result?: number;
  /** The callback that is being called. */
  eventName?: string;
  modal?: unknown;
  /** The pressed button's description, and its place in its row. */
  button?: unknown;
  buttonIndex?: number;
  [detail: string]: unknown;
}

export interface ModalProps
  extends Omit<PaperProps, 'style' | 'autoClose'>,
    Omit<ManagedModalProps, 'onClose'> {
  defaultSizeConstraints?: boolean;
  /** Stays where it is when a person drags it. */
  disallowReposition?: boolean;
  hasBorder?: boolean;
  testID?: string;
  /** Drawn in its owner's content, without a surface of its own. */
  inline?: boolean;
  modalStyle?: StyleInput;
  style?: StyleInput;
  /** Told of every close; false keeps the modal open. */
  onClose?: Handler<CloseEvent>;
  layoutMode?: 'default' | 'sidebar-avoiding' | 'content-area' | 'mobile-anchor-bottom';
}

export interface ModalContent {
  children?: ReactNode;
  /** What a screen reader calls the dialog. */
  label?: string;
  containerClassName?: string;
  containerStyle?: StyleValue;
  pointerEvents?: PaperProps['pointerEvents'];
}

interface ModalState {
  visible: boolean;
  isBesideSideBar?: boolean;
  /** Where a person has dragged it. */
  modalPositionStyle?: StyleInput;
}

/** The base of every dialog: its box, how it closes, and the page that its content finds around itself. */
export const Modal = componentFactory(
  'Modal',
  ({ Parent }) =>
    class Modal extends Parent<ModalProps, ModalState> {
      static override styleSheet = modalStyles;
      static override defaultProps = { autoClose: true, layoutMode: 'default' };

      /** A close is under way or done. */
      declare _closing?: boolean;

      override resolveProps(...args: [Readonly<ModalProps>?, Readonly<ModalProps>?]): this['props'] {
        const props = super.resolveProps(...args);
        const { layoutMode, className, style } = props as ModalProps;
        if (layoutMode === 'sidebar-avoiding')
          return { ...props, className: [className, 'rarezeAppAvoidSideBar'].filter(Boolean).join(' ') };
        if (layoutMode === 'content-area')
          return {
            ...props,
            inline: true,
            style: this.style(style, 'contentArea'),
            modalStyle: this.style('contentAreaContainer', (props as ModalProps).modalStyle),
          };
        return props;
      }

      override resolveState(context: ResolveContext<ModalProps>): Values {
        return this.own(super.resolveState(context), {
          visible: this.getState('visible', true),
          isBesideSideBar: context.props.layoutMode === 'sidebar-avoiding' && this._hasSideBarBeside(),
        });
      }

      /** A modal that the side bar opened lies within it. */
      _hasSideBarBeside(): boolean {
        const app = this.getApp();
        return Boolean(app?.isSideBarOpen()) && this.getModalContext() === app;
      }

      override provideContext(): Values {
        return {
          ...super.provideContext(),
          modal: this,
          masterLayoutContext: 'modal',
          currentMasterLayoutContext: 'modal',
        };
      }

      override componentMounting() {
        super.componentMounting();
        this.unregisterDefaultEventActions();
        this.registerDefaultEventAction('keydown', this._onKeyDown);
      }

      override componentUnmounting() {
        this.unregisterDefaultEventActions();
        if (!this._closing) {
          this._closing = true;
          this._agree('onClose', { event: null, result: CLOSE_RESULT.withoutChoice });
        }
        super.componentUnmounting();
      }

      _onKeyDown(event: unknown) {
        const nativeEvent = getNativeEvent<KeyboardEvent>(event);
        const manager = this.context._zoModalManager as ModalManager | undefined;
        if (manager && manager.getCurrentModal()?.props.id !== this.props.id) return;
        // A modal that lies in the side bar or in its page leaves what stands beside it in use.
        if (manager && this.getModalContext() === this.getApp())
          keepFocusWithin(this.getHostNode(), nativeEvent);
        if (String(nativeEvent.key).toLowerCase() !== 'escape') return;
        preventEventDefault(nativeEvent);
        // The modals below this one listen, too.
        stopEventPropagation(nativeEvent);
        stopEventImmediatePropagation(nativeEvent);
        void this.leave(() => this.close({ event, result: CLOSE_RESULT.withoutChoice }));
      }

      /** For the ways out that are no answer, and too easily taken by accident. */
      async leave(close: () => unknown): Promise<unknown> {
        return (await this.mayLeave(this._holds)) && close();
      }

      _holds({ context }: Component): boolean {
        return context.modal === this;
      }

      /** Asks the callback named by `eventName`, then `onClose`. Answers false when the modal stays open. */
      async close(args: CloseEvent = {}): Promise<false | undefined> {
        if (this._closing) return false;
        this._closing = true;
        const { eventName } = args;
        const isNamed = eventName && eventName !== 'onClose';
        if ((isNamed && !(await this._agree(eventName, args))) || !(await this._agree('onClose', args))) {
          this._closing = false;
          return false;
        }
        for (const entries of findEntries(this._holds)) entries.giveUp();
        this.setState({ visible: false });
        return undefined;
      }

      /** Whether the callback lets the modal close. One that fails doesn't. */
      async _agree(eventName: string, args: CloseEvent): Promise<boolean> {
        try {
          return (await this.callComputedCallback(eventName, { ...args, eventName, modal: this })) !== false;
        } catch (error) {
          this.airbrakeError(error);
          return false;
        }
      }

      _renderModal(content: ModalContent): ReactNode {
        const { defaultSizeConstraints, hasBorder, style, disallowReposition, modalStyle } = this.props;
        return this.renderModal({
          containerClassName: this.getRootClassName(),
          containerStyle: this.style(
            defaultSizeConstraints !== false && 'defaultConstraints',
            hasBorder !== false && 'containerBorder',
            'container',
            this.state.isBesideSideBar && 'besideSideBar',
            style,
            !disallowReposition && this.state.modalPositionStyle,
            modalStyle,
          ),
          pointerEvents: this.props.pointerEvents ?? 'auto',
          ...content,
        });
      }

      renderModal({
        children,
        label,
        containerClassName,
        containerStyle,
        pointerEvents,
      }: ModalContent): ReactNode {
        return (
          <View
            className={containerClassName}
            style={containerStyle}
            pointerEvents={pointerEvents}
            role="dialog"
            aria-modal
            aria-label={label}
            tabIndex={-1}
            testID={this.props.testID}
          >
            {children}
          </View>
        );
      }

      override render(children?: ReactNode): ReactNode {
        const { inline, className, style: _, children: _children, ...props } = this.props;
        if (inline || this.context._zoModalManager)
          return this.state.visible ? super.render(this._renderModal({ children })) : null;
        return (
          <Paper
            {...props}
            className={[this.getClassName(null, 'overlay'), className].filter(Boolean).join(' ')}
            style={this.style('standAlone')}
            pointerEvents="box-none"
          >
            {this._renderModal({ children })}
          </Paper>
        );
      }
    },
  { parent: Slate },
);
export type Modal = InstanceType<typeof Modal>;
