/*
 * Gives pages their shared behaviour: properties taken from link parameters, analytics, header
 * defaults and the layout. Drawing first sorts the page's children by layout context, giving them
 * class names and styles on the way, and then hands the groups to the mobile or the browser
 * layout. Link parameters come from the store and feed both the properties and the state, so the
 * cache of properties has to be dropped when they change.
 */
import type { ReactElement, ReactNode } from 'react';
import { ContainerView } from '@/app/kit';
import { componentFactory, type ResolveContext, type StyleInput, type Values } from '@/framework';
import type { IntentParams, StoreAction, StoreContext } from '@/store';
import { prettify } from '@/utils';
import { type HeaderBarProps, Scene } from '../scene/scene';
import { basePageStyles } from './base-page-styles';
import { dataFromLink } from './data-from-link';

/** Where an element of a page's content belongs: the main column, a side column, or among the buttons. */
const CONTEXTS = {
  pageButtons: { className: 'pageButtonsContext', style: 'pageButtonsContextRoot' },
  main: { className: 'mainContext', style: 'mainContextRoot' },
  lsb: { className: 'leftSidebarContext', style: 'leftSidebarContextRootStyle' },
  rsb: { className: 'rightSidebarContext', style: 'rightSidebarContextRootStyle' },
} as const;

type ContextName = keyof typeof CONTEXTS;
/**
 * A context that no child belongs to is absent, and the layouts have to allow for that.
 */
export type PageContexts = Partial<Record<ContextName, ReactElement>>;

/**
 * Has one style property per context, named like the style sheet's entry, so a host can add to
 * `mainContextRoot` under that same name.
 */
export interface BasePageProps extends Partial<Record<(typeof CONTEXTS)[ContextName]['style'], StyleInput>> {
  /** Layout contexts that are left out, by name. */
  removeContexts?: Readonly<Record<string, boolean | undefined>>;
  basePageContainerStyle?: StyleInput;
  mainContainerStyle?: StyleInput;
  leftColumnStyle?: StyleInput;
  mainColumnStyle?: StyleInput;
  rightColumnStyle?: StyleInput;
  /** The page scrolls its own parts instead of as a whole. */
  disableSceneScrolling?: boolean;
  /** No room is made for the on-screen keyboard. */
  disableKeyboardMargin?: boolean;
  children?: ReactNode;
}

export interface BasePageState {
  /**
   * A copy of the store's value in the state, so that a new link reaches a page that is already
   * shown.
   */
  intentParams: IntentParams;
  pageReferences: unknown;
}

