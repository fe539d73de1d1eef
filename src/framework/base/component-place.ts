import { type DataStore, type SessionChanges, type SignIn, settlePerson } from '@/store';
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
  /** The sign-in in which this component first asked the service for something. */
  _signIn?: SignIn;

  /** The page, dialog or side bar tab that this belongs to; in the chrome around them, the component itself. */
  getPlace(): Place {
    return (this.context.place as Place | undefined) ?? this;
  }

  /** True once that has gone. */
  hasLeft(): boolean {
    const place = this.getPlace();
    return place === this ? !this.canUpdateState() : place.hasLeft();
  }

  /** True once the person for whom this component works has signed out: the rest would be done for another one. */
  isForFormerAccount(): boolean {
    this._signIn ??= this.getStore()?.signIn;
    return this._signIn?.hasEnded === true && this.hasLeft();
  }

  /**
   * Changes who or what the person works with; null empties a part. Answers false, without a change, once they have
   * gone on to something else.
   */
  async enterSession(changes: SessionChanges): Promise<boolean> {
    if (this.hasLeft()) return false;
    const store = this.getStore() as DataStore | undefined;
    if (store) await store.multiDispatchSet({ data: { session: settlePerson(store.getState(), changes) } });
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

  /** As `mayLeave`, ahead of what closes the side bar or shows another person in it. */
  mayLeaveSideBar(): Promise<boolean> {
    return this.mayLeave(({ context }) => Boolean(context.sidebar));
  }
}
