/*
 * Shows a fixed set of web resources, each with an icon, a title, a description and a button that
 * opens its page. Rendering walks the table below, and a press passes the entry's address to the
 * platform's link opener.
 */
import type { ReactNode } from 'react';
import { AdvancedText, Button, ContainerView, Icon } from '@/app/kit';
import { componentFactory } from '@/framework';
import { WEBSITE } from '@/language';
import { links } from '@/platform';
import { AccountPanel } from '../account-panel';

/**
 * Titles, descriptions and captions are language terms, so a new entry needs its terms as well.
 * The title is also the React key and must be unique.
 */
const RESOURCES = [
  {
    icon: 'fal-fa-hand-holding-box',
    title: 'patient_materials',
    description: 'we_provide_you_with_content',
    url: `${WEBSITE}/patient-materials/`,
    buttonCaption: 'view_materials',
  },
  {
    icon: 'fal-fa-hand-holding-heart',
    title: 'refer_friend',
    description: 'want_to_share_benefits',
    url: `${WEBSITE}/refer-a-friend/`,
    buttonCaption: 'learn_more',
  },
] as const;

/** Web pages for clinicians: materials for their patients, and referring a colleague. */
export const ResourcesPanel = componentFactory(
  'ResourcesPanel',
  ({ Parent }) =>
    class ResourcesPanel extends Parent {
      /**
       * Opening goes through `attempt` under the name `openLink`, and the press doesn't wait for
       * the outcome.
       */
      openResource(url: string): void {
        void this.attempt('openLink', () => links.openURL(url));
      }

      renderResource({
        icon,
        title,
        description,
        url,
        buttonCaption,
      }: (typeof RESOURCES)[number]): ReactNode {
        return (
          <ContainerView key={title} style={this.style('row')}>
            <ContainerView style={this.style('centered', 'block', 'grow')}>
              <Icon icon={icon} style={this.style('noticeIcon', { marginBottom: 0 })} />
              <AdvancedText style={this.style('largeText')}>{this.langTerm(title)}</AdvancedText>
              <Button caption={this.langTerm(buttonCaption)} onPress={() => this.openResource(url)} />
            </ContainerView>
            <AdvancedText style={this.style('text', 'grow')}>{this.langTerm(description)}</AdvancedText>
          </ContainerView>
        );
      }

      /**
       * `renderResource` is passed bare yet uses `this`, so it relies on methods being bound to
       * their instance.
       */
      override render(): ReactNode {
        return super.render(
          <>
            {this.renderHeader('resources', 'fal-fa-file-spreadsheet')}
            {RESOURCES.map(this.renderResource)}
          </>,
        );
      }
    },
  { parent: AccountPanel },
);
