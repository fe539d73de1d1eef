/*
 * Renders one past visit as a compact card on a phone and as a wide row on a desktop. `render`
 * picks the layout and hands it to the base row's own `render`, while the texts and the wide row
 * come from the `PatientVisitCard` mixin. Patient and provider are read from `this.state`, the
 * visit and the flags from the props. The controls belong to the wide row alone; the phone's card
 * ends in a chevron or a spinner.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, Icon, IconButton, LoadingSpinner } from '@/app/kit';
import { UserAvatar } from '@/app/people';
import { componentFactory } from '@/framework';
import { isVisitCanceled } from '@/store';
import { PatientVisitCard } from '../patient-visit-card';
import { VisitRowBase } from '../visit-row/visit-row-base';
import { formatDayAndTime } from '../visit-texts';
import { historyVisitRowStyles } from './history-visit-row-styles';

/** One of a patient's own past visits: when, with whom, and for which member of the family. */
export const HistoryVisitRow = componentFactory(
  'HistoryVisitRow',
  ({ Parent }) =>
    class HistoryVisitRow extends Parent {
      static override styleSheet = historyVisitRowStyles;

      override renderAvatar(): ReactNode {
        return super.renderAvatar(`historyVisitRowUserAvatar-${this.props.index}`);
      }

      /**
       * Shared by the download and the More controls, so that both have the same width and
       * caption.
       */
      _getControlLook() {
        return {
          containerStyle: this.style('control'),
          iconContainerStyle: this.style('controlIcon'),
          captionStyle: this.style('controlCaption'),
        };
      }

      /**
       * One button for both directions: `isSelected` swaps icon and caption between More and Less,
       * while the handler stays the same.
       */
      renderMoreButton(): ReactNode {
        const { isSelected, index } = this.props;
        return (
          <IconButton
            {...this._getControlLook()}
            icon={isSelected ? 'fal-fa-sign-out' : 'fal-fa-ellipsis'}
            caption={this.langTerm(isSelected ? 'less' : 'more')}
            size={this.styleProp<number>('MORE_ROW_ICON_SIZE')}
            testID={`historyVisitRowMoreLess${index}-${this.state.patient?.full_name}`}
            onPress={this.onMore}
          />
        );
      }

      /**
       * There are three outcomes. A canceled visit shows its tag and no download, even if
       * `onDownload` is given; another visit shows the download only if there is a handler for it;
       * More is there in either case. In the download button the later props win, so size and test
       * id are set after the two spreads.
       */
      renderActions(): ReactNode {
        const { visit, index, onDownload } = this.props;
        const isCanceled = isVisitCanceled(visit);
        return (
          <ContainerView style={this.style('controls')}>
            {isCanceled && (
              <ContainerView style={this.style('visitTag', 'redBackgroundColor')}>
                <AdvancedText style={this.style('visitTagText')}>{this.langTerm('canceled')}</AdvancedText>
              </ContainerView>
            )}
            {!isCanceled && onDownload && (
              <IconButton
                {...this._getControlLook()}
                {...this.getDownloadControl()}
                size={this.styleProp<number>('ROW_ICON_SIZE')}
                testID={`historyVisitRowDownload${index}`}
              />
            )}
            {this.renderMoreButton()}
          </ContainerView>
        );
      }

      _renderTexts(): ReactNode {
        // The time of completion comes first, and the cancellation stands in only when that is
        // null or undefined. With both set, the card shows the completion. No visit type is passed
        // on, so the card leaves that line out.
        const { completed_at, canceled_at } = this.props.visit;
        return this.renderCardTexts(formatDayAndTime(completed_at ?? canceled_at, 'MMM D'));
      }

      renderVisitMobile(): ReactNode {
        // `isLoading` swaps the chevron for a spinner in the same place, so the card's other parts
        // stay as they are.
        const { index, isLoading } = this.props;
        return (
          <ContainerView style={this.style('card', 'cardBody')}>
            <UserAvatar
              user={this.state.provider}
              size="xmedium"
              testID={`historyVisitRowProviderAvatarMobile-${index}`}
            />
            {this._renderTexts()}
            <ContainerView>
              {isLoading ? (
                <LoadingSpinner size="tiny" />
              ) : (
                <Icon icon="fal-fa-chevron-right" style={this.style('chevron')} />
              )}
            </ContainerView>
          </ContainerView>
        );
      }

      renderVisitDesktop(): ReactNode {
        // Names the provider's avatar; the patient's gets its own test id in `renderAvatar`, so
        // the two in one row can be told apart.
        const avatarID = `historyVisitRowProviderAvatarDesktop-${this.props.index}`;
        return this.renderWideCard(this._renderTexts(), this.renderActions(), avatarID);
      }

      override render(): ReactNode {
        return super.render(this.isMobileView ? this.renderVisitMobile() : this.renderVisitDesktop());
      }
    },
  { parent: VisitRowBase, mixins: [PatientVisitCard] },
);
