/*
 * Runs the insurance panel, and in places the bare form, against a fake practice API and a fake
 * vault. `showPanel` fills the store and hands back the mocks; the test adjusts them, calls
 * `show`, then types, ticks and presses as a guardian would. Results are read from three places:
 * the toasts, the vault's document and the calls that the mocks have recorded. The vault is kept
 * apart from the store, which lets a test change a policy behind the screen's back.
 */
import { act, type ComponentProps } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { type Changes, mergeHealthDocument } from '@/api';
import type { FieldDefinition } from '@/app/kit';
import { findByText, press, type } from '@/app/kit/for-tests';
import { inputOf, showWithService, until } from '@/app/people/for-tests';
import { runPendingUnloadTasks } from '@/platform';
import type { HealthDocument, Insurance } from '@/store';
import { sleep } from '@/utils';
import {
  getNoInsuranceCheckboxFieldDefinition,
  type InsuranceFieldContext,
} from '../insurance-form/insurance-fields';
import { InsuranceForm } from '../insurance-form/insurance-form';
import { InsurancePanel } from './insurance-panel';

/**
 * Assigned by `showPanel`, so a test has to call that before it touches `shown`; the hook below
 * closes it after each test.
 */
let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => shown.close());

/**
 * Its id differs from the guardian's, 1, so an assertion can tell whose id was sent.
 */
const CHILD = { id: 2, email: 'b@x.test', full_name: 'Noah Marsh', vault_health_doc_id: 'noah' };
/**
 * Has a company name but no `trading_partner_id`, unlike `LISTED` below, and so stands for a
 * company that isn't on file.
 */
const STORED = { trading_partner_name: 'Acme', policy_number: 'A1', last_migrated_at: 1 };
const FORM = {
  practice_id: 3,
  fields: [
    { name: 'policy_number', label: 'Policy number' },
    { name: 'group_number', label: 'Group number', required: false },
  ],
};
/**
 * The same policy with a company id. Tests that pair it with id 7 and the same name prove that
 * companies are told apart by id.
 */
const LISTED = { ...STORED, trading_partner_id: '6' };
/** Asked only of a company that isn't on file. */
const PHONE = { name: 'provider_phone', label: 'Phone', required: false };

/** A guardian's view of a child's insurance. */
async function showPanel(
  insurance: Insurance | undefined,
  props: Omit<ComponentProps<typeof InsurancePanel>, 'ref'> = {},
) {
  // Only the manual form carries the phone field, so its presence on the screen shows which of the
  // two forms was used.
  const rarezeAPI = {
    getTradingPartners: vi.fn(async (): Promise<object[]> => []),
    getPracticeCurrentManualInsuranceForm: vi.fn(async () => ({
      data: { manual_insurance_forms: [{ ...FORM, fields: [...FORM.fields, PHONE] }] },
    })),
    getPracticeCurrentSupportedInsuranceForm: async () => ({ data: { supported_insurance_forms: [FORM] } }),
    createUserTermsAgreements: vi.fn(async () => ({})),
    verificationClear: vi.fn(async () => ({})),
  };
  // Starts out equal to the record in the store, but is a separate holder: replacing
  // `vault.document` later imitates a save from another device.
  const vault: { document: HealthDocument } = { document: { insurance } };
  // A change given as a function is worked out against what the vault holds at that moment, not
  // what the screen showed. That is what the tests about changes made in the meantime rely on.
  const updatePHIDocument = vi.fn(async (_reader: unknown, _record: unknown, changes: Changes) => {
    const changed = typeof changes === 'function' ? changes(vault.document) : changes;
    vault.document = mergeHealthDocument(vault.document, changed);
    return vault.document;
  });
  // With `phiDocumentNeedsLoading` answering false, the record written to the store below is used
  // as it stands. The test of a failing vault turns this round.
  shown = await showWithService({
    rarezeAPI,
    vozezaAPI: { phiDocumentNeedsLoading: () => false, updatePHIDocument },
  });
  // The guardian is signed in while the record belongs to the child, and it has to be in the store
  // before anything is rendered.
  await shown.write({
    users: [{ id: 1, email: 'a@x.test', primary_practice_id: 3 }, CHILD],
    practices: [{ id: 3, name: 'Harbor' }],
    phi: [{ id: 'noah', vaultID: 'vault', document: { insurance } }],
    session: { currentUserID: 1, masterUserID: 1 },
  });
  // Rendering is left to `show`, so a test can still replace an answer or write to the store
  // before the panel mounts.
  return {
    ...rarezeAPI,
    vault,
    updatePHIDocument,
    show: () => shown.show(<InsurancePanel user={CHILD} {...props} />),
  };
}

