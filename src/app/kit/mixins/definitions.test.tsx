/*
 * Renders small components built with the ButtonsHelper, FieldsHelper and Formable mixins and
 * checks what an owner's props make of their buttons and fields. A fresh `shown` is opened before
 * each test and closed after it, and both `mount` and `readButtons` work on it. Panel is judged by
 * the labels on the page, InfoForm mostly through its instance, whose `_getFields()` gives the
 * finished list. Several tests render twice, since what matters there is which kept list survives
 * and which is built anew.
 */
import { act, type ReactElement } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { componentFactory } from '@/framework';
import { setLocale } from '@/language';
import { press, showInApplication } from '../for-tests';
import { ButtonsHelper, type ButtonsHelperProps } from './buttons-helper';
import { type FieldDefinition, FieldsHelper, type FieldsHelperProps } from './fields-helper';
import { Formable } from './formable';

let shown: Awaited<ReturnType<typeof showInApplication>>;
beforeEach(async () => {
  shown = await showInApplication();
});
// The arrow hands back the result of `close()`, so Vitest waits for a promise before it starts the
// next test.
afterEach(() => shown.close());

async function mount<T>(element: (ref: (component: T | null) => void) => ReactElement): Promise<T> {
  let component!: T;
  await shown.show(
    element((value) => {
      // React also calls a ref with null when it detaches; without this check that would overwrite
      // the instance.
      if (value) component = value;
    }),
  );
  return component;
}

const Panel = componentFactory(
  'Panel',
  ({ Parent }) =>
    class Panel extends Parent<ButtonsHelperProps, { caption: string }> {
      canNavigateBack() {
        return this.getState('caption') !== 'Start';
      }
      /**
       * The null entry stands for a button left out: the expected captions hold no trace of it.
       */
      override getButtons() {
        const caption = this.getState('caption', 'Save');
        return [{ name: 'save', caption }, null, this.getBackButtonDefinition()];
      }
      override render() {
        return this._renderButtons();
      }
    },
  { mixins: [ButtonsHelper] },
);
type Panel = InstanceType<typeof Panel>;

const readButtons = () =>
  [...shown.page.querySelectorAll('[role=button]')].map(({ textContent }) => textContent);

// An array replaces Panel's own buttons, while a function gets them and can add to them.
// `buttonProps` works on single buttons, by name or through a function.
it.each<[string, ButtonsHelperProps, string[]]>([
  ['its own', {}, ['Save', 'Back']],
  ['others in their place', { buttons: [{ caption: 'Close' }] }, ['Close']],
  ['its own and one more', { buttons: (own) => [...own, { caption: 'Help' }] }, ['Save', 'Back', 'Help']],
  ['all but one', { buttonProps: { back: { shouldShow: () => false } } }, ['Save']],
  [
    'one with another caption',
    { buttonProps: (button) => button.name === 'save' && Object.assign(button, { caption: 'Send' }) },
    ['Send', 'Back'],
  ],
])('a panel shows %s', async (_, props, captions) => {
  await shown.show(<Panel {...props} />);
  expect(readButtons()).toEqual(captions);
});

it("keeps its buttons while its state changes, but never an owner's old handler", async () => {
  const handlers = [vi.fn(), vi.fn()];
  let panel = await mount<Panel>((ref) => (
    <Panel ref={ref} buttons={[{ caption: 'Go', onPress: handlers[0] }]} />
  ));
  // Caption and place stay the same and only the handler differs, so a list kept from the first
  // render would call `handlers[0]`.
  await shown.show(<Panel buttons={[{ caption: 'Go', onPress: handlers[1] }]} />);
  await press('Go');
  expect(handlers.map((handler) => handler.mock.calls.length)).toEqual([0, 1]);

  // The new key makes React mount another Panel, with its own state and no buttons from an owner.
  panel = await mount<Panel>((ref) => <Panel ref={ref} key="own" />);
  // The kept list doesn't follow the state, so 'Save' stays until the cache is emptied by its id.
  // The rebuilt list reads 'Start', for which `canNavigateBack()` is false, and Back goes too.
  await act(async () => panel.setState({ caption: 'Start' }));
  expect(readButtons()).toEqual(['Save', 'Back']);
  panel.invalidateMemoizeCache('_buttonsHelperGetButtons');
  await act(async () => panel.forceUpdate());
  expect(readButtons()).toEqual(['Start']);
});

