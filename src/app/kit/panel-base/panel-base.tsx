/*
 * Draws a panel and leaves its parts to methods that a subclass can replace. From render the
 * content goes through _renderContent to renderContent, which puts the title, the children and the
 * spinner in that order. _renderTitle settles what the title is before renderTitle draws it.
 */
import type { ReactNode } from 'react';
import { componentFactory, type ResolveContext, type StyleInput, type Values } from '@/framework';
import { formatVerbiageProp } from '@/language';
import type { Visit } from '@/store';
import { noe } from '@/utils';
import { AdvancedText } from '../advanced-text/advanced-text';
import { ContainerView } from '../container-view/container-view';
import { LoadingSpinner } from '../loading-spinner/loading-spinner';
import { panelBaseStyles } from './panel-base-styles';

/**
 * A function is called at drawing time, with the panel as `this`.
 */
type PanelTitle = ReactNode | { term: string } | (() => ReactNode);

export interface PanelBaseProps {
  title?: PanelTitle;
  /** False: shows the content while it waits. */
  showSpinner?: boolean;
  /** Draws nothing. */
  hidden?: boolean;
  children?: ReactNode;
}

export interface PanelTitleOptions {
  title?: PanelTitle;
  textStyle?: StyleInput;
}

export interface PanelContentOptions {
  children?: ReactNode;
  waiting?: boolean;
}

/** The base of the application's panels: a title, its content, and a spinner over both while it waits. */
export const PanelBase = componentFactory(
  'PanelBase',
  ({ Parent }) =>
    class PanelBase extends Parent<PanelBaseProps, { visit?: Visit }> {
      static override styleSheet = panelBaseStyles;
      /**
       * Needed because renderContent tests for a truthy value: left undefined, the spinner would
       * not show.
       */
      static override defaultProps = { showSpinner: true };

      /** Told when the panel is drawn while hidden. */
      onPanelHiddenRender?(): void;

      override formatPropValue(name: string, value: unknown) {
        const result = super.formatPropValue(name, value);
        // Goes over the title alone, after the inherited formatting; other props stay as that left
        // them.
        return name === 'title' ? formatVerbiageProp(result) : result;
      }

      override resolveState(context: ResolveContext<PanelBaseProps>): Values {
        const { state, selectors } = context;
        // The selector is called just when there is a state to read; otherwise `visit` takes the
        // empty value of `state` itself.
        return this.own(super.resolveState(context), {
          visit: state && selectors.getCurrentVisit(state),
        });
      }

      /**
       * A function is replaced by its result before renderTitle gets the options. A title that
       * `noe` finds empty gives null, so no blank line with its padding is left.
       */
      _renderTitle(options: PanelTitleOptions = {}): ReactNode {
        const title = typeof options.title === 'function' ? options.title.call(this) : options.title;
        return noe(title) ? null : this.renderTitle({ ...options, title });
      }

      renderTitle({ title, textStyle }: PanelTitleOptions): ReactNode {
        return (
          <AdvancedText
            className={this.getClassName(null, 'title')}
            style={this.style('titleText', textStyle)}
          >
            {title as ReactNode}
          </AdvancedText>
        );
      }

      renderLoadingSpinner(): ReactNode {
        return (
          <ContainerView style={this.style('loadingSpinnerContainer')}>
            <LoadingSpinner size="large" />
          </ContainerView>
        );
      }

      _renderContent(options: PanelContentOptions): ReactNode {
        return this.renderContent(options);
      }

      /**
       * The spinner is added after the content and doesn't replace it, so the children stay
       * mounted while the panel waits.
       */
      renderContent({ children, waiting }: PanelContentOptions): ReactNode {
        return (
          <>
            {this._renderTitle({ title: this.props.title })}
            {children}
            {waiting && this.props.showSpinner && this.renderLoadingSpinner()}
          </>
        );
      }

      /**
       * Decides on waiting alone; whether a spinner may show is left to showSpinner in
       * renderContent.
       */
      shouldShowWaitingSpinner(): boolean {
        return this.isWaiting('data', 'transition');
      }

      override render(children?: ReactNode): ReactNode {
        // Checked first, so a hidden panel works out neither its title nor its waiting. The hook
        // is optional and runs on each hidden drawing, not just the first.
        if (this.props.hidden) {
          this.onPanelHiddenRender?.();
          return null;
        }
        return (
          <ContainerView className={this.getRootClassName()} style={this.style('container')}>
            {this._renderContent({ children, waiting: this.shouldShowWaitingSpinner() })}
          </ContainerView>
        );
      }
    },
);
/**
 * Lets `PanelBase` name an instance where a type is wanted.
 */
export type PanelBase = InstanceType<typeof PanelBase>;
