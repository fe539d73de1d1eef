import type { ReactElement } from 'react';
import { Slate } from '@/app/kit';
import {
  type ComponentClass,
  componentFactory,
  type Handler,
  type LayoutContext,
  type RouteInfo,
  type StyleInput,
  type Values,
} from '@/framework';
import { registerPage } from '@/navigation';
import { isPlainObject } from '@/utils';
import { HeaderBar } from '../../header-bar/header-bar';
import { sceneStyles } from './scene-styles';

/** What a page tells its header bar. */
export interface HeaderBarProps {
  id?: string;
  routeInfo?: RouteInfo;
  title?: string;
  back?: boolean;
  sideMenu?: boolean;
  /** Asked before the way back; false stays. */
  onBack?: Handler<{ event: unknown }>;
  onCancel?: Handler;
  theme?: 'default' | 'large';
  hideHeaderActions?: boolean;
  disableBackground?: boolean;
  stepsHaveNumbers?: boolean;
  containerStyle?: StyleInput;
  headerContainerStyle?: StyleInput;
  stepsContainerStyle?: StyleInput;
  backgroundContainerStyle?: StyleInput;
  backgroundImageStyle?: StyleInput;
  backgroundGradientStyle?: StyleInput;
}

/** The root class of every page: enters it in the route table, and draws its header bar. */
export const Scene = componentFactory(
  'Scene',
  ({ Parent }) =>
    class Scene extends Parent<{ routeInfo?: RouteInfo }> {
      static override styleSheet = sceneStyles;

      static _componentFactoryHook<C extends ComponentClass>(Page: C): C {
        return registerPage(Page);
      }

      override provideContext(): Values {
        return { ...super.provideContext(), currentMasterLayoutContext: 'page' };
      }

      /** From the moment that another page takes over, not only once this one is out of sight. */
      override hasLeft(): boolean {
        const newest = this.getNavigator()?.getNewestPageID();
        return super.hasLeft() || (newest !== undefined && newest !== this.props.id);
      }

      /** A page holds its own changes back, too, while one slides in. */
      override areUpdatesFrozen() {
        return super.areUpdatesFrozen() || this.getNavigator()?.stateUpdatesAreFrozen(this) === true;
      }

      override getLayoutContext(value: LayoutContext): unknown {
        if (isPlainObject(value) && Object.hasOwn(value, 'page')) return value.page;
        return super.getLayoutContext(value);
      }

      override getPageHeaderProps(...overrides: Parameters<Slate['getPageHeaderProps']>) {
        const { routeInfo } = this.props;
        // The navigation service works out a title that depends on where the person is.
        const pageTitle =
          typeof routeInfo?.title === 'function'
            ? this.getNavigationService()?.getPageCaption(routeInfo)
            : undefined;
        return super.getPageHeaderProps({ pageTitle: this.props.pageTitle ?? pageTitle }, ...overrides);
      }

      renderPageHeaderBar(props?: Partial<HeaderBarProps>): ReactElement | null {
        const { routeInfo } = this.props;
        const navigation = this.getNavigationService();
        if (!navigation || !routeInfo) return null;
        const title = navigation.getPageCaption(routeInfo);
        if (this.isMobileView && !title) return null;
        const id = `HeaderBar/${routeInfo.id}`;
        return (
          <HeaderBar
            key={id}
            id={id}
            back={navigation.canNavigateBack() && !this.isWaiting('transition')}
            title={title}
            sideMenu={navigation.pageHasSideMenu(routeInfo)}
            routeInfo={routeInfo}
            {...props}
          />
        );
      }
    },
  { parent: Slate },
);
export type Scene = InstanceType<typeof Scene>;
