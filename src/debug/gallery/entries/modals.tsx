/*
 * Draws the application's modals in place on the page, each with the `inline` prop and in a box of
 * set height. `ModalDemo` arranges the boxes, some of them side by side in rows, and `renderBox`
 * works out their size from the platform and the view. The callbacks passed here are all `ignore`,
 * which does nothing.
 */
import type { ReactElement } from 'react';
import { CVCLocationModal, InsuranceIssueModal } from '@/app/billing';
import { HelpModal } from '@/app/chrome';
import { AlertModal, ConfirmModal, ContainerView, MediaLibraryModal, ZoomableImageModal } from '@/app/kit';
import { CreateVisitModal } from '@/app/patients';
import { PrescriptionSelectModal } from '@/app/prescriptions';
import {
  PatientReassignedModal,
  ReassignToProviderModal,
  ScheduledVisitAlertModal,
  WaitingToJoinModal,
} from '@/app/visits';
import { CreateViewModal, DeleteViewModal, UpdateViewModal } from '@/app/waiting-room';
import { TEST_PROVIDER } from '../../samples';
import type { DemoPage } from '../pages/component-demo';
import { type DemoEntry, ignore, paddingOf, Stack } from './entry';

const SIDE = 600;
const CARD_QUESTION = [
  'Are you sure you want to update your card?',
  'By updating your billing information you will be deleting the card on file and will need to add a new card before your visit.',
].join('\r');

/**
 * Gives a modal a bounded area to draw in. `heightFactor` scales only the height: off a mobile
 * platform 1.5 gives 600 × 1.5 = 900, while the width stays as it was.
 */
function renderBox(page: DemoPage, modal: ReactElement, heightFactor = 1) {
  // The app's width or height less the padding on both sides, so 800 with a padding of 10 gives
  // 780.
  const inside = (name: 'APP_WIDTH' | 'APP_HEIGHT') => page.styleProp<number>(name) - paddingOf(page) * 2;
  // On a mobile platform only the height is set, to three quarters of the inside height: 780 gives
  // 585. Elsewhere a mobile view takes the inside width as its minimum, and other views take 600.
  const size = page.isMobilePlatform
    ? { height: inside('APP_HEIGHT') * 0.75 * heightFactor }
    : ({
        height: SIDE * heightFactor,
        minWidth: page.isMobileView ? inside('APP_WIDTH') : SIDE,
        maxWidth: '100%',
        alignSelf: 'flex-start',
      } as const);
  return <ContainerView style={page.style('containerBackground', 'center', size)}>{modal}</ContainerView>;
}

export const ModalDemo: DemoEntry = function () {
  // In a mobile view the row becomes a column whose boxes stretch to its width.
  const row = this.style(
    'wrappingRow',
    this.isMobileView && { flexDirection: 'column', alignItems: 'stretch' },
  );
  const box = (modal: ReactElement, heightFactor?: number) => renderBox(this, modal, heightFactor);
  const photoViewStyle = this.isMobilePlatform ? undefined : { width: 470, height: 250 };
  return (
    <Stack page={this}>
      <ContainerView style={row}>
        {box(<ReassignToProviderModal inline visit={{ id: 0, visit_type_id: 34 }} />)}
        {box(<PrescriptionSelectModal inline onSelectMedication={ignore} onSelectSupply={ignore} />)}
      </ContainerView>
      <ContainerView style={row}>
        {box(<InsuranceIssueModal inline />)}
        {box(<InsuranceIssueModal inline />)}
      </ContainerView>
      {box(<ScheduledVisitAlertModal inline />)}
      {box(<WaitingToJoinModal inline />)}
      <ContainerView style={row}>
        {box(
          <ZoomableImageModal inline uri={TEST_PROVIDER.large_url} photoViewStyle={photoViewStyle} />,
          1.5,
        )}
        {box(<MediaLibraryModal inline avatarContainerStyle={{ width: 200, height: 200 }} />, 1.5)}
      </ContainerView>
      {box(<PatientReassignedModal inline />)}
      <ContainerView style={row}>
        {box(<CVCLocationModal inline />)}
        {box(<HelpModal inline />)}
      </ContainerView>
      <ContainerView style={row}>
        {box(<AlertModal inline title="Alert: Are you sure?" message="Are you sure you want to do this?" />)}
        {box(<ConfirmModal inline title="Confirm: Are you sure?" message={CARD_QUESTION} />)}
      </ContainerView>
      {box(<CreateVisitModal inline />)}
      {box(<CreateViewModal inline onCreate={ignore} />)}
      {box(<UpdateViewModal inline onUpdate={ignore} />)}
      {box(<DeleteViewModal inline onDelete={ignore} />)}
    </Stack>
  );
};
