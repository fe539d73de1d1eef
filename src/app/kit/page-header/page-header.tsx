/*
 * Draws a page's title block from props: an icon, a title and a description, or the given children
 * in their place. Title and description take the same path: getTextFromProp turns the many
 * accepted forms into a list of line records, and renderText draws one text for each line that has
 * a place in the current layout. The title can move to a row above the block, with a back button
 * beside it. A description given as a function skips this path and draws itself.
 */
import type { ReactNode } from 'react';
import { componentFactory, type LayoutContext, type StyleInput } from '@/framework';
import type { TermKey } from '@/language';
import { isPlainObject, noe } from '@/utils';
import { AdvancedText, type AdvancedTextProps } from '../advanced-text/advanced-text';
import { Button } from '../button/button';
import { ContainerView } from '../container-view/container-view';
import { Icon } from '../icon/icon';
import { pageHeaderStyles } from './page-header-styles';

/** One line of a title or a description. */
export interface HeaderTextItem {
  text: ReactNode;
  /** Names the text in its place. */
  term?: TermKey;
  /**
   * A function is called for each drawn line, with the finished record, its term and full stop
   * already worked in, and the line's index.
   */
  textStyle?: StyleInput | ((item: HeaderTextItem, index: number) => StyleInput);
  /**
   * When set, it replaces what `browser` and `mobile` say.
   */
  layoutContext?: LayoutContext;
  /** False keeps the line off that layout. */
  browser?: boolean;
  mobile?: boolean;
  /**
   * Further values go to langTerm together with the record, for a term that takes parameters.
   */
  [param: string]: unknown;
}

/** A text of one or several lines, a term, a list of them, or a function that answers one of these. */
type HeaderText =
  | ReactNode
  | Partial<HeaderTextItem>
  | readonly (ReactNode | Partial<HeaderTextItem>)[]
  | ((...args: never[]) => unknown);

type HeaderTextProps = Omit<Partial<AdvancedTextProps>, 'ref'> & {
  /** Leaves out the full stop. */
  skipFormatting?: boolean;
};

export interface PageHeaderProps {
  /**
   * Takes precedence over the title passed to renderPageTitleText. Its lines never get a full
   * stop.
   */
  pageTitle?: HeaderText;
  pageTitleStyle?: StyleInput;
  pageTitleProps?: HeaderTextProps;
  /** A function draws the description itself. */
  pageDescription?: HeaderText;
  pageDescriptionStyle?: StyleInput;
  pageDescriptionProps?: HeaderTextProps;
  /**
   * The icon is left out when this is empty, and also when the header has children.
   */
  pageIcon?: string | null;
  pageIconStyle?: StyleInput;
  pageHeaderStyle?: StyleInput;
  /** The title in a row above the header. */
  titleOnTop?: boolean;
  /** With `titleOnTop`: a back button in that row. */
  showBackButton?: boolean;
  layoutContext?: LayoutContext;
  children?: ReactNode;
}

