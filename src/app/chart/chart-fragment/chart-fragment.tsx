/*
 * Assembles the chart's page from what its mixins supply: they load the document, keep the draft
 * and draw the single sections, while this class decides which of them is on the page. An open
 * template or codes view is an object kept on the draft, and it takes the place of the answers.
 * That same object is handed back to close it, so a late callback can't close a view opened since.
 * Above all this stands a notice when the draft is out of date or a signature has cut off unsaved
 * words.
 */
import { Fragment, type ReactNode } from 'react';
import { AdvancedText, Button, Icon, IconButton, LoadingSpinner, NavigationButtons } from '@/app/kit';
import { HealthRecordFailure } from '@/app/people';
import { componentFactory, ScrollView, View } from '@/framework';
import { isPatientUser, isVisitSigned, type Visit } from '@/store';
import { prettify } from '@/utils';
import { ChartCodesFragment } from '../codes/chart-codes-fragment/chart-codes-fragment';
import { CODE_TERMS, type CodeKind } from '../codes/code-kinds';
import type { ChartDraft } from '../document/chart-draft';
import { type ChartView, type CodesView, isFilledIn } from '../document/chart-views';
import { listUnsavedWords, type UnsavedWords } from '../document/unsaved-words';
import { Triggers } from '../triggers/triggers';
import { ChartAddenda } from './chart-addenda';
import { getChartButtons, getTriggerID } from './chart-buttons';
import { ChartEditing } from './chart-editing';
import { chartFragmentStyles } from './chart-fragment-styles';
import { ChartQuestions } from './chart-questions';
import { ChartRecord } from './chart-record';
import { ChartSigning } from './chart-signing';
import { ChartTemplates } from './chart-templates';
import type { ChartFragmentProps, ChartState } from './chart-types';

