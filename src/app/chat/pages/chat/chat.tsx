/*
 * Shows the chat as a page of its own under three routes. A visit can be passed in; if it isn't
 * the session's current one, mounting starts its selection, and the container stays empty until
 * the resolved state carries that visit's id. Without a passed visit, the page shows the chat of
 * whichever visit is current.
 */
import type { ReactNode } from 'react';
import { ContainerView } from '@/app/kit';
import { type ResolveContext, rarezeStyleFactory, type StyleSheet, type Values } from '@/framework';
import { pageFactory, type RouteDeclaration } from '@/navigation';
import { selectVisit, type Visit } from '@/store';
import { ChatPanel } from '../../chat-panel/chat-panel';

const route: RouteDeclaration = { title: { term: 'chat' } };

const chatPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(() => {
    // Both the page and the chat take the free height and may shrink below their content.
    const fills = { flexGrow: 1, flexShrink: 1, minHeight: 0 };
    return { pageStyle: fills, chat: { ...fills, alignSelf: 'stretch' } };
  }, baseSheet);

pageFactory(
  chatPageStyles,
  'ChatPage',
  ({ Parent }) =>
    class ChatPage extends Parent<{ visit?: Visit }, { visitID: number | undefined }> {
      static override defaultProps = { disableSceneScrolling: true };

      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), {
          visitID: context.selectors.getCurrentVisit(context.state)?.id,
        });
      }

      override componentMounting() {
        super.componentMounting();
        const { visit } = this.props;
        // Not awaited: the page renders meanwhile, and `holdsVisit` keeps the chat out until the
        // selection reaches the state.
        if (visit && !this.holdsVisit())
          void this.attempt('selectVisit', () => selectVisit.call(this, visit));
      }

      /** Until the session holds the visit that was asked for, its chat would be another patient's. */
      holdsVisit(): boolean {
        // With visit 7 asked for and visit 5 in the session this is false, and so it is while the
        // session has no visit.
        return !this.props.visit || this.props.visit.id === this.state.visitID;
      }

      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('chat')}>
            {this.holdsVisit() && <ChatPanel />}
          </ContainerView>,
        );
      }
    },
  () => ({
    providerHome: { ...route, area: 'waitingRoom' },
    visitHistory: { ...route, area: 'visitHistory' },
    visit: { ...route, area: 'visit' },
  }),
);