/**
 * Presses whatever carries the test id. It toggles: a second call on the same box clears it again.
 */
const tick = (testID: string) => press(document.querySelector(`[data-testid=${testID}]`)!);

/** The button waits for all that the form needs. */
async function pressUpdate() {
  // A disabled button is still in the document, so its mere presence would not prove that it can
  // be pressed.
  const isEnabled = '[data-testid=updateInsurance]:not([aria-disabled=true])';
  await until(() => expect(document.querySelector(isEnabled)).not.toBeNull());
  await press('Update');
}

it.each([
  [undefined, 'Patient has not completed this part of the registration process.'],
  [{ no_insurance: true }, 'Patient has opted not to use insurance.'],
])('says so when the insurance is %j', async (insurance, notice) => {
  await (await showPanel(insurance, { showEmptyState: true })).show();
  await until(() => findByText(notice));
});

it.each([
  ['the panel', <InsurancePanel key="panel" user={CHILD} />],
  ['the panel with a notice for none', <InsurancePanel key="notice" user={CHILD} showEmptyState />],
  ['the form alone', <InsuranceForm key="form" user={CHILD} />],
])('%s offers another try, and nothing to save, when the vault did not answer', async (_name, view) => {
  // Called for its store and services only; the view under test is rendered further down in place
  // of the panel that `show` would give.
  await showPanel(STORED);
  const getPHIDocument = vi.fn().mockRejectedValue(new Error('The vault is away.'));
  const vault = { phiDocumentNeedsLoading: () => true, getPHIDocument };
  Object.assign(shown.app.getAPI()!.vozezaAPI, vault);
  await shown.show(view);
  await until(() => findByText('We could not load this part of the health record.'));
  // Neither a field nor the button may appear, since a form without the stored values could be
  // mistaken for an empty record.
  expect(document.querySelector('input, [data-testid=updateInsurance]')).toBeNull();

  // From here on the vault answers, so the retry has to fetch again and fill in the stored number.
  getPHIDocument.mockResolvedValue({ insurance: STORED });
  await press('Try again');
  await until(() => expect(inputOf('policy_number').value).toBe('A1'));
});

it('asks the insurer about the policy holder’s birthday as it is stored, also without a save', async () => {
  // Added to the practice's fields below, because the shared form doesn't ask for a birthday.
  const dob = { name: 'policy_holder_dob', label: 'Birthday', kind: 'date' };
  const world = await showPanel({
    ...STORED,
    relationship_to_patient: 'child',
    policy_holder_dob: '05/01/1980',
  });
  world.getPracticeCurrentManualInsuranceForm.mockResolvedValue({
    data: { manual_insurance_forms: [{ ...FORM, fields: [...FORM.fields, dob] }] },
  });
  let form!: InsuranceForm;
  // React calls the ref with null when the form unmounts; the last instance is kept.
  const capture = (component: InsuranceForm | null) => {
    if (component) form = component;
  };
  await shown.show(<InsuranceForm user={CHILD} ref={capture} />);
  await until(() => expect(inputOf('policy_holder_dob').value).toBe('05/01/1980'));
  await tick('acceptAgreement');
  // The round trip through JSON gives what a request would carry. A Date object would come out as
  // an ISO string and fail the comparison with 05/01/1980.
  const sent = JSON.parse(JSON.stringify(await form.getInsuranceData()));
  expect(sent).toMatchObject({ policy_holder_dob: '05/01/1980' });
});

