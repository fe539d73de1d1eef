import type { DataStore, SessionChanges } from '@/store';
import type { Component } from '../core';
import { ComponentLayout } from './component-layout';
import type { RouteRequest, RouteTarget } from './services';

interface Place {
  hasLeft(): boolean;
}

/**
 * Where a component stands: the page, dialog or side bar tab that it belongs to. Once the person has gone on from
 * there, a late answer no longer leads them anywhere, nor changes who or what they work with. What must do so all
 * the same, on purpose, asks the application: `this.getApp()?.navigateTo(…)`.
 */
export class ComponentPlace<P = {}, S = {}> extends ComponentLayout<P, S> {
  /** Who was signed in as this first asked the service for something. */
  _accountID?: number;

  /** The page, dialog or side bar tab that this belongs to; in the chrome around them, the component itself. */
  getPlace(): Place {
    return (this.context.place as Place | undefined) ?? this;
  }

  /** True once that has gone. */
  hasLeft(): boolean {
    const place = this.getPlace();
    return place === this ? !this.canUpdateState() : place.hasLeft();
  }

  /** True once somebody else has signed in: what is left of this work would be done, and told, in their name. */
  isForFormerAccount(): boolean {
    const accountID = (this.getStore() as DataStore | undefined)?.getState().data.session.masterUserID;
    if (!accountID) return false;
    this._accountID ??= accountID;
    return accountID !== this._accountID && this.hasLeft();
  }

  /**
   * Changes who or what the person works with; null empties a part. Answers false, without a change, once they have
   * gone on to something else.
   */
  async enterSession(changes: SessionChanges): Promise<boolean> {
    if (this.hasLeft()) return false;
    await (this.getStore() as DataStore | undefined)?.multiDispatchSet({ data: { session: changes } });
    return true;
  }

  async doNavigation(
    method: 'navigateTo' | 'navigateNext' | 'navigateBack',
    argument?: RouteRequest,
  ): Promise<unknown> {
    return this.hasLeft() ? undefined : this.getNavigationService()?.[method](argument as RouteTarget);
  }

  navigateTo(route: RouteRequest): Promise<unknown> {
    return this.doNavigation('navigateTo', route);
  }

  navigateNext(argument?: RouteTarget): Promise<unknown> {
    return this.doNavigation('navigateNext', argument);
  }

  navigateBack(argument?: RouteTarget): Promise<unknown> {
    return this.doNavigation('navigateBack', argument);
  }

  /** Ahead of every way out that the person chooses: false when they would rather finish what they have typed. */
  async mayLeave(isLeft?: (form: Component) => boolean): Promise<boolean> {
    return this.getApp()?.askToLeave(isLeft) ?? true;
  }

  /** The same ahead of what closes the side bar, or shows somebody else in it. */
  mayLeaveSideBar(): Promise<boolean> {
    return this.mayLeave(({ context }) => Boolean(context.sidebar));
  }
}
