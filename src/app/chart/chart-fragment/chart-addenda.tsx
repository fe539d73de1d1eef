/*
 * Renders the signature, cosignature and addenda of a chart, and lets a person write a further
 * addendum. The text being typed lives in the draft's addendum object, not in component state,
 * while addendumMode in the state tells whether the editor is open. Saving validates the form,
 * stamps the note, and passes it through a data action that appends it to the health document's
 * notes. Each try leaves its time on the addendum, which is how a repeated save recognises a note
 * that was stored already.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import { AdvancedText, Button, Form, NavigationButtons, TextField } from '@/app/kit';
import { mixinFactory, TouchableOpacity, View } from '@/framework';
import {
  type ChartAddendum,
  type ChartEntry,
  type ChartSignature,
  getNameWithPrefix,
  type PHIRecord,
  timezoneObjForEntity,
  toLocalDate,
  type User,
  type Visit,
} from '@/store';
import { noe } from '@/utils';
import { getHealthDocSignature, listAttested, toShownAnswer } from '../document/chart-document';
import type { Addendum } from '../document/chart-views';
import type { Chart, ChartFragmentProps, ChartState } from './chart-types';

/** The time as the writer's clock showed it, with their time zone; without a known zone, as the reader's clock does. */
function describeTime(time: string | null | undefined, writer?: User | null): string {
  const date = toLocalDate(time);
  const zone = timezoneObjForEntity(writer);
  // In English this gives text such as "March 9, 2026 - 6:00 AM (EDT)"; without a zone the
  // abbreviation in brackets is left out, so the reader isn't told a zone that is unknown.
  return zone ? date.tz(zone.name).format('LL - LT (z)') : date.format('LL - LT');
}