it('saves only with the guardian’s consent, and clears the child’s verification', async () => {
  const service = await showPanel(STORED);
  await service.show();
  await until(() => expect(inputOf('policy_number').value).toBe('A1'));
  // The first press comes without consent: it must end in an error, with nothing written to the
  // vault.
  await pressUpdate();
  await until(() => expect(shown.toasts).toMatchObject([{ type: 'error' }]));
  expect(service.updatePHIDocument).not.toHaveBeenCalled();

  await tick('acceptAgreement');
  // Holds the consent back for 100 ms, so the save is still under way when the unload tasks run.
  service.createUserTermsAgreements.mockImplementationOnce(() => sleep(100).then(() => ({})));
  await pressUpdate();
  // A sign-out right after the press waits until it is saved.
  await act(() => runPendingUnloadTasks());
  // Deliberately without `until`: the write must have happened by the time the unload tasks are
  // done.
  expect(service.updatePHIDocument).toHaveBeenCalled();
  await until(() => expect(shown.toasts.at(-1)?.type).toBe('success'));
  // Consent is given by the guardian, user 1, whereas the verification cleared is that of the
  // child, user 2.
  expect(service.createUserTermsAgreements).toHaveBeenCalledWith(expect.objectContaining({ userID: 1 }));
  expect(service.verificationClear).toHaveBeenCalledWith({ practiceID: 3, userID: 2 });
});

it('a policy keeps its verification until another one is saved, and that one never has it', async () => {
  const service = await showPanel(STORED);
  await shown.write({
    users: [
      {
        id: CHILD.id,
        insurance_last_validated_at: '2026-01-01',
        insurance_validation_result: { validated: true },
      },
    ],
  });
  // Reads the state afresh on each call, as a state kept from earlier would not show the change.
  const isVerified = () =>
    shown.store.selectors.getUserInsuranceIsValidated(shown.store.getState(), CHILD.id);
  // Each of these fails once. The first press stops at the vault and never reaches the clearing,
  // so the second rejection is still waiting for the second press.
  service.updatePHIDocument.mockRejectedValueOnce(new Error('Offline'));
  service.verificationClear.mockRejectedValueOnce(new Error('Busy'));
  await service.show();
  await until(() => expect(inputOf('policy_number').value).toBe('A1'));
  await type(inputOf('policy_number'), 'A2');
  await tick('acceptAgreement');
  await pressUpdate();
  await until(() => expect(shown.toasts).toMatchObject([{ type: 'error' }]));
  // Nothing was saved, so the old policy keeps its verification and no clearing was asked for.
  expect([isVerified(), service.verificationClear.mock.calls.length]).toEqual([true, 0]);
  await pressUpdate();
  await until(() => expect(shown.toasts.at(-1)?.message).toBe('Busy'));
  // The new number is in the vault although the clearing failed, and the store must not count it
  // as verified even so.
  expect([isVerified(), service.vault.document.insurance?.policy_number]).toEqual([false, 'A2']);
});

/** With the box for having none. */
const fields = (
  own: readonly (FieldDefinition | null | undefined | false)[],
  context: InsuranceFieldContext,
) => [getNoInsuranceCheckboxFieldDefinition(context), ...own];

it('tells of a policy that the family has entered on another device before "no insurance" removes it', async () => {
  // The screen starts with an empty insurance, so the policy that appears in the vault later is
  // news to it.
  const service = await showPanel({}, { fields });
  await service.show();
  await until(() => expect(document.querySelector('[data-testid=noInsurance]')).not.toBeNull());
  await tick('noInsurance');
  // Goes past the store, so the panel can learn of this policy only while it saves.
  service.vault.document = { insurance: STORED };
  await pressUpdate();
  // The first press only warns, naming the company: the policy stays and its verification isn't
  // cleared. The second press counts as the answer to that warning.
  await until(() => expect(shown.toasts.at(-1)?.message).toContain('Acme'));
  expect(service.vault.document.insurance).toEqual(STORED);
  expect(service.verificationClear).not.toHaveBeenCalled();
  await pressUpdate();
  // An exact comparison, so it also fails if a value of the removed policy, such as its number, is
  // left behind.
  await until(() => expect(service.vault.document.insurance).toEqual({ no_insurance: true }));
});

