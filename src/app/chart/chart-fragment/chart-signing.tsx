/*
 * Saves a chart on request, and signs or cosigns it after a confirmation. A signature goes first
 * into the chart document through the draft, then to the visit through the service, and last into
 * the stored visit, so a refused document stops the rest. What is signed is fixed before the
 * question opens and passed along, while `this.state` may move on to another visit. The provider's
 * membership is loaded apart, by visit type and user, and decides who gets the cosigner's
 * questions or the box that requests a cosignature.
 */
import type { ReactNode } from 'react';
import { writeOnce } from '@/api';
import { CheckBoxField } from '@/app/kit';
import { mixinFactory, View } from '@/framework';
import { holdSession } from '@/platform';
import {
  type AttestationType,
  type ID,
  isProviderUser,
  isVisitSigned,
  type User,
  type Visit,
  type VisitType,
} from '@/store';
import { type Basis, listAttestations, signatureEdit } from '../document/chart-document';
import type { ChartDraft } from '../document/chart-draft';
import type { Chart, ChartFragmentProps, ChartState } from './chart-types';

/** What a signature is for. It is fixed when the question is asked, since the screen may show another visit later. */
interface Signing {
  visit: Visit;
  user: User;
  draft: ChartDraft;
  basis: Basis;
}

/**
 * The keys are action names: 'signChart' runs `signChartAction`, so a key and its method have to
 * be renamed together. `title` and `message` are language terms, and `callback` is the prop called
 * after success.
 */
const SIGNINGS = {
  signChart: {
    title: 'sign_notes',
    message: 'are_you_sure_you_want_to_sign_your_notes',
    callback: 'onSignNow',
  },
  cosignChart: {
    title: 'cosign_notes',
    message: 'are_you_sure_you_want_to_cosign_your_notes',
    callback: 'onCosignNow',
  },
} as const;

