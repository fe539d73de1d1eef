/*
 * Shows the visit's files as a full page, registered for three flows under one shared title. The
 * fragment's own upload controls are hidden, so uploading starts from the navigation button
 * instead: its press reaches the mounted fragment through a captured reference and opens the
 * dialog there. Nothing is exported, because calling pageFactory is what makes the page known.
 */
import type { ReactNode } from 'react';
import { Button, ContainerView, NavigationButtons } from '@/app/kit';
import { rarezeStyleFactory, type StyleSheet, View } from '@/framework';
import { pageFactory } from '@/navigation';
import { AttachmentsFragment } from '../../attachments-fragment/attachments-fragment';

const title = { term: 'attachments' } as const;

const attachmentsPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({
      pageStyle: { flexGrow: 1, alignSelf: 'stretch' },
      files: { flexGrow: 1, paddingHorizontal: theme.DEFAULT_PADDING, paddingTop: theme.DEFAULT_PADDING / 2 },
    }),
    baseSheet,
  );

pageFactory(
  attachmentsPageStyles,
  'AttachmentsPage',
  ({ Parent }) =>
    class AttachmentsPage extends Parent {
      /**
       * The name must match the one given to captureReference in render. While no fragment is
       * captured under it, the optional call makes a press do nothing.
       */
      onStartUpload() {
        this.getReference<AttachmentsFragment>('attachmentsFragment')?.openDialog();
      }

      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main">
            <View style={this.style('files')}>
              <AttachmentsFragment
                ref={this.captureReference('attachmentsFragment')}
                showUploadControls={false}
              />
            </View>
            <NavigationButtons vertical>
              <Button
                caption={this.langTerm('upload')}
                eventID="uploadAttachment"
                testID="uploadAttachment"
                actionable
                onPress={this.onStartUpload}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
  () => ({
    providerHome: { area: 'waitingRoom', title },
    visitHistory: { area: 'visitHistory', title },
    visit: { area: 'visit', title },
  }),
);
