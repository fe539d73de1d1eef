/*
 * Draws one accepted agreement as a line of cells, with a link that opens its text in a modal. The
 * agreement comes in through the props, while its practice is looked up in the store by
 * `practice_id`. Line and modal share `getName` and `_formatTime`, so both treat a missing name or
 * date alike.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, Link, VerbiageView } from '@/app/kit';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import type { Practice, TermsAgreement } from '@/store';
import { agreementsStyles } from './agreements-styles';

interface AgreementRowProps {
  agreement: TermsAgreement;
  index?: number;
}

/** When, with which practice and to what the account's holder agreed. */
export const AgreementRow = componentFactory(
  'AgreementRow',
  ({ Parent }) =>
    class AgreementRow extends Parent<AgreementRowProps, { practice: Practice | undefined }> {
      static override styleSheet = agreementsStyles;

      override resolveState(context: ResolveContext<AgreementRowProps>): Values {
        const { state, selectors, props } = context;
        return this.own(super.resolveState(context), {
          practice: selectors.getPractice(state, props.agreement.practice_id),
        });
      }

      getName(): string {
        const name = this.props.agreement.friendly_terms_name ?? '';
        // A run of white space becomes one underscore: "Terms of Use" gives `terms_of_use`.
        // Without a name the key is empty.
        const key = name.replace(/\s+/g, '_').toLowerCase();
        return this.computedTerm([key, name], key === 'rareze_agreements' ? undefined : '{^^term}');
      }

      /** Empty for an agreement without a date, which would read as the present. */
      _formatTime(format: string): string {
        const { created_at } = this.props.agreement;
        // `local` puts the moment into the time zone of the device.
        return created_at ? moment(created_at).local().format(format) : '';
      }

      /**
       * Practice and time are joined by a line break after absent ones are dropped, so an
       * agreement that lacks either leaves no blank line.
       */
      viewAgreement(): void {
        // `VerbiageView` is given CSS rather than a style of this component, so the size is handed
        // over as a bare value.
        const fontSize = this.styleProp<number>('FONT_SIZE_SMALL');
        this.showAlertModal({
          title: this.getName(),
          closeButton: true,
          buttons: [{ caption: this.langTerm('close'), testID: 'alertModalConfirm', actionable: true }],
          children: (
            <ContainerView style={this.style('terms')}>
              <AdvancedText style={this.style('description')}>
                {[this.state.practice?.name, this._formatTime('ll - LT')].filter(Boolean).join('\n')}
              </AdvancedText>
              <VerbiageView
                verbiage={this.props.agreement.content}
                scrollEnabled={false}
                autoHeight
                webviewCSS={{ 'html,body,*': { fontSize, textAlign: 'center' } }}
              />
            </ContainerView>
          ),
        });
      }

      override render(): ReactNode {
        // The keys double as the names of the column styles, and their order is that of `COLUMNS`
        // in the panel's header. A change to one needs the same change in the other.
        const cells = {
          date: this._formatTime('ll'),
          time: this._formatTime('LT'),
          practice_name: this.state.practice?.name,
          agreement_name: this.getName(),
        };
        // The link's test ID ends in the index, `viewAgreement0` for the first row, and has no
        // ending when no index is given.
        return (
          <ContainerView style={this.style('line')}>
            {Object.entries(cells).map(([column, text]) => (
              <AdvancedText key={column} style={this.style('text', 'cell', column)}>
                {text}
              </AdvancedText>
            ))}
            <ContainerView style={this.style('action')}>
              <Link
                caption={this.langTerm('view')}
                eventID="viewAgreement"
                testID={`viewAgreement${this.props.index ?? ''}`}
                onPress={this.viewAgreement}
              />
            </ContainerView>
          </ContainerView>
        );
      }
    },
);
