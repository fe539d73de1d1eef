/*
 * Provides the base for pages that ask a yes or no question. YesNoField reports an answer to
 * onChange, which passes it to onYes or onNo, and these call the host's callbacks. While the
 * waiting prop is set, a spinner takes the place of the whole question. It is declared for
 * enrollment and account, but as not navigatable itself.
 */
import type { ReactNode } from 'react';
import { ContainerView, Link, LoadingSpinner, PageHeader, YesNoField } from '@/app/kit';
import type { Handler } from '@/framework';
import { pageFactory } from '@/navigation';
import { questionBasePageStyles } from './question-base-styles';

interface QuestionBasePageProps {
  /** Shows only a spinner, with its message. */
  waiting?: boolean;
  loadingMessage?: string;
  onYes?: Handler;
  onNo?: Handler;
  yesCaption?: string;
  noCaption?: string;
  /**
   * Passed on to YesNoField unchanged, like the two captions.
   */
  toggle?: boolean;
  /** The note and the buttons of the insurance question. */
  insuranceButtonStyles?: boolean;
  /** Shows a way back under the answers, on wide views. */
  showBackButton?: boolean;
}

/** A question with two answers. */
pageFactory(
  questionBasePageStyles,
  'QuestionBasePage',
  ({ Parent }) =>
    class QuestionBasePage extends Parent<QuestionBasePageProps> {
      /**
       * A derived page can override this or onNo to act on an answer itself, instead of having a
       * host pass a callback.
       */
      onYes(): unknown {
        return this.callProvidedCallback('onYes');
      }

      onNo(): unknown {
        return this.callProvidedCallback('onNo');
      }

      /**
       * Only a strict true counts as yes. Every other value, such as false, undefined or the
       * string 'true', goes to onNo.
       */
      onChange(answer: unknown): unknown {
        return answer === true ? this.onYes() : this.onNo();
      }

      /** Pages with `insuranceButtonStyles` say something here. */
      renderInsuranceNote(): ReactNode {
        return null;
      }

      /**
       * Draws the header, the insurance note if asked for, the field and the way back. The way
       * back needs three things at once: a view that is not mobile, showBackButton, and a page to
       * return to. The field's waiting mark comes from isWaiting(), so the question stays visible
       * while an answer is being handled.
       */
      _renderQuestion(): ReactNode {
        const { insuranceButtonStyles, showBackButton, yesCaption, noCaption, toggle } = this.props;
        return (
          <>
            <PageHeader {...this.getPageHeaderProps()} />
            {insuranceButtonStyles && this.renderInsuranceNote()}
            <ContainerView style={this.style('buttonContainer')}>
              <YesNoField
                field="answer"
                validate={`required(message:${this.langTerm('please_select_either_yes_or_no')})`}
                wrapperStyle={this.style('yesNoButtonWrapper')}
                containerStyle={this.style(
                  insuranceButtonStyles ? 'insuranceButtonContainer' : 'yesNoButtonContainer',
                )}
                buttonInternalContainerStyle={this.style('pageButton')}
                buttonStyle={insuranceButtonStyles && this.style('insuranceButtons')}
                waiting={this.isWaiting()}
                onChange={this.onChange}
                yesCaption={yesCaption}
                noCaption={noCaption}
                toggle={toggle}
              />
            </ContainerView>
            {!this.isMobileView && showBackButton && this.canNavigateBack() && (
              <ContainerView style={this.style('buttonContainer')}>
                <Link
                  caption={this.langTerm('back')}
                  eventID="back"
                  testID="back"
                  style={this.style('backButton')}
                  onPress={() => this.onBack()}
                />
              </ContainerView>
            )}
          </>
        );
      }

      /**
       * The waiting prop removes the field from the tree altogether, unlike isWaiting(), which
       * only marks it. The outer frame stays the same in both cases.
       */
      override render(): ReactNode {
        const { waiting, loadingMessage } = this.props;
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <ContainerView style={this.style('containerStyle')}>
              {waiting ? (
                <LoadingSpinner
                  size="large"
                  containerStyle={this.style('loaderContainer')}
                  message={loadingMessage}
                />
              ) : (
                this._renderQuestion()
              )}
            </ContainerView>
          </ContainerView>,
        );
      }
    },
  () => ({ enrollment: {}, account: {} }),
  { isNavigatable: false },
);
