import { cloneElement, isValidElement, type ReactElement, type ReactNode } from 'react';
import {
  type Closer,
  type ConfirmOptions,
  getElementProps,
  type ModalElement,
  mixinFactory,
  type ResolveContext,
} from '@/framework';
import { AlertModal, type AlertModalProps } from '../dialogs/alert-modal/alert-modal';
import { ConfirmModal, type ConfirmModalProps } from '../dialogs/confirm-modal/confirm-modal';
import { CLOSE_RESULT, type CloseEvent } from '../dialogs/modal/modal';

export interface ModalStackProps {
  onModalStackChanged?(change: {
    modals: readonly ModalElement[];
    _modals: readonly ModalElement[];
    initial: boolean;
  }): unknown;
}

let made = 0;

/** Gives its component a stack of modals; a `ModalManager` draws it. */
export const ModalStackHandler = mixinFactory(
  'ModalStackHandler',
  ({ Parent }) =>
    class ModalStackHandler extends Parent<ModalStackProps, { _modals: readonly ModalElement[] }> {
      override resolveState(context: ResolveContext<ModalStackProps>): Record<string, unknown> {
        return { ...super.resolveState(context), _modals: this.getModals() };
      }

      onStateUpdated__modals(
        modals: readonly ModalElement[],
        _modals: readonly ModalElement[] = [],
        initial = false,
      ) {
        this.callProvidedCallback('onModalStackChanged', {
          modals: [...modals],
          _modals: [..._modals],
          initial,
        });
      }

      getModals(): readonly ModalElement[] {
        return this.state._modals ?? [];
      }

      isModalActive(): boolean {
        return this.getModals().length > 0;
      }

      /** Answers how to close it: that gives a promise of what its `onClose` said, false when it stays open. */
      override pushModal(modal: ReactElement | string | null | undefined): Closer | undefined {
        if (!isValidElement<{ onClose?(event: CloseEvent): unknown }>(modal)) return undefined;
        // The manager reads defaults, too, such as where a sheet is placed.
        const props = getElementProps(modal);
        const { onClose } = props;
        made += 1;
        const id = `Modal${made}`;
        const close = async (event: CloseEvent) => {
          let answer: unknown;
          try {
            answer = await onClose?.call(this, event);
          } catch (error) {
            this.airbrakeError(error);
            return false;
          }
          if (answer !== false) this.popModal(stored);
          return answer;
        };
        const stored: ModalElement = cloneElement(modal as ModalElement, {
          ...props,
          id,
          key: id,
          onClose: close,
        });
        this.setState({ _modals: [...this.getModals(), stored] });
        return () => close({ event: null, result: CLOSE_RESULT.withoutChoice });
      }

      override popModal(modal?: unknown) {
        const modals = this.getModals();
        if (modals.includes(modal as ModalElement))
          this.setState({ _modals: modals.filter((other) => other !== modal) });
      }

      override popAllModals() {
        if (this.isModalActive()) this.setState({ _modals: [] });
      }

      override showAlertModal({ children, ...props }: AlertModalProps | ConfirmOptions) {
        return this.pushModal(
          <AlertModal {...(props as AlertModalProps)}>{children as ReactNode}</AlertModal>,
        );
      }

      override showConfirmModal({ children, ...props }: ConfirmModalProps | ConfirmOptions) {
        return this.pushModal(
          <ConfirmModal {...(props as ConfirmModalProps)}>{children as ReactNode}</ConfirmModal>,
        );
      }
    },
);
