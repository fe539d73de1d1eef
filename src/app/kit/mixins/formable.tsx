/*
 * Lets a component draw a header, a form and a footer from one set of options, each part
 * replaceable by its owner or by a subclass. `_formableRender` starts the chain; the underscored
 * methods choose the owner's `renderFormable…` prop over the component's own method of like name,
 * and call it with the component as `this`. `_formableRenderForm` also fills in fields, mask and
 * column count from the getters. The form is captured as the reference 'form', through which
 * `value` and `getGivenData` read it later.
 */
import type { ReactNode } from 'react';
import { type FormReference, mixinFactory, type StyleValue } from '@/framework';
import { ContainerView } from '../container-view/container-view';
import { DynamicFieldList } from '../dynamic-field-list/dynamic-field-list';
import { LoadingSpinner, type LoadingSpinnerProps } from '../loading-spinner/loading-spinner';
import type { FieldDefinition } from './fields-helper';

export interface FormableOptions {
  fields?: readonly FieldDefinition[];
  fieldMask?: number;
  columns?: number;
  /** A spinner takes the place of the form. */
  waiting?: boolean;
  formProps?: Readonly<Record<string, unknown>>;
  loadingSpinnerContainerStyle?: StyleValue;
  loadingSpinnerProps?: LoadingSpinnerProps;
  /**
   * Further options reach the render functions untouched, so a component can pass its own.
   */
  [option: string]: unknown;
}

type Render = (options: FormableOptions) => ReactNode;

export interface FormableProps {
  columns?: number;
  renderFormableHeader?: Render;
  renderFormableFooter?: Render;
  renderFormableForm?: Render;
  renderFormableLoadingSpinner?: Render;
  loadingSpinnerContainerStyle?: StyleValue;
}

/**
 * The lowest eight bits: a field with mask 4 shares one with it, a field with mask 256 doesn't.
 */
const ALL_FIELDS = 255;

/** Makes a component a form of field definitions, between a header and a footer. */
export const Formable = mixinFactory(
  'Formable',
  ({ Parent }) =>
    class Formable extends Parent<FormableProps> {
      formableGetFormFields(): readonly FieldDefinition[] {
        return [];
      }

      formableGetColumnCount(): number | undefined {
        return this.props.columns;
      }

      formableGetFormFieldMask(): number {
        return ALL_FIELDS;
      }

      formableRenderHeader(_options: FormableOptions): ReactNode {
        return null;
      }

      formableRenderFooter(_options: FormableOptions): ReactNode {
        return null;
      }

      /**
       * 'large' comes before the spread, so `loadingSpinnerProps` can set another size.
       */
      formableRenderLoadingSpinner(options: FormableOptions): ReactNode {
        return (
          <ContainerView
            style={this.style(
              'formableWaitingSpinnerContainer',
              this.props.loadingSpinnerContainerStyle as object,
              options.loadingSpinnerContainerStyle as object,
            )}
          >
            <LoadingSpinner size="large" {...options.loadingSpinnerProps} />
          </ContainerView>
        );
      }

      formableRenderForm(options: FormableOptions): ReactNode {
        const { fields = [], fieldMask, columns, waiting, formProps } = options;
        // Goes through the underscored method so that the owner's spinner counts too. An owner's
        // `renderFormableForm` replaces this whole method and has to heed `waiting` itself.
        if (waiting) return this._formableRenderLoadingSpinner(options);
        // `formProps` is spread last and wins over everything above it; a `formRef` in it would
        // cut `value()` off from the form.
        return (
          <DynamicFieldList
            guarded
            formRef={this.captureReference<FormReference>('form')}
            fields={fields}
            mask={fieldMask}
            columns={columns}
            {...formProps}
          />
        );
      }

      /** What the form holds. */
      value(): ReturnType<FormReference['value']> | undefined {
        // Undefined while no form is drawn, as during waiting.
        return this.getReference<FormReference>('form')?.value();
      }

      getGivenData(): ReturnType<FormReference['value']> | undefined {
        // Undefined also for a form that has no `getGivenData`.
        return this.getReference<FormReference>('form')?.getGivenData?.();
      }

      _formableRenderHeader(options: FormableOptions): ReactNode {
        return (this.props.renderFormableHeader ?? this.formableRenderHeader).call(this, options);
      }

      _formableRenderFooter(options: FormableOptions): ReactNode {
        return (this.props.renderFormableFooter ?? this.formableRenderFooter).call(this, options);
      }

      _formableRenderLoadingSpinner(options: FormableOptions): ReactNode {
        const { renderFormableLoadingSpinner } = this.props;
        return (renderFormableLoadingSpinner ?? this.formableRenderLoadingSpinner).call(this, options);
      }

      _formableRenderForm(options: FormableOptions): ReactNode {
        // The options come after the defaults, so a key given as undefined still displaces one: `{
        // columns: undefined }` hides the component's count.
        return (this.props.renderFormableForm ?? this.formableRenderForm).call(this, {
          fields: this.formableGetFormFields(),
          fieldMask: this.formableGetFormFieldMask(),
          columns: this.formableGetColumnCount(),
          ...options,
        });
      }

      /**
       * Header and footer get the options as given, without the defaults that are filled in for
       * the form.
       */
      formableRender(options: FormableOptions): ReactNode {
        return (
          <>
            {this._formableRenderHeader(options)}
            {this._formableRenderForm(options)}
            {this._formableRenderFooter(options)}
          </>
        );
      }

      _formableRender(options: FormableOptions = {}): ReactNode {
        return this.formableRender(options);
      }
    },
);