/** What stands under a signed chart: who signed it, and what was added since. */
export const ChartAddenda = mixinFactory(
  'ChartAddenda',
  ({ Parent }) =>
    class ChartAddenda extends Parent<ChartFragmentProps, ChartState, Chart> {
      toggleAddendumMode(): void {
        const { draft, addendumMode } = this.state;
        if (!draft) return;
        // Closing drops the typed text along with its attempts, and opening starts a fresh object.
        // The draft is changed in place, so the setState that follows is what brings the change to
        // the screen.
        draft.addendum = addendumMode ? undefined : { text: '', attempts: [] };
        this.setState({ addendumMode: !addendumMode });
      }

      async onSaveAddendum(addendum: Addendum): Promise<void> {
        // These are taken before the first await; the later comparisons with this.state.draft rely
        // on having the draft that the save began with.
        const { visit, currentUser, draft, healthRecord, visitMembership } = this.state;
        if (!visit || !currentUser || !draft || !(await this.host.isFormValid('addendumForm'))) return;
        const postedAt = moment.utc().toISOString();
        const note: ChartAddendum = {
          user_id: currentUser.id,
          visit_id: visit.id,
          posted_at: postedAt,
          text: addendum.text.trim(),
          signature: getHealthDocSignature(currentUser),
        };
        // Recorded before the write, so that a try whose outcome is unknown can still be matched
        // by the next one.
        addendum.attempts.push(postedAt);
        // When this rejects, the lines below don't run: the editor stays open with its text and
        // its list of attempts, ready for another press.
        await this.runDataAction('postAddendum', healthRecord, note, addendum.attempts);
        // Done only after the note is posted, so a failed save doesn't mark the visit as needing a
        // cosignature.
        if (visitMembership?.cosignature === 'will_request_cosignature')
          this.host.storeVisit({ id: visit.id, requires_cosign: true });
        // Clears the addendum only if it is still the one that was saved; one begun during the
        // wait is kept.
        if (draft.addendum === addendum) draft.addendum = undefined;
        // If another draft has come into the state meanwhile, its editor mode is left alone.
        if (draft === this.state.draft) this.setState({ addendumMode: Boolean(draft.addendum) });
      }

      /** Adds the note, unless an attempt that seemed to fail has stored the same text already. */
      async postAddendumAction(
        record: PHIRecord | undefined,
        note: ChartAddendum,
        attempts: readonly string[],
      ): Promise<void> {
        // Say a try at 10:00 was stored but its reply was lost, and the next is made at 10:01. The
        // attempts then hold both times, the stored note matches the 10:00 one, and nothing is
        // added. If the text was edited in between, it doesn't match and becomes a second note.
        const isPosted = (other: ChartAddendum) =>
          other?.user_id === note.user_id &&
          other.text === note.text &&
          attempts.some((time) => time === other.posted_at);
        // The check runs inside the updater, against the notes it is handed, rather than against
        // those last rendered. Missing notes count as an empty list, and a match returns no fields
        // to change.
        await this.updateHealthDocument(record, ({ notes }) =>
          notes?.some(isPosted) ? {} : { notes: [...(notes ?? []), note] },
        );
      }

      /**
       * The field starts from addendum.text and then writes back into that same object, so the
       * object passed here must be the draft's own and not a copy.
       */
      renderAddendumMode(addendum: Addendum): ReactNode {
        // While data is being written the field is read-only and cancelling is disabled, so
        // neither the text nor the addendum can change through this form during a save.
        const waiting = this.isWaiting('data');
        return (
          <>
            <TouchableOpacity
              activeOpacity={1}
              focusable={false}
              style={this.style('addendumEditor')}
              onPress={() => this.getReference<TextField>('addendumField')?.focus()}
            >
              <Form fullWidth ref={this.captureReference('addendumForm')}>
                <TextField
                  ref={this.captureReference('addendumField')}
                  field="addendum"
                  testID="chartAddendum"
                  caption={this.langTerm('start_typing_to_add_an_addendum')}
                  labelPosition="placeholder"
                  defaultValue={addendum.text}
                  validate={(text) =>
                    noe(text)
                      ? {
                          type: 'error',
                          message: this.langTerm('enter_valid_answer', {
                            question: this.langTerm('addendum'),
                          }),
                        }
                      : null
                  }
                  multiline
                  hideUnderLine
                  canClear={false}
                  readOnly={waiting}
                  wrapperStyle={this.style('addendumField')}
                  inputStyle={this.style('answerInput', 'addendumInput')}
                  onChange={(text) => {
                    // No setState here, so typing doesn't render the page anew. A null becomes an
                    // empty string, which keeps the trim on saving from failing.
                    addendum.text = String(text ?? '');
                  }}
                />
              </Form>
            </TouchableOpacity>
            <NavigationButtons vertical>
              <Button
                actionable
                eventID="saveAddendum"
                testID="saveAddendum"
                caption={this.langTerm('save_addendum')}
                waiting={waiting}
                onPress={() => this.onSaveAddendum(addendum)}
              />
              <Button
                type="link"
                eventID="cancelAddendum"
                testID="cancelChartAddendum"
                caption={this.langTerm('cancel')}
                disabled={waiting}
                onPress={this.toggleAddendumMode}
              />
            </NavigationButtons>
          </>
        );
      }

      // ---------------------------------------------------------------- the record

      getSignedAtVerbiage({ signed_at, signed_by_user_id }: Visit): string {
        // The signer's own record may not be loaded, so the visit and the document tell whether it was a person.
        const isByPerson = signed_by_user_id || !noe(this.state.healthDocument?.chartSigner);
        // The zone is that of the signer's record; when it isn't loaded, the time is shown by the
        // reader's clock.
        const time = describeTime(signed_at, this.state.signerProvider);
        return isByPerson
          ? `${this.langTerm('chart')} ${this.langTerm('signed')} ${time}`
          : `${this.langTerm('system_auto_signed_on')} ${time}`;
      }

      /**
       * No writer is passed, so this time is shown by the reader's clock, without a zone.
       */
      getCoSignedAtVerbiage({ cosigned_at }: Visit): string {
        return `${this.langTerm('cosigned')} ${describeTime(cosigned_at)}`;
      }

      renderSigner(
        signer: (ChartSignature & Pick<User, 'full_name'>) | null | undefined,
        attestations: readonly ChartEntry[] = [],
      ): ReactNode {
        if (!signer || noe(signer)) return null;
        const name = getNameWithPrefix(signer);
        // Without attestations this joins to an empty string, and the second paragraph is left
        // out.
        const attested = attestations.map((answer) => toShownAnswer(answer)?.value).join('\n');
        return (
          <>
            <AdvancedText style={this.style('text', 'boldText')}>
              {signer.npi ? `${name}, NPI:${signer.npi}` : name}
            </AdvancedText>
            {attested ? <AdvancedText style={this.style('text')}>{attested}</AdvancedText> : null}
          </>
        );
      }

      renderSignature(): ReactNode {
        const { visit, healthDocument } = this.state;
        if (!visit?.signed_at) return null;
        return (
          <View style={this.style('block')} testID="chartSignature">
            <AdvancedText style={this.style('smallCaption')}>{this.getSignedAtVerbiage(visit)}</AdvancedText>
            {this.renderSigner(healthDocument?.chartSigner, listAttested(healthDocument, 'signature'))}
          </View>
        );
      }

      renderCosignature(): ReactNode {
        const { visit, healthDocument } = this.state;
        // A cosignature shows only beneath a signature, so both times are required.
        if (!visit?.signed_at || !visit.cosigned_at) return null;
        return (
          <View style={this.style('block')} testID="chartCosignature">
            <AdvancedText style={this.style('smallCaption')}>
              {this.getCoSignedAtVerbiage(visit)}
            </AdvancedText>
            {this.renderSigner(healthDocument?.chartCoSigner, listAttested(healthDocument, 'cosignature'))}
          </View>
        );
      }

      renderNotes(): ReactNode {
        // Empty entries in the list are dropped first, since the rendering below reads fields of
        // each note.
        const notes = this.state.healthDocument?.notes?.filter(Boolean) ?? [];
        if (notes.length === 0) return null;
        return (
          <View testID="chartAddenda">
            <AdvancedText role="heading" style={this.style('block', 'sectionTitle')}>
              {this.langTerm('addendum')}
            </AdvancedText>
            {notes.map((note) => {
              // Serves twice: its time zone dates the note, and it stands in as the signer when
              // the note carries no signature of its own.
              const author = this.getStore(({ state, selectors }) => selectors.getUser(state, note.user_id));
              return (
                <View key={`${note.user_id} ${note.posted_at}`} style={this.style('block')}>
                  {note.posted_at && (
                    <AdvancedText style={this.style('smallCaption')}>
                      {describeTime(note.posted_at, author)}
                    </AdvancedText>
                  )}
                  {this.renderSigner(noe(note.signature) ? author : note.signature)}
                  <AdvancedText style={this.style('text')}>{note.text}</AdvancedText>
                </View>
              );
            })}
          </View>
        );
      }
    },
);