/** The title block of a page. */
export const PageHeader = componentFactory(
  'PageHeader',
  ({ Parent }) =>
    class PageHeader extends Parent<PageHeaderProps> {
      static override styleSheet = pageHeaderStyles;
      static override defaultProps = {
        layoutContext: { browser: 'pageHeader', mobile: 'pageHeader', modal: false },
      };

      /** The value as lines of text, each closed by a full stop unless that is turned off. */
      getTextFromProp(value: unknown, noFullStop = false): HeaderTextItem[] {
        // The function is called without arguments, with the component as `this`, and its answer
        // is treated like a value given directly.
        const given = typeof value === 'function' ? value.call(this) : value;
        if (noe(given)) return [];
        // A single text is cut at its line breaks: "One\r\n\nTwo" becomes "One" and "Two".
        // Anything else becomes a list, flattened by one level, so that a lone record or element
        // is a list of one. Texts inside a list aren't cut.
        const lines = /^(string|number|boolean)$/.test(typeof given)
          ? String(given)
              .split(/[\r\n]+/)
              .map((line) => line.trim())
          : [given].flat();
        // Blank lines and entries such as null or false vanish here, which allows conditional
        // entries in a list.
        return lines.filter(Boolean).map((line: unknown) => {
          // A record is copied, because its text is set below and the caller's object, often a
          // prop, must not change.
          const item: HeaderTextItem = isTextRecord(line) ? { ...line } : { text: line as ReactNode };
          // A term wins over a text given beside it. It is looked up before the full stop is
          // added, so translated lines are closed too.
          if (item.term) item.text = this.langTerm(item.term, item);
          const { text } = item;
          // "Welcome" becomes "Welcome.", while "Ready?" stays. Elements have no last character to
          // look at and are left alone.
          if (!noFullStop && typeof text === 'string' && /[^!.?]$/.test(text)) item.text = `${text}.`;
          return item;
        });
      }

      /**
       * skipFormatting is taken out of the props so that it doesn't reach AdvancedText. It has no
       * effect here by itself: the caller has to pass it on as noFullStop.
       */
      renderText(
        value: unknown,
        style: StyleInput,
        { skipFormatting: _, ...props }: HeaderTextProps = {},
        noFullStop?: boolean,
      ): ReactNode[] {
        return this.getTextFromProp(value, noFullStop).map((item, index) => {
          const { text, textStyle, browser, mobile } = item;
          // Without a layoutContext of its own, a line with `mobile: false` gets { browser: true,
          // mobile: false }; one that says nothing gets true for both.
          const { layoutContext = { browser: browser !== false, mobile: mobile !== false } } = item;
          // A line that belongs to no layout here isn't drawn at all.
          if (this.getLayoutContext(layoutContext) === false) return null;
          // Only the line at index 0 keeps the style's top padding, so the lines of one text stay
          // close together.
          return (
            <AdvancedText
              key={String(index)}
              style={this.style(
                style,
                index > 0 && { paddingTop: 0 },
                typeof textStyle === 'function' ? textStyle(item, index) : textStyle,
              )}
              layoutContext={layoutContext}
              {...props}
            >
              {text}
            </AdvancedText>
          );
        });
      }

      renderPageTitleText(style?: StyleInput, title?: unknown, props?: HeaderTextProps): ReactNode {
        // The argument is a fallback for an undefined prop only: a pageTitle of null counts as
        // given and yields no title.
        const { pageTitle = title } = this.props;
        return this.renderText(pageTitle, this.style('pageTitleText', style), props, true);
      }

      renderPageDescriptionText(
        style?: StyleInput,
        description?: unknown,
        props?: HeaderTextProps,
      ): ReactNode {
        // As with the title, the argument counts only while the prop is undefined.
        const { pageDescription = description } = this.props;
        return this.renderText(
          pageDescription,
          this.style('pageDescriptionText', style),
          props,
          props?.skipFormatting,
        );
      }

      _renderDescription(): ReactNode {
        const { pageDescription, pageDescriptionStyle, pageDescriptionProps } = this.props;
        // Must be checked before the usual path, where getTextFromProp would call the function
        // without arguments and treat its answer as lines of text.
        if (typeof pageDescription !== 'function')
          return this.renderPageDescriptionText(pageDescriptionStyle, undefined, pageDescriptionProps);
        const render = pageDescription as (...args: unknown[]) => ReactNode;
        // The function gets the component both as `this` and as its first argument, so an arrow
        // function can use it too. The style and the props are handed over as they came, for the
        // function to apply.
        return render.call(this, this, pageDescriptionStyle, pageDescriptionProps);
      }

      /**
       * Children replace icon, title and description inside the block, but not the row on top:
       * with titleOnTop the title is drawn even beside children, and without it the children have
       * to bring their own.
       */
      renderPageHeader(children?: ReactNode): ReactNode {
        const { pageTitleStyle, pageTitleProps, pageIcon, pageIconStyle, titleOnTop, showBackButton } =
          this.props;
        // A function, since the title has two possible places and should be built only for the one
        // in use.
        const title = () => this.renderPageTitleText(pageTitleStyle, undefined, pageTitleProps);
        return (
          <>
            {titleOnTop && (
              <ContainerView style={this.style('topContainer')}>
                <ContainerView style={this.style('titleContainer')}>{title()}</ContainerView>
                {showBackButton && (
                  <ContainerView style={this.style('buttonContainer')}>
                    <Button
                      caption={this.langTerm('back')}
                      onPress={() => this.navigateBack()}
                      testID="back"
                    />
                  </ContainerView>
                )}
              </ContainerView>
            )}
            <ContainerView
              className={this.getRootClassName(null, 'container')}
              style={this.style('pageHeader', this.props.pageHeaderStyle)}
            >
              <ContainerView style={this.style('pageHeaderContainer')}>
                {noe(children) ? (
                  <>
                    {!noe(pageIcon) && (
                      <Icon icon={pageIcon} style={this.style('pageHeaderIcon', pageIconStyle)} />
                    )}
                    {!titleOnTop && title()}
                    {this._renderDescription()}
                  </>
                ) : (
                  children
                )}
              </ContainerView>
            </ContainerView>
          </>
        );
      }

      override render(children?: ReactNode) {
        return this.renderPageHeader(children);
      }
    },
);
export type PageHeader = InstanceType<typeof PageHeader>;

/**
 * A React element is an object as well, but carries $$typeof. Taken for a record, it would be
 * spread into one without a text, and the line would come out empty; so it counts as the text
 * itself.
 */
const isTextRecord = (value: unknown): value is HeaderTextItem =>
  isPlainObject(value) && !('$$typeof' in value);