/** The class that every page descends from. */
export const BasePage = componentFactory(
  'BasePage',
  ({ Parent }) =>
    class BasePage extends Parent<BasePageProps, BasePageState> {
      static override styleSheet = basePageStyles;

      /** The parameters of a link that the properties were last made with. */
      declare _linkParams?: IntentParams;

      override resolveProps(...args: Parameters<Scene['resolveProps']>): this['props'] {
        const params = this.getStore()?.getState().ui.intentParams;
        // Remembers exactly the object that the properties are made from;
        // `shouldClearInternalPropsCache` compares against it later.
        Object.defineProperty(this, '_linkParams', { value: params, writable: true });
        // Data from the link lies underneath: if both the link and the resolved properties have a
        // key, the resolved one wins.
        return { ...dataFromLink(params), ...super.resolveProps(...args) } as this['props'];
      }

      override shouldClearInternalPropsCache() {
        const isOutdated = super.shouldClearInternalPropsCache();
        // Compares by identity, not by content. A new parameters object in the store clears the
        // cache even if its fields are equal, and one changed in place would go unnoticed.
        return isOutdated || this._linkParams !== this.getStore()?.getState().ui.intentParams;
      }

      override resolveState(context: ResolveContext<BasePageProps>): Values {
        return this.own(super.resolveState(context), {
          ...this.getState({ pageReferences: null }),
          intentParams: context.state.ui.intentParams,
        });
      }

      /** What most base pages give their main column, unless the page's host gives its own. */
      getColumnStyles(): Pick<BasePageProps, 'mainColumnStyle' | 'mainContextRoot'> {
        return { mainColumnStyle: this.style('mainColumn'), mainContextRoot: this.style('pageStyle') };
      }

      override componentMounted() {
        super.componentMounted();
        this.triggerAnalyticsPage();
      }

      override async doNavigation(...args: Parameters<Scene['doNavigation']>): Promise<unknown> {
        // Navigation is started but not awaited, so the analytics call does not wait for its end.
        // Its result, or its failure, still reaches the caller through the returned promise.
        const navigation = super.doNavigation(...args);
        this.triggerAnalyticsPage();
        return navigation;
      }

      logout(options?: Parameters<Scene['userLogout']>[0]): unknown {
        return this.userLogout(options);
      }

      /** A line break for texts that are put together. */
      br(): string {
        return this.isMobilePlatform ? '\n' : '<br />';
      }

      /** Dispatches the store's action of that name. */
      changeStoreValue(action: keyof StoreContext['actions'], value: unknown): unknown {
        // The name picks the action creator, which is called with the value, and its result is
        // dispatched. The value is not checked against what that action expects.
        return this.getStore(({ actions, dispatch }) =>
          dispatch((actions[action] as (value: unknown) => StoreAction)(value)),
        );
      }

      override renderPageHeaderBar(props?: Partial<HeaderBarProps>) {
        return super.renderPageHeaderBar({
          headerContainerStyle: { backgroundColor: 'transparent' },
          stepsContainerStyle: { backgroundColor: 'transparent' },
          backgroundContainerStyle: this.style('pageBackgroundContainerStyle'),
          ...props,
        });
      }

      /** Stands behind the page's content. */
      renderPageBackgroundImage(): ReactNode {
        return null;
      }

      /**
       * Draws just the main context, with the background before it so that it lies behind.
       */
      layoutMobile({ main }: PageContexts): ReactNode {
        return (
          <ContainerView
            className={this.getRootClassName()}
            style={this.style('pageRootContainer', 'pageStyle')}
          >
            {this.renderPageBackgroundImage()}
            {main}
          </ContainerView>
        );
      }

      layoutBrowser(contexts: PageContexts): ReactNode {
        const { props } = this;
        const { flow, page } = props.routeInfo ?? {};
        // Gives nothing for a context that is empty or removed, so no blank column takes up room.
        // The role also names the host's style property: "leftColumn" reads `leftColumnStyle`.
        const column = (name: ContextName, role: 'leftColumn' | 'mainColumn' | 'rightColumn') =>
          contexts[name] &&
          !props.removeContexts?.[name] && (
            <ContainerView
              className={this.getClassName(null, role)}
              style={this.style(role, props[`${role}Style`])}
            >
              {contexts[name]}
            </ContainerView>
          );
        // Turns flow and page into class names. Spaces are taken out because one inside a name
        // would split it into two classes.
        const place = [flow, page].map((name) => prettify(name, true).replaceAll(' ', ''));
        return (
          <ContainerView className={this.getRootClassName()} style={this.style('basePage')}>
            <ContainerView
              className={this.getClassName(null, 'container', place)}
              style={this.style('pageRootContainer', 'basePageContainer', props.basePageContainerStyle)}
            >
              {this.renderPageBackgroundImage()}
              <ContainerView style={this.style('mainContainer', props.mainContainerStyle)}>
                {column('lsb', 'leftColumn')}
                {column('main', 'mainColumn')}
                {column('rsb', 'rightColumn')}
              </ContainerView>
            </ContainerView>
          </ContainerView>
        );
      }

      override render(children?: ReactNode): ReactNode {
        const { props } = this;
        const { contexts } = this.processElements(this.getChildren(children), {
          removeContexts: props.removeContexts,
          // Returning null leaves an element without a known context as it is. The others get
          // their context's class and style.
          getElementProps: (_, elementProps) => {
            const { context } = this.getElementLayoutContext({}, elementProps);
            // Asks for own keys, since a plain lookup would also find inherited names such as
            // "constructor". A missing context becomes the text "undefined", which is no key
            // either.
            const found = Object.hasOwn(CONTEXTS, String(context)) && CONTEXTS[context as ContextName];
            if (!found) return null;
            const { className, style } = found;
            return {
              className: [elementProps.className, this.getClassName(null, className)]
                .filter(Boolean)
                .join(' '),
              style: this.style(style, props[style], elementProps.style as StyleInput),
            };
          },
        });
        // The choice depends on the width of the view, not on the platform, unlike the line break
        // in `br`.
        return super.render(this.isMobileView ? this.layoutMobile(contexts) : this.layoutBrowser(contexts));
      }
    },
  { parent: Scene },
);
export type BasePage = InstanceType<typeof BasePage>;
