/*
 * Defines the gallery's entry page, a base page that remembers choices, and the factory that makes
 * the other pages. Each call of the factory appends a name to a module-level list, which the links
 * at the top and the `next` routes read, so the order of the calls is the order of the pages.
 * State comes in through `resolveState`, from link parameters or remembered values, and goes out
 * through `setState`, which also writes the changes to the application's `pageData` under the
 * selected component.
 */
import type { ReactNode } from 'react';
import { BasePage } from '@/app/chrome';
import { Button, ContainerView, type PagerProps } from '@/app/kit';
import { componentFactory, type ResolveContext, type StyleSheet, type Values } from '@/framework';
import { computedRoute, type RouteDeclarations } from '@/navigation';
import type { User } from '@/store';
import { extend, noe, prettify, set } from '@/utils';
import { Catalogue } from '../catalogue';
import { demoStyles } from './demo-styles';

/** What the buttons above a component have set. All entries share it. */
interface DemoChoices {
  showIcons?: boolean;
  showCaptions?: boolean;
  pagerBarPlacement?: PagerProps['pagerBarPlacement'];
  showNoInsurance?: boolean;
  columns?: number;
  viewOnly?: boolean;
  reviewState?: boolean;
}

export interface DemoState extends DemoChoices {
  currentUser?: User;
  filter?: string;
  selectedComponent?: string;
}

const ENTRY_PAGE = 'ComponentDemoPage';
/** A list of fields is drawn anew once the typing of its filter pauses. */
const FILTER_DELAY_MS = 250;

/** The pages that follow the entry page, in their order. */
const pageNames: string[] = [];

/**
 * An index past the last page leads back to the entry page, which closes the circle.
 */
const pageAt = (index: number) => computedRoute({ page: pageNames[index] ?? ENTRY_PAGE });

/** Where the gallery begins, with the catalogue of controls, and what all its pages stand on. */
export const ComponentDemoPage = componentFactory(
  ENTRY_PAGE,
  ({ Parent }) =>
    class ComponentDemoPage extends Parent<object, DemoState> {
      static override styleSheet: StyleSheet = demoStyles;
      static navigation: RouteDeclarations = {
        demo: {
          area: 'demo',
          title: 'Component Demo',
          firstInFlow: true,
          authorizationRequired: false,
          // A function, since `pageNames` is still empty while this module loads.
          next: () => pageAt(0),
        },
      };

      /** What the page has remembered under that name. Outside debug mode that is nothing. */
      getDeveloperSessionFieldValue<T>(name: string, fallback?: T): T | undefined {
        // Looks under `demo/MiscDemoPage` first, then under plain `MiscDemoPage`, the form that
        // `_remember` writes. Without a flow and page in the route the answer is `undefined`, not
        // the fallback.
        const { flow, page } = this.props.routeInfo ?? {};
        if (!flow || !page) return undefined;
        const value =
          this.getDeveloperSessionProp(`pageData.${flow}/${page}.${name}`) ??
          this.getDeveloperSessionProp(`pageData.${page}.${name}`);
        return noe(value) ? fallback : (value as T);
      }

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        // A link's parameter may have become a number.
        const initial = (name: string) =>
          String(state.ui.intentParams[name] ?? '') || this.getDeveloperSessionFieldValue<string>(name);
        // A link's parameter wins over the remembered name, and an empty one counts as absent. The
        // name is needed first because the remembered choices are stored under it.
        const selectedComponent = initial('component');
        const remembered = this.getDeveloperSessionFieldValue<DemoChoices>(
          `componentState.${selectedComponent}`,
          {},
        );
        // `filter` and `selectedComponent` come after the remembered values, since `setState`
        // stores those keys among them as well, and they would otherwise replace the link's.
        return this.own(super.resolveState(context), {
          ...this.getState({ ...remembered, filter: initial('filter'), selectedComponent }),
          currentUser: selectors.getCurrentUser(state),
        });
      }

      override renderPageHeaderBar() {
        return null;
      }

      /**
       * Lists the entry page and then the others in order, with the current one disabled.
       * `ColorDemoPage` gets the caption `Color`.
       */
      renderPageLinks(): ReactNode {
        return (
          <ContainerView style={this.style('pageLinks')}>
            {[ENTRY_PAGE, ...pageNames].map((page) => (
              <Button
                key={page}
                type="link"
                style={this.style('pageLink')}
                internalContainerStyle={this.style('pageLink')}
                caption={page.replace('DemoPage', '')}
                testID={`to${page}`}
                disabled={page === this.props.routeInfo?.page}
                onPress={() => this.navigateTo(computedRoute({ flow: 'demo', page }))}
              />
            ))}
          </ContainerView>
        );
      }

      /**
       * Pages made by the factory replace this and keep the frame that `render` draws around it.
       */
      renderDemo(): ReactNode {
        return <Catalogue />;
      }

      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle', 'defaultPadding')}>
            {this.renderPageLinks()}
            <ContainerView style={this.style('pageContentContainer')}>{this.renderDemo()}</ContainerView>
          </ContainerView>,
        );
      }
    },
  { parent: BasePage },
);