it('saves "no insurance" without a consent', async () => {
  const service = await showPanel(STORED, { fields });
  await service.show();
  await until(() => expect(inputOf('policy_number').value).toBe('A1'));
  await tick('noInsurance');
  // Ticking the box takes the policy's fields off the screen, and with them the need for consent.
  expect(inputOf('policy_number')).toBeNull();
  await pressUpdate();
  await until(() => expect(shown.toasts).toMatchObject([{ type: 'success' }]));
  expect(service.vault.document).toMatchObject({ insurance: { no_insurance: true } });
  expect(service.createUserTermsAgreements).not.toHaveBeenCalled();

  // Clearing the box brings the number A1 back even after "no insurance" was saved. Saving a
  // policy again does need the consent.
  await tick('noInsurance');
  await until(() => expect(inputOf('policy_number')?.value).toBe('A1'));
  await tick('acceptAgreement');
  await pressUpdate();
  await until(() => expect(shown.toasts).toHaveLength(2));
  expect(service.vault.document.insurance?.policy_number).toBe('A1');
});

// Each row gives what the vault holds by the time of the save, then what it must hold afterwards.
// The screen starts from company 6 with number A1, and only the group number is typed. In the
// first row the company is the same, so A2 survives and G1 is added; in the others the company
// differs, so the screen's whole policy wins.
it.each<[string, Insurance, Insurance]>([
  [
    'a corrected policy number stays',
    { ...LISTED, policy_number: 'A2' },
    { ...LISTED, policy_number: 'A2', group_number: 'G1' },
  ],
  [
    'another company’s policy is told of before the one on the screen takes its place',
    { trading_partner_name: 'Beta', policy_number: 'B1' },
    { ...LISTED, group_number: 'G1' },
  ],
  [
    'so is that of another company of the same name',
    { trading_partner_name: 'Acme', trading_partner_id: '7', policy_number: 'B1' },
    { ...LISTED, group_number: 'G1' },
  ],
])('saves what was changed in the form, and %s', async (_case, meanwhile, saved) => {
  const service = await showPanel(LISTED);
  await service.show();
  await until(() => expect(inputOf('group_number')?.value).toBe(''));
  // Replaced after the form has filled in, so the screen still shows A1.
  service.vault.document = { insurance: meanwhile };
  await type(inputOf('group_number'), 'G1');
  await tick('acceptAgreement');
  await pressUpdate();
  // B1 marks the rows with another company. There the first press must warn and leave the vault
  // alone; the second one saves.
  if (meanwhile.policy_number === 'B1') {
    await until(() => expect(shown.toasts.at(-1)?.message).toContain(meanwhile.trading_partner_name));
    expect(service.vault.document.insurance).toEqual(meanwhile);
    await pressUpdate();
  }
  await until(() => expect(shown.toasts.at(-1)?.type).toBe('success'));
  expect(service.vault.document.insurance).toMatchObject(saved);
  // The form takes over what was saved: in the first row the field turns from A1 to A2 without
  // being typed in.
  expect(inputOf('policy_number').value).toBe(saved.policy_number);

  // A change back is a change, too, also when the one before was saved and told as failed.
  const save = service.updatePHIDocument.getMockImplementation()!;
  // Writes first and throws afterwards, like an answer lost on its way back. The vault then has no
  // group number, while the form has been told that the save failed.
  service.updatePHIDocument.mockImplementationOnce(async (...change) => {
    await save(...change);
    throw new Error('Offline');
  });
  await type(inputOf('group_number'), '');
  await pressUpdate();
  await until(() => expect(shown.toasts.at(-1)?.type).toBe('error'));
  // Accepts an empty text as well as a missing field.
  expect(service.vault.document.insurance?.group_number).toBeFalsy();
  // G1 equals the last value whose save was reported as successful. A form that compared with that
  // alone would see no change and leave the vault without a group number.
  await type(inputOf('group_number'), 'G1');
  await pressUpdate();
  await until(() => expect(shown.toasts.at(-1)?.type).toBe('success'));
  expect(service.vault.document.insurance).toMatchObject(saved);
});

