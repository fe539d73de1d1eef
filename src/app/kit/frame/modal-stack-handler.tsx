/*
 * Keeps the open modals as an array in the component's state, the last one on top. Opening stores
 * a clone of the given element whose `onClose` is wrapped: the wrapper first asks the opener's own
 * `onClose`, then takes the clone off the stack unless the answer is false. The closer handed to
 * the opener goes the same way, while the pop methods change the stack without asking.
 */
import { cloneElement, createElement, isValidElement, type ReactElement } from 'react';
import {
  type Closer,
  getElementProps,
  type ModalElement,
  type ModalRequest,
  mixinFactory,
  type ResolveContext,
  type Values,
} from '@/framework';
import { lastOf, now } from '@/utils';
import { AlertModal, type AlertModalProps } from '../dialogs/alert-modal/alert-modal';
import { ConfirmModal, type ConfirmModalProps } from '../dialogs/confirm-modal/confirm-modal';
import { CLOSE_RESULT, type CloseEvent } from '../dialogs/modal/modal';
import { getRegisteredModal } from './modal-registry';

export interface ModalStackProps {
  onModalStackChanged?(change: {
    modals: readonly ModalElement[];
    _modals: readonly ModalElement[];
    initial: boolean;
  }): unknown;
}

/**
 * Shared by all stacks in this module, so two of them never give out the same id.
 */
let made = 0;

/** Gives its component a stack of modals; a `ModalManager` draws it. */
export const ModalStackHandler = mixinFactory(
  'ModalStackHandler',
  ({ Parent }) =>
    class ModalStackHandler extends Parent<ModalStackProps, { _modals: readonly ModalElement[] }> {
      /** When the top modal came up. */
      _modalShownAt = 0;

      override resolveState(context: ResolveContext<ModalStackProps>): Values {
        return this.own(super.resolveState(context), { _modals: this.getModals() });
      }

      onStateUpdated__modals(
        modals: readonly ModalElement[],
        _modals: readonly ModalElement[] = [],
        initial = false,
      ) {
        // Only a new top restarts the time: from A, B to A it does, but removing A from beneath B
        // does not.
        if (lastOf(modals) !== lastOf(_modals)) this._modalShownAt = now();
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

      /** Opens a modal, and answers its closer. That promises what `onClose` said: false when the modal stays open. */
      override pushModal(...[given, givenProps]: ModalRequest): Closer | undefined {
        const modal =
          typeof given === 'string' ? createElement(getRegisteredModal(given), givenProps) : given;
        // An unknown name has already thrown by now; whatever else is no element opens nothing,
        // and callers must expect no closer.
        if (!isValidElement<{ onClose?(event: CloseEvent): unknown }>(modal)) return undefined;
        // The modal manager also reads default properties, such as where a sheet is placed.
        const props = getElementProps(modal);
        const { onClose } = props;
        made += 1;
        const id = `Modal${made}`;
        let isClosed = false;
        const close = async (event: CloseEvent) => {
          // A modal that was closed from outside tells of it once more when it has faded away.
          if (isClosed) return undefined;
          let answer: unknown;
          try {
            answer = await onClose?.call(this, event);
          } catch (error) {
            this.airbrakeError(error);
            // A failing `onClose` counts as a refusal: the modal stays, and closing can be tried
            // again.
            return false;
          }
          // Only false itself refuses; an `onClose` that returns nothing lets the modal close.
          if (answer === false) return false;
          isClosed = true;
          // `popModal` compares by identity, so it needs the stored clone and not the element that
          // was given. The clone is assigned below, before anything can call this.
          this.popModal(stored);
          return answer;
        };
        // The id, key and wrapped `onClose` come after the copied properties, so they win over the
        // opener's.
        const stored: ModalElement = cloneElement(modal as ModalElement, {
          ...props,
          id,
          key: id,
          onClose: close,
        });
        // A new array for each change: the double press check in `ApplicationBase` compares arrays
        // by identity to see whether the stack changed.
        this.setState({ _modals: [...this.getModals(), stored] });
        return () => close({ event: null, result: CLOSE_RESULT.withoutChoice });
      }

      /**
       * A modal that is no longer on the stack is ignored, without a state update.
       */
      override popModal(modal?: ReactElement) {
        const modals = this.getModals();
        if (modals.includes(modal as ModalElement))
          this.setState({ _modals: modals.filter((other) => other !== modal) });
      }

      override popAllModals() {
        if (this.isModalActive()) this.setState({ _modals: [] });
      }

      override showAlertModal(props: AlertModalProps) {
        return this.pushModal(<AlertModal {...props} />);
      }

      override showConfirmModal(props: ConfirmModalProps) {
        return this.pushModal(<ConfirmModal {...props} />);
      }
    },
);
