import type { ReactElement } from 'react';
import type { ModalProps } from '@/app/kit';
import type { Practice, User, Visit } from '@/store';
import type { Handler } from '../core';

interface VisitPromptProps {
  visit?: Visit;
  user?: User;
  practice?: Practice;
  isCurrentPractice?: boolean;
}

/**
 * The modals that are opened by name, from rooms that can't import them, each with its own properties. Both the
 * opener (`pushModal`) and the room that has the modal (`registerModals`) are checked against this list.
 */
export interface NamedModals {
  ScheduledVisitAlertModal: VisitPromptProps;
  ScheduledVisitCheckInModal: VisitPromptProps;
  SelectLanguageModal: { onConfirm?(): unknown };
  SubmittedVisitAlertModal: VisitPromptProps;
  VideoSettingsModal: object;
  VisitCancelReasonModal: { visit: Visit; beforeSubmit?: Handler };
}

export type ModalName = keyof NamedModals;

/** What an opener may give a named modal. */
export type NamedModalProps<N extends ModalName> = NamedModals[N] &
  Pick<ModalProps, 'autoClose' | 'layoutMode' | 'onClose'>;

type NamedRequest<N extends ModalName> = N extends ModalName
  ? object extends NamedModals[N]
    ? [name: N, props?: NamedModalProps<N>]
    : [name: N, props: NamedModalProps<N>]
  : never;

/** A modal to open: its element, or its name and its properties. */
export type ModalRequest = [modal: ReactElement | null | undefined] | NamedRequest<ModalName>;