/** Saving on request, signing and cosigning. */
export const ChartSigning = mixinFactory(
  'ChartSigning',
  ({ Parent }) =>
    class ChartSigning extends Parent<ChartFragmentProps, ChartState, Chart> {
      override componentMounted() {
        super.componentMounted();
        this._loadMembership();
      }

      /** The membership isn't read at each change of the visit, since its spinner replaces the chart. */
      onStateUpdated_membershipKey() {
        // Until the component is mounted this does nothing, since `componentMounted` makes the
        // first request.
        if (this.isMounted()) this._loadMembership();
      }

      /**
       * The old membership is cleared first, so a role from the last visit type can't count while
       * the new one loads. Without a visit type, or for a user who isn't a provider, it stays
       * null.
       */
      _loadMembership(): void {
        const { visitType, currentUser } = this.state;
        this.setState({ visitMembership: null });
        if (!visitType || !isProviderUser(currentUser)) return;
        // `runNamedAction` has shown the failure.
        this.runNamedAction('getProviderMembership', { visitType, currentUser: currentUser! }).catch(
          () => undefined,
        );
      }

      async getProviderMembershipAction({
        visitType,
        currentUser,
      }: {
        visitType: VisitType;
        currentUser: User;
      }): Promise<void> {
        // The key is kept before the wait and compared after it. An answer for a visit type or
        // user that has changed meanwhile is dropped, or it would overwrite the newer one.
        const { membershipKey } = this.state;
        const answer = await this.rarezeAPI('getVisitTypeMemberships', {
          practiceID: visitType.practice_id,
          visitTypeAndProviderComboIDs: [{ visit_type_id: visitType.id, provider_id: currentUser.id }],
        });
        if (membershipKey !== this.state.membershipKey) return;
        // No membership in the answer gives `{ cosignature: null }`, which can be told from the
        // plain null of a membership that isn't known yet. `isCosigner` is false for both.
        this.setState({ visitMembership: answer?.data.visit_type_memberships?.[0] ?? { cosignature: null } });
      }

      isCosigner(): boolean {
        return this.state.visitMembership?.cosignature === 'is_cosigner';
      }

      /**
       * This doesn't look at `cosigned_at`, so `renderAttestation` checks that itself.
       */
      awaitsOwnCosignature(): boolean {
        const { visit, cosignatureEnabled } = this.state;
        return (
          cosignatureEnabled && this.isCosigner() && isVisitSigned(visit) && Boolean(visit?.requires_cosign)
        );
      }

      /**
       * Callers pass the id and just the fields that change. The rest comes from the store at the
       * moment of the update, not from this component's state, which may hold another visit by
       * then.
       */
      storeVisit(changes: Visit): unknown {
        return this.getStore(({ state, selectors, actions, dispatch }) =>
          dispatch(actions.updateVisits({ ...selectors.getVisit(state, changes.id), ...changes })),
        );
      }

      // ---------------------------------------------------------------- saving

      async onSaveNow(): Promise<void> {
        // An invalid form stops this before anything is written, and the callback waits until
        // `writeChart` has answered true.
        if ((await this.host.isFormValid('chartForm')) && (await this.host.writeChart()))
          this.callProvidedCallback('onSaveNow');
      }

      /**
       * Here an invalid `chartForm` doesn't prevent saving, as it does in `onSaveNow`; only
       * `verifySafeToSave` or a failed write does.
       */
      async onSignLater(): Promise<void> {
        if (!(await this.host.verifySafeToSave()) || !(await this.host.writeChart())) return;
        // Only to mark what signing will need: the notes are saved.
        await this.host.isFormValid('chartForm');
        this.callProvidedCallback('onSaveNow');
        this.callProvidedCallback('onSignLater');
      }

      // ---------------------------------------------------------------- signing

      onSignNow(): Promise<void> {
        return this._askToSign('signChart', ['chartForm', 'signatureAttestationForm']);
      }

      /**
       * The notes' own form isn't validated again for a cosignature, just the cosigner's
       * attestation.
       */
      onCosignNow(): Promise<void> {
        return this._askToSign('cosignChart', ['cosignatureAttestationForm']);
      }

      async _askToSign(action: keyof typeof SIGNINGS, forms: readonly string[]): Promise<void> {
        // The forms are checked in turn and the first invalid one ends it, so with two forms the
        // second isn't checked until the first is valid.
        for (const form of forms) if (!(await this.host.isFormValid(form))) return;
        const { visit, currentUser: user, draft } = this.state;
        if (!visit || !user || !draft?.document) return;
        // What a colleague writes while the question is open hasn't been seen, and isn't signed.
        const signing: Signing = { visit, user, draft, basis: [draft.document] };
        const { title, message, callback } = SIGNINGS[action];
        const sign = async () => {
          // An action that fails counts as not signed, just like a refusal, and both go on to the
          // steps below.
          const isSigned = await holdSession(this.runTransitionAction(action, signing)).catch(() => false);
          if (isSigned) {
            // The callback belongs to the chart on the screen. If another draft has replaced this
            // one during the wait, the signature stands but the callback is left out.
            if (draft === this.state.draft) this.callProvidedCallback(callback);
            return;
          }
          this.host.moveToTop();
          // A colleague's signature may be the reason.
          await this.host.followSignature();
        };
        this.showConfirmModal({
          title: this.langTerm(title),
          message: this.langTerm(message),
          onConfirm: () => void sign(),
        });
      }

      /**
       * When the draft refuses the edit, the visit isn't touched. When the service gives no time
       * of signing, the stored visit stays as it was and the answer is false.
       */
      async signChartAction({ visit, user, draft, basis }: Signing): Promise<boolean> {
        if ((await draft.save(signatureEdit(basis, 'chartSigner', user))) === 'refused') return false;
        const signed_at = await this._signVisit('signed', visit.id, user.id);
        if (signed_at) await this.storeVisit({ id: visit.id, signed_at, signed_by_user_id: user.id });
        return Boolean(signed_at);
      }

      /**
       * Takes the same path as `signChartAction`, but also clears `requires_cosign`, without which
       * `awaitsOwnCosignature` is false.
       */
      async cosignChartAction({ visit, user, draft, basis }: Signing): Promise<boolean> {
        if ((await draft.save(signatureEdit(basis, 'chartCoSigner', user))) === 'refused') return false;
        const cosigned_at = await this._signVisit('cosigned', visit.id, user.id);
        if (cosigned_at)
          await this.storeVisit({
            id: visit.id,
            requires_cosign: false,
            cosigned_at,
            cosigned_by_user_id: user.id,
          });
        return Boolean(cosigned_at);
      }

      /** Signs the visit, and answers when. A lost answer is looked up, or the signed chart would still look open. */
      async _signVisit<Kind extends 'signed' | 'cosigned'>(
        kind: Kind,
        visitID: ID,
        userID: ID,
      ): Promise<Visit[`${Kind}_at`]> {
        const route = kind === 'signed' ? 'signVisit' : 'cosignVisit';
        const answer = await writeOnce<Partial<Visit> | undefined, Visit>(this.getStore(), {
          subject: `signature of ${visitID}`,
          send: () => this.rarezeAPI(route, { visitID }),
          // Only this user's own signature counts as found. With kind 'cosigned' and user 7, a
          // visit whose `cosigned_by_user_id` is 9 gives false.
          find: async () => {
            const visit = (await this.rarezeAPI('getVisit', { visitID }))?.visit;
            // The visit may have been signed by a colleague.
            return visit?.[`${kind}_by_user_id`] === userID && visit;
          },
          isShared: true,
        });
        // The kind picks the field as well, so 'signed' reads `signed_at`. Without an answer this
        // is undefined, which makes the calling action return false.
        return answer?.[`${kind}_at`];
      }

      renderAttestation(type: AttestationType): ReactNode {
        const { visit, currentPractice } = this.state;
        // The signer's questions are due until the visit is signed, though in a view-only chart
        // just for a cosigner. The cosigner's are due from then until `cosigned_at` is set.
        const isDue =
          type === 'signature'
            ? !isVisitSigned(visit) && (!this.props.viewOnly || this.isCosigner())
            : this.awaitsOwnCosignature() && !visit?.cosigned_at;
        if (!isDue) return null;
        // The form's name has to match the one validated before signing: 'signature' gives
        // 'signatureAttestationForm', as in `onSignNow`.
        return this.host.renderQuestions(
          `${type}AttestationForm`,
          this.memoizeWithCacheID(type, listAttestations, currentPractice, type),
        );
      }

      // ---------------------------------------------------------------- asking for a cosignature

      async toggleCosignRequestProp(checked: unknown): Promise<void> {
        const { visit } = this.state;
        // Both sides are made boolean, so an unchecked box and a `requires_cosign` that is
        // undefined are equal and nothing is sent.
        if (!visit || Boolean(checked) === Boolean(visit.requires_cosign)) return;
        const request = { visitID: visit.id, requires_cosign: Boolean(checked) };
        // Taken now, since by the time of a refusal the next patient's box may be shown.
        const box = this.getReference<InstanceType<typeof CheckBoxField>>('cosignRequest');
        const change = () =>
          this.waitOn('cosignRequest', () => this.rarezeAPI('updateRequiresCosign', request)).catch(
            (cause) => {
              // The box returns to the value that the visit had before the request. The error is
              // then thrown on with a translated message, keeping the first one as its cause.
              box?.value(Boolean(visit.requires_cosign));
              throw new Error(this.langTerm('unable_update_cosign'), { cause });
            },
          );
        const answer = await this.attempt('requestCosignature', change).catch(() => undefined);
        // The store takes the value that the service answered with, not the one that was asked
        // for.
        if (answer) await this.storeVisit({ id: visit.id, requires_cosign: answer.requires_cosign });
      }

      renderCoSignCheckbox(): ReactNode {
        const { visit, visitType, visitMembership, cosignatureEnabled } = this.state;
        if (
          isVisitSigned(visit) ||
          !cosignatureEnabled ||
          visitMembership?.cosignature !== 'will_request_cosignature'
        )
          return null;
        return (
          <View style={this.style('cosignRequest')}>
            <CheckBoxField
              ref={this.captureReference('cosignRequest')}
              testID="cosignRequestToggle"
              caption={this.langTerm('request_cosign')}
              value={visit?.requires_cosign === true}
              disabled={!visitType?.can_modify_cosign_request || this.isWaiting('cosignRequest')}
              onChange={this.toggleCosignRequestProp}
            />
          </View>
        );
      }
    },
);
