/*
 * Shows a form of sample fields that a text filter narrows down, with two buttons that log its
 * data. A change of the filter updates the page's state, and the render passes that to
 * renderFields, which chooses among the descriptors and turns each into an element. The resulting
 * fields are also collected in demoFields, which the page puts on the global object.
 */
import { createElement } from 'react';
import { Button, Form, LayoutContainer, TextField } from '@/app/kit';
import type { ComponentClass } from '@/framework';
import * as Fields from '../../fields';
import { componentDemoPageFactory, type DemoPage } from './component-demo';
import { chooseFields } from './field-choice';
import { describeFields } from './field-descriptors';

/** The fields on the page by their keys, for a developer's console. */
const demoFields: Record<string, unknown> = {};

/**
 * The annotation makes the compiler check that each export of the fields module is a component
 * class, so a descriptor's kind can index it directly.
 */
const KINDS: Record<keyof typeof Fields, ComponentClass> = Fields;

function renderFields(filter: string | undefined) {
  return chooseFields(describeFields(), filter).map(({ kind, caption, props, key }) => {
    // The order of these properties matters. A caption within props replaces the one above it,
    // while the key replaces the descriptor's own field name, so that two descriptors with the
    // field "date" don't share a value.
    return createElement(KINDS[kind], {
      ref: (field: unknown) => {
        // React passes null when the field unmounts, so a filtered-out key stays here with null.
        demoFields[key] = field;
      },
      key,
      caption: caption ?? `This is a ${kind}`,
      ...props,
      field: key,
    });
  });
}

/**
 * Failures end in the log, because the buttons' handlers return this promise without handling a
 * rejection.
 */
async function logValues(page: DemoPage, validate: boolean) {
  try {
    console.log('Form data: ', await page.getFormData(validate));
  } catch (error) {
    console.log('The form is not valid: ', error);
  }
}

export const FieldDemoPage = componentDemoPageFactory('field', function renderFieldDemo() {
  Object.assign(globalThis, { demoFields });
  const { filter } = this.state;
  return (
    <>
      <LayoutContainer
        direction="vertical"
        spacing={this.styleProp<number>('DEFAULT_PADDING')}
        style={this.style('containerBackground', 'defaultPadding')}
      >
        <TextField
          field="filter"
          caption="Filter Fields"
          value={filter}
          onChange={this.updateFilter}
          description="Filter format: fieldName1,fieldName2:truthyPropName,fieldName3:!falsyPropName:thruthyPropName"
          autoCapitalize="none"
          noOptional
        />
        <Button caption="Dump values" onPress={() => logValues(this, false)} />
        <Button caption="Validate values" onPress={() => logValues(this, true)} />
      </LayoutContainer>
      {/* A key names another field under another filter, and must not bring its old value along. */}
      <Form key={filter} ref={this.setFormReference} columns={this.isMobileView ? 1 : 3}>
        {this.memoize(renderFields, filter)}
      </Form>
    </>
  );
});
