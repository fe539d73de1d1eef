/*
 * Shows the last of the modals given as props and keeps the others mounted but hidden. Rendering
 * notes the top modal in _shownModal, which the style callback of the TransitionGroup compares
 * with each child. The list is not changed here: a press on the backdrop or a close request from
 * the overlay leads to closeCurrentModal, which asks mayLeave and then has the modal context pop
 * the modal. Once a modal has entered or left, the focus goes to the visible dialog.
 */
import type { ReactElement, ReactNode } from 'react';
import { isHidden, offerFocus, stopEventPropagation } from '@/platform';
import { lastOf } from '@/utils';
import { componentFactory, type Values } from '../base';
import type { Component, Handler } from '../core';
import type { StyleInput } from '../theme';
import { TouchableOpacity, View } from '../views';
import type { ChildState } from './child-states';
import { modalManagerStyles } from './modal-manager-styles';
import type { CloseRequest } from './overlay';
import { Paper } from './paper';
import { settle } from './settle';
import { type TransitionChildProps, TransitionGroup } from './transition-group';

/** What the stack reads of a modal; any element that has it can be pushed. */
export interface ManagedModalProps {
  id?: string;
  onClose?: Handler<[event: never]>;
  autoClose?: boolean;
  layoutMode?: string;
  /** The style of the room that the modal is placed in. */
  calculateParentContainerStyle?(modal: ReactElement): StyleInput;
}

export type ModalElement = ReactElement<ManagedModalProps>;

export interface ModalManagerProps {
  /** The last one is on top. */
  modals?: readonly ModalElement[];
  /** False: never closes a modal by itself. */
  autoClose?: boolean;
  style?: StyleInput;
  children?: ReactNode;
}

/** Draws a stack of modals over a dimmed screen: the top one is seen, those below wait as they were left. */
export const ModalManager = componentFactory(
  'ModalManager',
  ({ Parent }) =>
    class ModalManager extends Parent<ModalManagerProps, { isSettling: boolean }> {
      static override styleSheet = modalManagerStyles;

      /** Stays in its place while it fades away with the rest. */
      declare _shownModal?: ModalElement;

      override provideContext(): Values {
        return { ...super.provideContext(), _zoModalManager: this };
      }

      getID(): string {
        return this.props.id ?? this.getComponentID();
      }

      getAllModals(): readonly ModalElement[] {
        return this.props.modals ?? [];
      }

      getCurrentModal(): ModalElement | undefined {
        return lastOf(this.getAllModals());
      }

      /**
       * Tops are compared by id, so new props for the same modal do not count as a change. Going
       * from [a] to [a, b] settles; going from [a, b] to [c, b] does not. While isSettling is set,
       * render lays a full-size view over the modals.
       */
      onPropUpdated_modals(modals: readonly ModalElement[] = [], before: readonly ModalElement[] = []) {
        if (lastOf(modals)?.props.id !== lastOf(before)?.props.id) settle(this);
      }

      /**
       * Needs autoClose on the modal itself; the manager's own autoClose is checked by the
       * callers. The modal is picked before the wait, so popModal gets that one even if another
       * has come on top meanwhile.
       */
      async closeCurrentModal() {
        const modal = this.getCurrentModal();
        if (!modal?.props.autoClose) return;
        // Narrows the question to components whose context places them in this modal, so others
        // have no say in its closing.
        const isInModal = ({ context }: Component) =>
          (context.modal as Component<{ id?: string }> | undefined)?.props.id === modal.props.id;
        if (await this.mayLeave(isInModal)) this.getModalContext()?.popModal(modal);
      }

      /**
       * The overlay would remove the whole stack on true. The answer is false each time, and a
       * "close" pops at most the top modal instead. An "add" changes nothing, so a popup can open
       * over a modal.
       */
      onShouldClose({ action }: Pick<CloseRequest, 'action'>): boolean {
        if (action === 'close' && this.props.autoClose !== false) this.closeCurrentModal();
        return false;
      }

      /** On a phone a press beside a modal is too easily made by accident. */
      onCloseActiveModal(event: unknown) {
        stopEventPropagation(event);
        if (this.props.autoClose !== false && !this.isMobileView) this.closeCurrentModal();
      }

      /** Gives the focus to the modal that is on top now. */
      _focusShownModal() {
        // Hidden modals stay in the page with their dialogs, hence the search from the end for one
        // that is not hidden. It runs after entering and after leaving, since both can change
        // which one is seen.
        const dialogs =
          this.getReference<HTMLElement>('modals')?.querySelectorAll<HTMLElement>('[role=dialog]');
        offerFocus([...(dialogs ?? [])].findLast((dialog) => !isHidden(dialog)));
      }

      onAnimationStyle({ element }: ChildState) {
        const current = this._shownModal;
        if (!element || !current) return null;
        // With b on top of a, the record of a gets display none but stays mounted, so what was
        // typed in it is still there when b is popped.
        if (element.props.id !== current.props.id) return this.style('hiddenContainer');
        return this.style('childContainer', current.props.calculateParentContainerStyle?.call(this, current));
      }

      getTransitionChildProps({
        childProps,
      }: {
        childProps: Readonly<Record<string, unknown>>;
      }): TransitionChildProps {
        // Both conditions matter: in a wide view, a modal with this layout mode gets no extra
        // style and is centred like the rest.
        const isSheet = childProps.layoutMode === 'mobile-anchor-bottom' && this.isMobileView;
        return { pointerEvents: 'box-none', containerStyle: isSheet ? this.style('bottomModal') : null };
      }

      override render(children?: ReactNode) {
        const modals = this.getAllModals();
        // Returns before _shownModal is written, so the field goes on naming the last modal once
        // the stack is empty.
        if (modals.length === 0) return null;
        // Has to be set before the TransitionGroup below asks for styles, or the former top modal
        // would be shown and the new one hidden.
        this._shownModal = this.getCurrentModal();
        return (
          <Paper
            id={this.getID()}
            className={this.getRootClassName()}
            style={this.style('fullSize', 'overlay', this.props.style)}
            onShouldClose={this.onShouldClose}
          >
            <TouchableOpacity
              activeOpacity={1}
              focusable={false}
              style={this.style('backdrop')}
              onPress={this.onCloseActiveModal}
              testID="modalBackdrop"
            />
            <TransitionGroup
              style={this.style('fullSize')}
              pointerEvents="box-none"
              rootViewRef={this.captureReference<HTMLElement>('modals')}
              onEntered={this._focusShownModal}
              onLeft={this._focusShownModal}
              onAnimationStyle={this.onAnimationStyle}
              childProps={this.getTransitionChildProps}
            >
              {modals}
            </TransitionGroup>
            {this.state.isSettling && <View style={this.style('fullSize')} testID="modalSettling" />}
            {children}
          </Paper>
        );
      }
    },
);
export type ModalManager = InstanceType<typeof ModalManager>;
