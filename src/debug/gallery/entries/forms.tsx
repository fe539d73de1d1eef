/*
 * Shows the insurance and personal information forms under buttons that change the demo page's
 * state. A press goes through `page.setState`, and the next drawing reads the choices back from
 * `state`, with defaults for those not yet set. The two insurance demos share one function for
 * buttons and props, and differ in the component and sheet they render.
 */
import type { ComponentProps, ReactNode } from 'react';
import {
  getNoInsuranceCheckboxFieldDefinition,
  type InsuranceFieldContext,
  InsuranceForm,
  InsurancePanel,
} from '@/app/billing';
import { ContainerView, type FieldDefinition } from '@/app/kit';
import { PersonalInfoForm } from '@/app/people';
import type { DemoPage, DemoState } from '../pages/component-demo';
import { type Control, type DemoEntry, renderControls } from './entry';

const SHEET = { width: '100%', maxWidth: 860 } as const;
const CENTERED_SHEET = { ...SHEET, alignSelf: 'center' } as const;
const MAX_COLUMNS = 6;

/**
 * The caption tells what a press will do, so `false` gives "Turn View Only On" and sets `true`.
 */
const toggleViewOnly = (viewOnly: boolean): Control => [
  `Turn View Only ${viewOnly ? 'Off' : 'On'}`,
  { viewOnly: !viewOnly },
];

/**
 * Passed as the `fields` prop, it puts the checkbox before the fields it is given; in view-only
 * mode they come back unchanged.
 */
function withNoInsurance(fields: readonly (FieldDefinition | null | undefined | false)[], args: unknown) {
  const context = args as InsuranceFieldContext;
  return context.viewOnly ? fields : [getNoInsuranceCheckboxFieldDefinition(context), ...fields];
}

/**
 * Entries share `columns`, so it may hold a count other than 1 or 3; the button then offers three.
 */
function renderInsurance(
  page: DemoPage,
  { currentUser, columns = 3, viewOnly = false, showNoInsurance = false }: DemoState,
  render: (props: Omit<ComponentProps<typeof InsuranceForm>, 'ref'>) => ReactNode,
) {
  return (
    <>
      {renderControls(page, [
        [`${showNoInsurance ? 'Hide' : 'Show'} "No Insurance"`, { showNoInsurance: !showNoInsurance }],
        columns === 3 ? ['One Column', { columns: 1 }] : ['Three Columns', { columns: 3 }],
        toggleViewOnly(viewOnly),
      ])}
      {render({
        user: currentUser,
        columns,
        viewOnly,
        fields: showNoInsurance ? withNoInsurance : undefined,
      })}
    </>
  );
}

export const InsuranceFormDemo: DemoEntry = function (state) {
  return renderInsurance(this, state, (props) => (
    <ContainerView style={SHEET}>
      <InsuranceForm {...props} />
    </ContainerView>
  ));
};

export const InsurancePanelDemo: DemoEntry = function (state) {
  return renderInsurance(this, state, (props) => (
    <ContainerView style={CENTERED_SHEET}>
      <InsurancePanel {...props} />
    </ContainerView>
  ));
};

export const PersonalInfoFormDemo: DemoEntry = function (state) {
  // The column count goes up by one and wraps: unset counts as 6, so the first press gives 1, the
  // next 2, and so on up to 6.
  const { currentUser, columns = MAX_COLUMNS, viewOnly = false, reviewState = false } = state;
  return (
    <>
      {renderControls(this, [
        [`Columns: ${columns}`, { columns: columns < MAX_COLUMNS ? columns + 1 : 1 }],
        toggleViewOnly(viewOnly),
        [`Turn Review ${reviewState ? 'Off' : 'On'}`, { reviewState: !reviewState }],
      ])}
      <ContainerView style={CENTERED_SHEET}>
        <PersonalInfoForm user={currentUser} {...{ columns, viewOnly, reviewState }} />
      </ContainerView>
    </>
  );
};