/** A visit's chart: its answers, codes, signatures and addenda. */
export const ChartFragment = componentFactory(
  'ChartFragment',
  ({ Parent }) =>
    class ChartFragment extends Parent<ChartFragmentProps, ChartState> {
      static override styleSheet = chartFragmentStyles;

      /** Scrolls whichever view around the chart can be scrolled. */
      moveToTop(): void {
        // The reference is empty until the page is drawn, and not every platform's view has this
        // method, hence the optional calls. With 'nearest' nothing moves if the heading is already
        // in sight.
        this.getReference<HTMLElement>('top')?.scrollIntoView?.({ block: 'nearest' });
      }

      /** The template or codes that replace the answers. A colleague's signature closes them. */
      getOpenView(): ChartView | undefined {
        // The view belongs to the draft and the flag to this component: a draft can arrive with a
        // view from earlier, which stays hidden until openView sets the flag.
        const view = this.state.isViewOpen ? this.state.draft?.view : undefined;
        // A template follows its own question rather than viewOnly, because a cosigner may still
        // answer in a signed chart. With viewOnly set, a question of type 'cosignature' and no
        // cosigned_at, canAnswer is true and the template stays open; the codes would be closed.
        const isEditable = view?.is === 'template' ? this.canAnswer(view.question) : !this.props.viewOnly;
        return isEditable ? view : undefined;
      }

      /** Answers false to keep the page, when it has closed a template or the codes instead. */
      onBack(): false | undefined {
        // With no view open the page really is left, so text edits that are still pending are
        // flushed first.
        const view = this.getOpenView();
        if (!view) {
          this.flushChartDataUpdates();
          return undefined;
        }
        // The dialog only appears if something would be lost. Either way false is returned at
        // once, before the user has chosen, so the page stays; confirming closes the view, and
        // leaving the page takes another step back.
        if (isFilledIn(view))
          this.showConfirmModal({
            title: this.langTerm('leave_without_saving'),
            message: this.langTerm('what_you_entered_will_be_lost'),
            denyButtonCaption: this.langTerm('stay_here'),
            confirmButtonCaption: this.langTerm('leave'),
            defaultAction: 'no',
            // Uses the view captured above, so a confirmation does nothing if that view has been
            // replaced in the meantime.
            onConfirm: () => this.closeView(view),
          });
        else this.closeView(view);
        return false;
      }

      // ---------------------------------------------------------------- codes

      showCharCodesTemplate(mode: CodeKind): void {
        const { document } = this.state.draft ?? {};
        this.flushChartDataUpdates();
        // Without a loaded document there is no basis to compare a later save with, so nothing
        // opens. The selection starts from the codes already in the document for this mode, or
        // from an empty list.
        if (document)
          this.openView({ is: 'codes', basis: [document], mode, codes: document.chart_codes?.[mode] ?? [] });
      }

      renderField(mode: CodeKind): ReactNode {
        const term = CODE_TERMS[mode];
        const codes = this.state.healthDocument?.chart_codes?.[mode] ?? [];
        const { viewOnly } = this.props;
        // A kind without codes is left out of a chart that is only read. While editing, the row
        // stays, since its button is the way to add the first code.
        if (viewOnly && codes.length === 0) return null;
        // The label shrinks to a small caption once there are codes beneath it. A code without a
        // description keeps its hyphen: 'J02.9' alone reads 'J02.9-'. The code is also the row's
        // key, so a code should occur once within its kind.
        return (
          <View style={this.style('codeField', viewOnly && 'viewOnlyCodeField')}>
            <View style={this.style('codeList')}>
              <AdvancedText
                testID={`${term}_label`}
                style={this.style(codes.length > 0 ? 'smallCaption' : 'caption')}
              >
                {this.langTerm(term)}
              </AdvancedText>
              {codes.map(({ code, description }, index) => (
                <AdvancedText key={code} testID={`selected_${term}s${index}`} style={this.style('text')}>
                  {`${code}-${description ?? ''}`}
                </AdvancedText>
              ))}
            </View>
            {!viewOnly && (
              <IconButton
                icon="fal-fa-ellipsis"
                size={this.styleProp<number>('CODE_ICON_SIZE')}
                style={this.style('codeButton')}
                accessibilityLabel={`${this.langTerm('edit')}: ${this.langTerm(term)}`}
                testID={`${term}_btn`}
                eventID={`select${prettify(term, true)}Field`}
                onPress={() => this.showCharCodesTemplate(mode)}
              />
            )}
          </View>
        );
      }

      /**
       * The user's preferences decide which kinds appear. The state key is spelled ctpCodesEnabled
       * in ChartRecord as well, although the mode is 'cpt'; renaming one side alone would hide the
       * field.
       */
      renderChartCodeFields(): ReactNode {
        return (
          <>
            {this.state.icdCodesEnabled && this.renderField('icd')}
            {this.state.ctpCodesEnabled && this.renderField('cpt')}
          </>
        );
      }

      /**
       * Keyed by mode, so that going from one kind of codes to the other mounts a new fragment and
       * carries no selection state over. A refused save goes to renewView, which reopens the view
       * on top of what others have stored.
       */
      renderChartCodeFragment(view: CodesView, draft: ChartDraft, visit: Visit): ReactNode {
        return (
          <ChartCodesFragment
            key={view.mode}
            view={view}
            mode={view.mode}
            visit={visit}
            draft={draft}
            onClose={() => this.closeView(view)}
            onRefused={this.renewView}
            onSelection={this.moveToTop}
          />
        );
      }

      // ---------------------------------------------------------------- buttons

      renderButtons(): ReactNode[] {
        const waiting = this.isWaiting();
        // Each entry's action is the name of a method on this component, which becomes the press
        // handler; what remains in ids is passed on as props. While something is waiting, link
        // buttons alone are disabled here. For the longer steps renderChart removes the whole
        // list.
        return getChartButtons(this.state.visit, this.props).map(({ action, term, isLink, ...ids }) => (
          <Button
            key={action}
            {...ids}
            type={isLink ? 'link' : undefined}
            actionable={!isLink}
            caption={this.langTerm(term)}
            disabled={isLink && waiting}
            onPress={this[action]}
          />
        ));
      }

      /** Only staff send a visit's data to other systems. Patients read the charts of their past visits, too. */
      renderTriggerButtons(): ReactNode[] {
        if (isPatientUser(this.state.currentUser)) return [];
        // Triggers meant for other places are filtered out by kind. The name links a button to
        // state.sending, so that only the button whose data is under way shows as waiting and the
        // others can still be pressed.
        return this.getTriggerPracticeTriggers()
          .filter(({ kind }) => kind === 'activevisit:chart')
          .map(({ name, label }) => (
            <Button
              key={`button-trigger-${name}`}
              theme="white"
              caption={label}
              eventID={getTriggerID(name)}
              testID={getTriggerID(name)}
              disabled={this.state.sending === name}
              waiting={this.state.sending === name}
              onPress={() => this.showTriggerSendModal(name)}
            />
          ));
      }

      // ---------------------------------------------------------------- the views

      /** What was in the fields when a colleague's signature closed them. It can be copied into an addendum. */
      getUnsavedWords(): readonly UnsavedWords[] {
        // Both versions of the document are needed, as the words are found by comparing the draft
        // with what is stored, together with any unfinished view. Otherwise the list is empty,
        // which render takes as no reason for a notice.
        const { draft, visit } = this.state;
        return this.props.viewOnly && isVisitSigned(visit) && draft?.document && draft.stored
          ? listUnsavedWords(draft.document, draft.stored, draft.unfinished)
          : [];
      }

      renderStaleNotice(unsaved: readonly UnsavedWords[]): ReactNode {
        // A signed chart that waits for this user's cosignature does not count as closed: there is
        // still something to save, so the advice to refresh applies.
        const isClosed = isVisitSigned(this.state.visit) && !this.awaitsOwnCosignature();
        // Unsaved words come first, since they have to be rescued. With two unsaved answers in a
        // signed chart the text is 'chart_signed_meanwhile' and both are listed below it; with
        // none it is 'chart_is_signed'. A chart that is merely out of date gets the three
        // remaining terms, joined by spaces into one text.
        const terms =
          unsaved.length > 0
            ? (['chart_signed_meanwhile'] as const)
            : isClosed
              ? (['chart_is_signed'] as const)
              : (['concurrent_msg_1', 'please_refresh', 'concurrent_msg_2'] as const);
        // The alert role makes screen readers announce the notice when it appears, which matters
        // because the user is probably busy in a field further down.
        return (
          <View role="alert" testID="staleChartNotice" style={this.style('notice')}>
            <Icon icon="fak-fa-exclamation-triangle-solid" style={this.style('noticeIcon')} />
            <View style={this.style('noticeTexts')}>
              <AdvancedText style={this.style('text', 'boldText')}>
                {this.langTerm('cannot_save_chart')}
              </AdvancedText>
              <AdvancedText style={this.style('noticeText')}>
                {terms.map((term) => this.langTerm(term)).join(' ')}
              </AdvancedText>
              {unsaved.map(({ label, text }) => (
                <View key={label} style={this.style('unsavedWords')} testID="unsavedWords">
                  <AdvancedText style={this.style('smallCaption')}>{label}</AdvancedText>
                  <AdvancedText style={this.style('text')}>{text}</AdvancedText>
                </View>
              ))}
            </View>
          </View>
        );
      }

      /**
       * The order here is the order on the page. The signer's attestation comes before the
       * buttons, so it is seen before signing, and the cosigner's part follows them. The chief
       * complaint is dropped only by an explicit false; leaving the prop out shows it.
       */
      renderAnswers(): ReactNode {
        return (
          <>
            {this.props.showChiefComplaint !== false && this.renderChiefComplaint()}
            {this.renderQuestions('chartForm', this.getQuestions())}
            {this.renderChartCodeFields()}
            {this.renderSignature()}
            {this.renderNotes()}
            {this.renderAttestation('signature')}
            {this.renderCoSignCheckbox()}
            <NavigationButtons vertical>
              {this.renderButtons()}
              {this.renderTriggerButtons()}
            </NavigationButtons>
            {this.renderAttestation('cosignature')}
            {this.renderCosignature()}
            {this.awaitsOwnCosignature() && (
              <NavigationButtons vertical>
                <Button
                  actionable
                  eventID="chartingCoSignNoteNow"
                  testID="coSignChartNotes"
                  caption={this.langTerm('cosign_notes')}
                  onPress={this.onCosignNow}
                />
              </NavigationButtons>
            )}
          </>
        );
      }

      renderChart(): ReactNode {
        const { addendumMode, draft, healthDocument, hasLoadFailed, visit } = this.state;
        const spinner = <LoadingSpinner size="large" containerStyle={this.style('spinner')} />;
        // Nothing is drawn before the document is loaded, or an empty chart would invite writing over it.
        if (!draft || !healthDocument)
          return hasLoadFailed ? <HealthRecordFailure onRetry={this.loadDocument} /> : spinner;
        // Checked before the open view, so a template or the codes stay hidden as long as an
        // addendum is being written.
        if (addendumMode && draft.addendum) return this.renderAddendumMode(draft.addendum);
        const view = this.getOpenView();
        if (view?.is === 'template') return this.renderTemplate(view);
        // Codes need a visit as well. Should there be none, the answers are drawn instead.
        if (view && visit) return this.renderChartCodeFragment(view, draft, visit);
        // During a signature the fields and buttons are gone, so that nothing is added or signed twice.
        return this.isWaiting('getProviderMembership', 'transition', 'unfinished')
          ? spinner
          : this.renderAnswers();
      }

      override render(): ReactNode {
        const { healthDocCurrent, visitID } = this.state;
        // Kept apart from healthDocCurrent, because the notice must remain while there are words
        // to copy, even when the draft itself is up to date again.
        const unsaved = this.getUnsavedWords();
        const view = this.getOpenView();
        // The heading names the kind of codes while they are open, and a template leaves it as it
        // is. The key on the Fragment mounts the content anew for another visit, so that text held
        // inside a field can't pass from one visit's chart to the next.
        return (
          <ScrollView
            className={this.getRootClassName()}
            testID="chart"
            keyboardShouldPersistTaps="handled"
            style={this.style('container')}
          >
            <View ref={this.captureReference('top')}>
              <AdvancedText role="heading" style={this.style('title', this.props.titleStyle)}>
                {this.langTerm(view?.is === 'codes' ? CODE_TERMS[view.mode] : 'chart')}
              </AdvancedText>
            </View>
            {(!healthDocCurrent || unsaved.length > 0) && this.renderStaleNotice(unsaved)}
            <Fragment key={visitID}>{this.renderChart()}</Fragment>
          </ScrollView>
        );
      }
    },
  {
    mixins: [ChartRecord, ChartEditing, ChartQuestions, ChartTemplates, ChartSigning, ChartAddenda, Triggers],
  },
);
/**
 * Shares its name with the constant: types and values live in separate namespaces, so an import
 * brings both, and a ref's instance can be typed with the component's own name.
 */
export type ChartFragment = InstanceType<typeof ChartFragment>;
