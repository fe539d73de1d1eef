/*
 * Shows a captioned header with a chevron and, below it, children that a press on the header shows
 * or hides. The `collapsed` state decides the icon, `aria-expanded` and whether the children are
 * rendered. It changes on two paths: `toggleCollapse` asks the owner first and can be refused,
 * while a changed `collapsed` property goes into the state without asking.
 */
import type { ReactNode } from 'react';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  type StyleValue,
  TouchableOpacity,
  type Values,
} from '@/framework';
import { preventEventDefault, stopEventPropagation } from '@/platform';
import { AdvancedText } from '../advanced-text/advanced-text';
import { ContainerView } from '../container-view/container-view';
import { Icon } from '../icon/icon';
import { collapsableViewStyles } from './collapsable-view-styles';

export interface CollapsableViewProps {
  caption?: string;
  /** Whether the view starts collapsed; a later change of this property is followed too. */
  collapsed?: boolean;
  /** Told of a change before it happens; false keeps the view as it is, a promise doesn't. */
  onCollapseChanged?: Handler<{ collapsed: boolean; _collapsed: boolean }>;
  style?: StyleValue;
  headerContainerStyle?: StyleValue;
  headerIconContainerStyle?: StyleValue;
  headerIconStyle?: StyleValue;
  headerCaptionContainerStyle?: StyleValue;
  captionStyle?: StyleValue;
  contentContainerStyle?: StyleValue;
  children?: ReactNode;
}

/** A section that a press on its header opens and closes. */
export const CollapsableView = componentFactory(
  'CollapsableView',
  ({ Parent }) =>
    class CollapsableView extends Parent<CollapsableViewProps, { collapsed: boolean }> {
      static override styleSheet = collapsableViewStyles;

      /**
       * A missing `collapsed` property becomes false here, so a view without it starts open.
       */
      override resolveState(context: ResolveContext<CollapsableViewProps>): Values {
        return this.own(
          super.resolveState(context),
          this.getState({ collapsed: Boolean(context.props.collapsed) }),
        );
      }

      /**
       * The initial call is skipped because `resolveState` has already taken the starting value.
       * Setting the state directly, not through `toggleCollapse`, keeps the owner from being asked
       * about a change that it made itself.
       */
      onPropUpdated_collapsed(collapsed: boolean | undefined, _previous: unknown, initial: boolean) {
        if (!initial) this.setState({ collapsed: Boolean(collapsed) });
      }

      /** Collapses or expands the view; without a value, toggles it. Answers false when the owner refuses. */
      toggleCollapse(value?: unknown): false | undefined {
        const { collapsed: _collapsed } = this.state;
        // Null counts as no value, too. An open view has `_collapsed` false, so a call without a
        // value yields true; `toggleCollapse(true)` on a closed view ends at the next line without
        // a callback.
        const collapsed = value == null ? !_collapsed : Boolean(value);
        if (collapsed === _collapsed) return undefined;
        // Asked before `setState`, so that a refusal leaves nothing to undo.
        if (this.callProvidedCallback('onCollapseChanged', { collapsed, _collapsed }) === false) return false;
        this.setState({ collapsed });
        return undefined;
      }

      /**
       * Stops the press here, so that a pressable parent does not react to it as well, and calls
       * `toggleCollapse` without the event, which would otherwise count as a value.
       */
      onHeaderPress(event: unknown) {
        preventEventDefault(event);
        stopEventPropagation(event);
        this.toggleCollapse();
      }

      renderHeaderContents(): ReactNode {
        const { caption = '', ...props } = this.props;
        return (
          <>
            <ContainerView style={this.style('headerIconContainer', props.headerIconContainerStyle)}>
              <Icon
                icon={this.state.collapsed ? 'fal-fa-chevron-right' : 'fal-fa-chevron-down'}
                style={this.style('headerIcon', props.headerIconStyle)}
              />
            </ContainerView>
            <ContainerView style={this.style('headerCaptionContainer', props.headerCaptionContainerStyle)}>
              <AdvancedText style={this.style('caption', props.captionStyle)}>{caption}</AdvancedText>
            </ContainerView>
          </>
        );
      }

      renderHeaderContainer(): ReactNode {
        return (
          <TouchableOpacity
            accessibilityRole="button"
            aria-expanded={!this.state.collapsed}
            style={this.style('headerContainer', this.props.headerContainerStyle)}
            onPress={this.onHeaderPress}
          >
            {this.renderHeaderContents()}
          </TouchableOpacity>
        );
      }

      /**
       * The container stays when the view is closed, but the children are unmounted, so state that
       * they hold themselves is lost and starts afresh on opening.
       */
      renderContentContainer(children: ReactNode): ReactNode {
        return (
          <ContainerView style={this.style('contentContainer', this.props.contentContainerStyle)}>
            {!this.state.collapsed && children}
          </ContainerView>
        );
      }

      override render(children?: ReactNode) {
        return (
          <ContainerView
            className={this.getRootClassName()}
            style={this.style('container', this.props.style)}
            testID={this.props.testID}
          >
            {this.renderHeaderContainer()}
            {this.renderContentContainer(children)}
          </ContainerView>
        );
      }
    },
);
/**
 * `componentFactory` gives a value, not a type; this lets the same name stand for an instance, as
 * in the type of a ref.
 */
export type CollapsableView = InstanceType<typeof CollapsableView>;