/** A page that notes what a developer chooses on it in the application's page data. */
const DemoBasePage = componentFactory(
  'DemoBasePage',
  ({ Parent }) =>
    class DemoBasePage extends Parent {
      /** The entry that was drawn last. */
      declare _selectedComponent?: string;

      override componentMounting() {
        super.componentMounting();
        // Puts the page in the global `demo`, within reach of a console; the page mounted last
        // holds the name.
        Object.assign(globalThis, { demo: this });
      }

      /**
       * Sets the path in a fresh object built from the application's `pageData`, then hands that
       * object over whole. Without an application nothing is kept.
       */
      _remember(path: string, value: unknown): void {
        const app = this.getApp();
        const pageData = extend<Record<string, unknown>>(true, {}, app?.getState('pageData'));
        app?.setStatePassive({ pageData: set(pageData, path, value) });
      }

      updateFilter(text: unknown): void {
        const filter = String(text ?? '');
        const update = () => {
          this._remember('FieldDemoPage.filter', filter);
          this.setState({ filter });
        };
        this.delay(update, FILTER_DELAY_MS, 'updateFilter');
      }

      updateSelectedComponent(name: unknown): void {
        const selectedComponent = String(name);
        // The page name in the path is written out, and must equal the one that the reading page
        // has in its route.
        this._remember('MiscDemoPage.component', selectedComponent);
        this.setState({ selectedComponent });
      }

      /** Only what was set is remembered: the rest of the state holds the signed-in person. */
      override setState(changes: DemoState): void {
        super.setState<{ [K in keyof DemoState]: DemoState[K] }>(changes);
        const { selectedComponent } = this.state;
        // Choices are kept by component, so without one there is no place for them.
        if (!selectedComponent) return;
        // Choosing one column for `InsuranceForm` stores 1 under
        // `MiscDemoPage.componentState.InsuranceForm.columns`, where `resolveState` of that page
        // looks for it.
        for (const [key, value] of Object.entries(changes))
          this._remember(`MiscDemoPage.componentState.${selectedComponent}.${key}`, value);
      }
    },
  { parent: ComponentDemoPage },
);

/**
 * The type of `this` in gallery entries and in the render functions given to the factory below.
 */
export type DemoPage = InstanceType<typeof DemoBasePage>;

/** Makes a page of the gallery, which follows those made before: "color" gives `ColorDemoPage`. */
export function componentDemoPageFactory(
  name: string,
  render: (this: DemoPage) => ReactNode,
  styleSheet: StyleSheet = demoStyles,
) {
  const pageName = `${prettify(name)}DemoPage`;
  // `push` returns the new length, which is the index of the page made next: the first page gets
  // 1.
  const nextIndex = pageNames.push(pageName);
  return componentFactory(
    pageName,
    ({ Parent }) =>
      class extends Parent {
        static override styleSheet = styleSheet;
        static override navigation: RouteDeclarations = {
          demo: {
            area: 'demo',
            title: `${prettify(name)} Demo`,
            authorizationRequired: false,
            next: () => pageAt(nextIndex),
          },
        };

        override renderDemo(): ReactNode {
          // Passes the page as `this`, so `render` must be a `function` to use it; an arrow
          // function would ignore it.
          return render.call(this);
        }
      },
    { parent: DemoBasePage },
  );
}
