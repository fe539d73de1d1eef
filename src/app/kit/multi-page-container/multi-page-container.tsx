/*
 * Clones each child page with the props that fit it into a column, then sets the pages in a
 * wrapping row with optional lines between them. The render method decides on widths and lines by
 * a page's index, and _renderPage supplies the props and reports the page's instance through
 * pageRef. What pageProps holds goes to each page alike.
 */
import { Children, cloneElement, Fragment, isValidElement, type ReactElement, type ReactNode } from 'react';
import { componentFactory, type RouteInfo, type StyleInput } from '@/framework';
import { ContainerView } from '../container-view/container-view';
import { multiPageContainerStyles } from './multi-page-container-styles';

export interface MultiPageContainerProps {
  /** Pages beside each other. */
  columns?: number;
  pageProps?: {
    /** Told of each page as it mounts, with the name of its class. */
    pageRef?(page: object, name: string): unknown;
    [property: string]: unknown;
  };
  /**
   * Passed on to each page, unless pageProps has a routeInfo of its own.
   */
  routeInfo?: RouteInfo;
  /** A list has a style for each page. */
  pageContainerStyle?: StyleInput;
  /** False: no lines between the pages. */
  pageBorders?: boolean;
  style?: StyleInput;
  children?: ReactNode;
}

/** Shows several pages side by side, each fitted into its column. */
export const MultiPageContainer = componentFactory(
  'MultiPageContainer',
  ({ Parent }) =>
    class MultiPageContainer extends Parent<MultiPageContainerProps> {
      static override styleSheet = multiPageContainerStyles;

      _renderPage(page: ReactNode): ReactNode {
        // Text among the children has no props to set and is shown as it is.
        if (!isValidElement(page)) return page;
        // pageRef is taken out here so that it doesn't reach the page as a prop.
        const { routeInfo, pageProps: { pageRef, ...pageProps } = {} } = this.props;
        return cloneElement(page as ReactElement<Record<string, unknown>>, {
          routeInfo,
          removeContexts: { pageButtons: true },
          basePageContainerStyle: this.style('pageRootContainer'),
          mainColumnStyle: this.style('mainColumn'),
          mainContextRoot: this.style('mainContext'),
          ...pageProps,
          // React calls this with null when the page goes, which isn't reported. The function is
          // new on each render, so React calls it again after a new render, and pageRef must bear
          // being told of the same page twice. Standing after pageProps, it also wins over a ref
          // given there.
          ref: (instance: object | null) => {
            const Page = instance?.constructor as { displayName?: string; name: string } | undefined;
            if (instance && Page) pageRef?.call(this, instance, Page.displayName ?? Page.name);
          },
        });
      }

      override render(children?: ReactNode) {
        // Two columns get a basis of 49% each; the 2% left over gives the lines room, so that the
        // second page doesn't wrap. With four pages, lines stand before index 1 and 3, but not
        // before 2, which begins a row. With one column index % 1 is 0, so no line is drawn.
        // Children.toArray drops null and false, so indexes, also those into a list of page
        // styles, count only the children that are left.
        const { columns = 1, pageContainerStyle, pageBorders, style } = this.props;
        return (
          <ContainerView className={this.getRootClassName()} style={this.style('container', style)}>
            {Children.toArray(children).map((page, index) => (
              <Fragment key={isValidElement(page) ? page.key : index}>
                {pageBorders !== false && index % columns !== 0 && (
                  <ContainerView style={this.style('pageBorder')} />
                )}
                <ContainerView
                  style={this.style(
                    'page',
                    Array.isArray(pageContainerStyle) ? pageContainerStyle[index] : pageContainerStyle,
                    { flexBasis: `${98 / columns}%` },
                  )}
                >
                  {this._renderPage(page)}
                </ContainerView>
              </Fragment>
            ))}
          </ContainerView>
        );
      }
    },
);
export type MultiPageContainer = InstanceType<typeof MultiPageContainer>;
