/*
 * Supplies a patient's visit rows with two shared pieces: the block of texts and the wide desktop
 * row. The row that mixes it in builds the texts first and passes them to `renderWideCard` along
 * with its own controls. Both methods read provider and patient from the row's state.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView } from '@/app/kit';
import { UserAvatar } from '@/app/people';
import { mixinFactory } from '@/framework';
import { getNameWithPrefix, isVisitPaid } from '@/store';
import { PaidCorner } from './paid-corner';
import { VisitRowBase } from './visit-row/visit-row-base';

/** What a patient's coming and past visits look like. */
export const PatientVisitCard = mixinFactory(
  'PatientVisitCard',
  ({ Parent }) =>
    class PatientVisitCard extends Parent {
      /**
       * Expects a date that is already formatted. Without a visit type its line is left out, and
       * the patient's name is added on a phone only, as the wide card has a column for it.
       */
      renderCardTexts(date: string, visitType?: string): ReactNode {
        const { provider, patient } = this.state;
        return (
          <ContainerView style={this.style('cardTexts')}>
            <AdvancedText style={this.style('cardDate')}>{date}</AdvancedText>
            <AdvancedText style={this.style('cardText')}>{getNameWithPrefix(provider)}</AdvancedText>
            {visitType && <AdvancedText style={this.style('cardText')}>{visitType}</AdvancedText>}
            {this.isMobileView && (
              <AdvancedText style={this.style('cardPatient')}>{patient?.full_name}</AdvancedText>
            )}
          </ContainerView>
        );
      }

      /**
       * The paid corner is positioned absolutely, so it takes no room among the columns and an
       * unpaid visit's row lines up with a paid one.
       */
      renderWideCard(texts: ReactNode, controls: ReactNode, avatarID?: string): ReactNode {
        const { provider, patient } = this.state;
        return (
          <ContainerView style={this.style('row', 'classicRow')}>
            {isVisitPaid(this.props.visit) && <PaidCorner />}
            <ContainerView style={this.style('cardPatientColumn')}>
              {this.renderAvatar()}
              <AdvancedText style={this.style('patientName')}>{patient?.full_name}</AdvancedText>
            </ContainerView>
            <UserAvatar user={provider} size="xxmedium" testID={avatarID} />
            {texts}
            {controls}
          </ContainerView>
        );
      }
    },
  { parent: VisitRowBase },
);