it('says everything anew when the language changes', async () => {
  const { app } = shown;
  await shown.show(<Panel />);
  const changeTo = async (locale: string, count: number) => {
    setLocale(locale);
    const store = app.getStore()!;
    await act(() => store.dispatch(store.actions.updateUIForceFullUpdateCounter(count)));
  };
  await changeTo('es_MX', 1);
  // 'Save' is a plain string in Panel and stays, while the back button's caption is translated.
  expect(readButtons()).toEqual(['Save', 'Atrás']);
  // Puts English back, so that Spanish doesn't outlast this test.
  await changeTo('en_US', 2);
});

const FIELDS: FieldDefinition[] = [
  { name: 'name', columns: 2, props: { colSpan: 1 } },
  { name: 'email', columns: 2 },
  { name: 'phone' },
];

const InfoForm = componentFactory(
  'InfoForm',
  ({ Parent }) =>
    class InfoForm extends Parent<{ waiting?: boolean }> {
      override getFields() {
        return FIELDS;
      }
      /**
       * Joins the two mixins: `_getFields()` applies the owner's changes to `getFields()`, whose
       * bare result would lack them.
       */
      override formableGetFormFields() {
        return this._getFields();
      }
      override formableRenderHeader() {
        return <h1>Head</h1>;
      }
      override render() {
        return this._formableRender({ waiting: this.props.waiting, formProps: { viewOnly: true } });
      }
    },
  { mixins: [FieldsHelper, Formable] },
);
type InfoForm = InstanceType<typeof InfoForm>;

// For 'name', `columns` 2 wins over the `colSpan` 1 in its props. A span of 0 drops 'email', and
// the text '3' becomes a number. `fieldProps` is applied after the spans, so its 4 stands.
it.each<[FieldsHelperProps, (string | number | undefined)[][]]>([
  [
    {},
    [
      ['name', 2],
      ['email', 2],
      ['phone', undefined],
    ],
  ],
  [
    { colSpans: { email: 0, phone: '3' } },
    [
      ['name', 2],
      ['phone', 3],
    ],
  ],
  [{ fields: [{ name: 'other' }] }, [['other', undefined]]],
  [{ fields: (own) => own.slice(2), fieldProps: { phone: { props: { colSpan: 4 } } } }, [['phone', 4]]],
  [
    { fieldProps: (field) => Object.assign(field, { shouldShow: () => field.name === 'name' }) },
    [['name', 2]],
  ],
])('with %o the fields span their columns', async (props, expected) => {
  const form = await mount<InfoForm>((ref) => <InfoForm ref={ref} {...props} />);
  expect(form._getFields().map((field) => [field.name, field.props?.colSpan])).toEqual(expected);
  // FIELDS is shared by all cases, so a change written into it instead of a copy would leak into
  // the next one.
  expect(FIELDS[0]).toEqual({ name: 'name', columns: 2, props: { colSpan: 1 } });
});

it("gives a field its owner's present handler", async () => {
  const handlers = [vi.fn(), vi.fn()];
  const names: unknown[] = [];
  for (const onChange of handlers) {
    const form = await mount<InfoForm>((ref) => (
      <InfoForm ref={ref} fieldProps={{ phone: { props: { onChange } } }} />
    ));
    // The position of the handler found on 'phone' is noted: a stale one would give 0 twice, an
    // unknown one -1.
    names.push((handlers as unknown[]).indexOf(form._getFields()[2]!.props!.onChange));
  }
  expect(names).toEqual([0, 1]);
});

it('draws its fields as a form, and a spinner in its place while it waits', async () => {
  const form = await mount<InfoForm>((ref) => <InfoForm ref={ref} waiting columns={2} />);
  // The header stays while waiting, but no form is there to be asked, hence undefined.
  expect([shown.page.querySelector('h1')?.textContent, form.value()]).toEqual(['Head', undefined]);
  await mount<InfoForm>((ref) => <InfoForm ref={ref} columns={2} />);
  // `form` is still the first mount's instance, which React keeps for the same type in the same
  // place.
  expect(Object.keys(form.value() ?? {})).toEqual(form._getFields().map(({ name }) => name));
  expect(shown.page.querySelectorAll('[readonly]')).toHaveLength(3);
});
