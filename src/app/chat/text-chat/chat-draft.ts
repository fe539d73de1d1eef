import type { TextField } from '@/app/kit';
import { mixinFactory, type ResolveContext, type Values } from '@/framework';
import { addPendingUnloadTask, removePendingUnloadTask } from '@/platform';
import { VisitChat } from './visit-chat';

const join = (...texts: (string | undefined)[]) => texts.filter(Boolean).join(' ');

/** Keeps what was typed and not sent, for the next time that this visit's chat opens before the application ends. */
export const ChatDraft = mixinFactory(
  'ChatDraft',
  ({ Parent }) =>
    class ChatDraft extends Parent<{ viewOnly?: boolean }, { draft: string | undefined }> {
      readonly _unsent = Object.assign(Promise.resolve(), { isPending: () => this.hasUnsent() });

      /** Whose chat this is. The state names the next visit already when the chat closes for it. */
      declare _visitID?: number;

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const visit = selectors.getCurrentVisit(state);
        return this.own(super.resolveState(context), { draft: visit && state.data.chatDrafts[visit.id] });
      }

      override componentMounted() {
        super.componentMounted();
        this._visitID = this.state.visit?.id;
        this.takeDraft();
        addPendingUnloadTask(this._unsent);
      }

      override componentUnmounting() {
        if (!this.props.viewOnly) this.keepDraft(this.getTypedText());
        super.componentUnmounting();
        if (!this.hasUnsent()) removePendingUnloadTask(this._unsent);
      }

      /** Keeps the draft when the visit ends, which takes the field away. */
      onPropUpdated_viewOnly(isViewOnly: boolean | undefined) {
        if (isViewOnly && this.isMounted()) this.keepDraft(this.getTypedText());
      }

      onStateUpdated_draft() {
        if (this.isMounted()) this.takeDraft();
      }

      getInput(): TextField | undefined {
        return this.getReference<TextField>('input');
      }

      getTypedText(): string {
        return String(this.getInput()?.value() ?? '');
      }

      /** After a sign-out the visit has left the store, and nothing is kept. */
      keepDraft(text: string) {
        this.getStore(({ state, selectors, dispatch, actions }) => {
          const visit = selectors.getVisit(state, this._visitID);
          if (!visit || !text) return;
          dispatch(actions.updateChatDrafts({ [visit.id]: join(text, state.data.chatDrafts[visit.id]) }));
        });
      }

      /** Puts the draft into the field, in front of what has been typed since. */
      takeDraft() {
        const { visit } = this.state;
        const input = this.getInput();
        if (!visit || visit.id !== this._visitID || !input || this.props.viewOnly) return;
        this.getStore(({ state, dispatch, actions }) => {
          const draft = state.data.chatDrafts[visit.id];
          if (!draft) return;
          input.value(join(draft, this.getTypedText()));
          dispatch(actions.updateChatDrafts({ [visit.id]: '' }));
        });
      }

      /** What a closed chat has kept can't be sent any more once the chat is read-only. */
      hasUnsent(): boolean {
        if (this.isMounted() && this.getTypedText().trim()) return true;
        const id = this._visitID ?? 0;
        return Boolean(
          this.getStore(
            ({ state, selectors }) =>
              state.data.chatDrafts[id] && !selectors.isChatReadOnly(state, selectors.getVisit(state, id)),
          ),
        );
      }
    },
  { parent: VisitChat },
);
