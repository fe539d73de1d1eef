/*
 * Connects the component with a visit and with the draft of that visit's document. The state is
 * resolved from the store; on mounting, and when the health record becomes a different one, the
 * matching draft is opened, watched and loaded. Whenever the draft reports a change, its document
 * and whether it is stale are copied into the state, from which the page is drawn. Loading and
 * reopening can end after the chart has moved on, so they compare their draft with the one in the
 * state before they touch it.
 */
import { mixinFactory, type ResolveContext, type Values } from '@/framework';
import {
  type ChartEntry,
  type ChartQuestion,
  isVisitSigned,
  type PHIRecord,
  type PreferenceName,
} from '@/store';
import { findAnswer } from '../document/chart-document';
import { ChartDraft } from '../document/chart-draft';
import { type ChartView, renewView } from '../document/chart-views';
import type { Chart, ChartFragmentProps, ChartState } from './chart-types';

/**
 * Serves twice: as the starting values in resolveState, and to reset the component when another
 * draft is opened.
 */
const CLOSED = { hasLoadFailed: false, healthDocCurrent: true, isViewOpen: false, addendumMode: false };

/** Which visit's chart this is, and its document. */
export const ChartRecord = mixinFactory(
  'ChartRecord',
  ({ Parent }) =>
    class ChartRecord extends Parent<ChartFragmentProps, ChartState, Chart> {
      /**
       * Ends the watch on the current draft. With declare this is a type alone, so no field is
       * initialised when an instance is made.
       */
      declare _leaveDraft?: () => void;

      override resolveState(context: ResolveContext<ChartFragmentProps>): Values {
        const { state, selectors, props } = context;
        // The store's record comes first, since signing changes only that.
        const visit = props.visit
          ? (selectors.getVisit(state, props.visit.id) ?? props.visit)
          : selectors.getCurrentVisit(state);
        const visitType = selectors.getVisitType(state, visit?.visit_type_id);
        const currentUser = selectors.getCurrentUser(state);
        const currentPractice = selectors.getCurrentPractice(state);
        const isOn = (name: PreferenceName) => Boolean(selectors.getUserPreferenceValue(state, name));
        // The signer is null both for an unsigned visit and for a signer who is not in the store.
        // The membershipKey joins two IDs: visit type 4 and user 1 give '4/1', and it stays empty
        // if either is absent.
        return this.own(super.resolveState(context), {
          ...this.getState({ ...CLOSED, visitMembership: null }),
          visit,
          visitID: visit?.id,
          visitType,
          currentUser,
          currentPractice,
          signerProvider:
            (visit?.signed_by_user_id && selectors.getUser(state, visit.signed_by_user_id)) || null,
          icdCodesEnabled: isOn('charting_icd_codes_enabled'),
          ctpCodesEnabled: isOn('charting_cpt_codes_enabled'),
          cosignatureEnabled: Boolean(currentPractice?.cosignature_enabled),
          healthRecord: visit && selectors.getVisitHealthRecord(state, visit),
          membershipKey: visitType && currentUser && `${visitType.id}/${currentUser.id}`,
        });
      }

      override componentMounted() {
        super.componentMounted();
        this._openDraft();
      }

      override componentUnmounting() {
        super.componentUnmounting();
        // Without this the draft would go on calling showDraft on a component that is gone.
        this._leaveDraft?.();
      }

      onStateUpdated_healthRecord(record: PHIRecord | undefined, before: PHIRecord | undefined) {
        // Compares IDs, not objects: a new version of the same record must not reopen the draft,
        // as that would close an open view. Before mounting nothing is done, since
        // componentMounted opens the draft itself.
        if (this.isMounted() && record?.id !== before?.id) this._openDraft();
      }

      _openDraft(): void {
        const [app, store, record] = [this.getApp(), this.getStore(), this.state.healthRecord];
        // Stays undefined as long as there is no record, and the page then shows its spinner. A
        // later record brings onStateUpdated_healthRecord here again.
        const draft = app && store && record && ChartDraft.of(app, store, record.id);
        // The old watch ends before the new one starts, so the former visit's draft can no longer
        // write into this state.
        this._leaveDraft?.();
        this._leaveDraft = draft?.watch(this.showDraft);
        // The spread must come first, as it contains addendumMode: false. An addendum already
        // begun in this draft thus opens again. The draft also has to be in the state before the
        // next call, which reads it from there.
        this.setState({ ...CLOSED, draft, addendumMode: Boolean(draft?.addendum?.text) });
        this.showDraft();
        const loading = this.loadDocument();
        // Reopening waits for the load, because the view is brought up to the stored document.
        // Meanwhile 'unfinished' counts as waiting, and renderChart shows a spinner instead of
        // fields that are about to be covered.
        if (draft?.unfinished) void this.waitOn('unfinished', () => loading.then(() => this._reopen(draft)));
      }

      /** Opens what was left unfinished, brought up to what others have written since. */
      _reopen(draft: ChartDraft): void {
        const { unfinished, stored } = draft;
        // Gives up if there is nothing to reopen or compare with, if another visit's draft has
        // taken over, or if the user has opened a view already, which must not be replaced.
        if (!unfinished || !stored || draft !== this.state.draft || this.state.isViewOpen) return;
        const view = renewView(unfinished, stored);
        // No view comes back when the changes can't be carried over. The toast is skipped for a
        // stale draft, since the notice on the page already says that saving is impossible.
        if (view) this.openView(view);
        else if (!draft.isStale) this.showToastError(this.langTerm('chart_changes_refused'));
      }

      /** Brings the open view up to what others have written, or its save would be refused again and again. */
      async renewView(): Promise<void> {
        const { draft } = this.state;
        // Remembered before the wait: if the view was closed or exchanged by the time the answer
        // arrives, it is left alone.
        const view = draft?.view;
        await this.followSignature();
        if (!draft || draft !== this.state.draft || draft.view !== view) return;
        // Has to be cleared first, since _reopen returns early while a view is open.
        this.setState({ isViewOpen: false });
        this._reopen(draft);
      }

      openView(view: ChartView): void {
        const { draft } = this.state;
        if (!draft) return;
        // Set before the state changes, so that the redraw finds the view on the draft.
        draft.view = view;
        this.setState({ isViewOpen: true });
        this.host.moveToTop();
      }

      /** Closes that view alone: by the time its save has ended, another may be open. */
      closeView(view: ChartView | undefined): void {
        const { draft } = this.state;
        if (!draft || draft.view !== view) return;
        draft.view = undefined;
        this.setState({ isViewOpen: false });
        this.host.moveToTop();
      }

      async loadDocument(): Promise<void> {
        const { draft, healthRecord } = this.state;
        // Takes an earlier failure off the page, so that a retry shows the spinner while it runs.
        this.setState({ hasLoadFailed: false });
        // An unfinished view covers the answers, so it needs their latest version.
        const force = draft?.unfinished !== undefined;
        // A failed request becomes undefined, which the next line turns into hasLoadFailed. That
        // line first checks the draft, so a late failure is not shown on another visit's chart.
        const document = await this.getHealthDocument(healthRecord, { force }).catch(() => undefined);
        if (draft === this.state.draft) this.setState({ hasLoadFailed: !document });
        await this.followSignature();
      }

      /** Looks at what others have written. */
      async refreshDraft(): Promise<void> {
        await this.state.draft?.refresh();
        await this.followSignature();
      }

      /** Reads the visit anew when only the document has a signature: no event tells of a colleague's. */
      async followSignature(): Promise<void> {
        const { draft, visit } = this.state;
        const { chartSigner, chartCoSigner } = draft?.stored ?? {};
        // Signature and cosignature are checked separately: a visit that is signed but has no
        // cosigned_at is read again once the document names a cosigner. When both sides agree, no
        // request is made.
        const isNews = (chartSigner && !isVisitSigned(visit)) || (chartCoSigner && !visit?.cosigned_at);
        if (!visit || !isNews) return;
        // A failed request is dropped quietly. The visit stays as it was, so the next call finds
        // the same difference and asks again.
        const answer = await this.rarezeAPI('getVisit', { visitID: visit.id }).catch(() => undefined);
        if (answer) await this.getStore()?.multiDispatchUpdate({ data: answer.data });
      }

      showDraft(): void {
        const { draft, healthDocCurrent: wasCurrent } = this.state;
        this.setState({ healthDocument: draft?.document, healthDocCurrent: !draft?.isStale });
        // Scrolls up only at the change from current to stale, to bring the notice into view.
        // Later calls on a stale draft leave the page where the user has moved it.
        if (wasCurrent && draft?.isStale) this.host.moveToTop();
      }

      /** Whether the question can be answered here. In a signed chart, only the cosigner's attestation can. */
      canAnswer({ attestation_type, value }: ChartEntry): boolean {
        // An entry that carries its own value is a shown answer, so it is closed even in an
        // editable chart. The second condition ignores viewOnly: a 'cosignature' question remains
        // open until the visit has cosigned_at.
        return (
          (!this.props.viewOnly && !value) ||
          (attestation_type === 'cosignature' && !this.state.visit?.cosigned_at)
        );
      }

      getHealthDocumentQuestionResponse(question: ChartQuestion) {
        const { draft } = this.state;
        // An open question reads the draft, with what has been typed so far. A closed one reads
        // the stored version, so that words which were never saved don't appear as part of the
        // chart.
        const templateResult = findAnswer(
          this.canAnswer(question) ? draft?.document : draft?.stored,
          question,
        );
        // The dynamic template's ID takes precedence. A null ID ends up as undefined, which
        // fieldPropsFormatter relies on: it compares with undefined to tell whether a template
        // still has to be chosen.
        const templateID =
          templateResult?.generated_from_dynamic_template_id ?? templateResult?.template_id ?? undefined;
        return { templateID, templateResult };
      }
    },
);