// The new company has id 7 in both rows. In the second it shares the name Acme with the stored
// one, so only the id and the label differ.
it.each([
  ['another company', STORED, { id: '7', name: 'Beta', label: 'Beta' }],
  ['another company of the same name', LISTED, { id: '7', name: 'Acme', label: 'Acme Beta' }],
])('%s leaves the other fields as they are', async (_case, stored, other) => {
  const service = await showPanel({ ...stored, group_number: 'G1' });
  service.getTradingPartners.mockResolvedValue([other]);
  await service.show();
  await until(() => expect(inputOf('policy_number').value).toBe('A1'));
  // Typed before the company is changed, to show that an unsaved value outlives the change as
  // well.
  await type(inputOf('group_number'), 'G2');
  await type(inputOf('insuranceCompany'), 'beta');
  await until(() => findByText(other.label));
  await press(other.label);
  // Choosing a company must not empty the policy number.
  await until(() => expect(inputOf('policy_number').value).toBe('A1'));
  await tick('acceptAgreement');
  await pressUpdate();
  await until(() => expect(shown.toasts.at(-1)?.type).toBe('success'));
  expect(service.vault.document.insurance).toMatchObject({
    trading_partner_id: '7',
    trading_partner_name: other.name,
    policy_number: 'A1',
    group_number: 'G2',
  });
  // The field shows the label, "Acme Beta" in the second row, while the vault gets the name,
  // "Acme".
  expect(inputOf('insuranceCompany').value).toBe(other.label);
});

it.each([
  ['that isn’t listed', 'gamma', 'No items found.'],
  ['that is listed and was not chosen', 'beta', 'Please enter an insurance company.'],
])('says what is wrong with a typed company %s', async (_case, typed, message) => {
  const service = await showPanel(undefined);
  // The mock gives this one company whatever is asked, so "gamma" gets an answer that doesn't
  // match it.
  service.getTradingPartners.mockResolvedValue([{ id: '7', label: 'Beta' }]);
  await service.show();
  await until(() => expect(inputOf('insuranceCompany')).not.toBeNull());
  // Typing alone chooses nothing: even "beta", which matches a listed company, is not accepted
  // until its entry is pressed.
  await type(inputOf('insuranceCompany'), typed);
  await pressUpdate();
  await until(() => findByText(message));
});

it('saves no company without its policy when the practice’s fields do not load', async () => {
  const service = await showPanel(STORED);
  // Rejects every time, not once: the first toast comes from opening the panel, the second from
  // the press on the button.
  service.getPracticeCurrentManualInsuranceForm.mockRejectedValue(new Error('Offline'));
  await service.show();
  await until(() => expect(shown.toasts).toHaveLength(1));
  // Given so that a missing consent can't be the reason why nothing is saved.
  await tick('acceptAgreement');
  await pressUpdate();
  await until(() => expect(shown.toasts).toMatchObject([{ message: 'Offline' }, { message: 'Offline' }]));
  expect(service.updatePHIDocument).not.toHaveBeenCalled();
});

it('asks for the policy of a listed company, too, in a practice that handles all insurance by hand', async () => {
  const service = await showPanel(LISTED);
  // Belongs to the practice, not to a user, and has to be in the store before the panel is shown.
  const preference = { owner_type: 'Practice', owner_id: 3, name: 'accept_manual_insurance', value: true };
  await shown.write({ preferences: [preference] });
  await service.show();
  // The phone field is found in the manual form only, so it proves that this form is used although
  // the company has an id.
  await until(() => expect(inputOf(PHONE.name)).not.toBeNull());
  expect(inputOf('policy_number').value).toBe('A1');
});

it('asks the practice once for a form that has no questions', async () => {
  const service = await showPanel(STORED);
  // An empty list is an answer, too; taking it for "not loaded yet" would make the form ask over
  // and over.
  const answer = async () => ({ data: { manual_insurance_forms: [{ ...FORM, fields: [] }] } });
  service.getPracticeCurrentManualInsuranceForm.mockImplementation(answer);
  await service.show();
  await until(() => expect(inputOf('insuranceCompany').value).toBe('Acme'));
  // Leaves time for a second request, which the count below would then reveal.
  await act(() => sleep(100));
  expect(service.getPracticeCurrentManualInsuranceForm).toHaveBeenCalledOnce();
});
