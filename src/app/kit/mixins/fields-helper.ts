import { mixinFactory } from '@/framework';
import { extend, get, isPlainObject, toNumber } from '@/utils';

/** A form's field as data. */
export interface FieldDefinition {
  name?: string;
  /** How many columns of the form it takes. */
  columns?: number;
  props?: { colSpan?: number; [property: string]: unknown };
  shouldShow?(field: FieldDefinition, ...context: unknown[]): unknown;
  /** Bits: the field shows when it shares one with the form's mask. */
  mask?: number;
  [setting: string]: unknown;
}

type Fields = readonly (FieldDefinition | null | undefined | false)[];

export interface FieldsHelperProps {
  /** Columns by field name; 0 leaves a field out. */
  colSpans?: Readonly<Record<string, unknown>>;
  /** Fields that replace the component's own, or a function that makes them from those. */
  fields?: Fields | ((own: Fields, ...context: unknown[]) => Fields | null | undefined);
  /** Changes to single fields by their names, or a function that changes each. */
  fieldProps?:
    | Readonly<Record<string, Partial<FieldDefinition>>>
    | ((field: FieldDefinition, ...context: unknown[]) => unknown);
}

const CACHE = '_fieldsHelperGetFields';

/** Gives a component a list of fields that its owner can change. */
export const FieldsHelper = mixinFactory(
  'FieldsHelper',
  ({ Parent }) =>
    class FieldsHelper extends Parent<FieldsHelperProps> {
      getColSpan(name: string, fallback?: number): number | undefined {
        const { colSpans } = this.props;
        return toNumber(colSpans?.[name] ?? get(colSpans, name), fallback);
      }

      /** Keeps the list. A component whose fields depend on its state hands over the values that matter. */
      _fieldsHelperMemoizeFields(
        build: (...dependencies: unknown[]) => FieldDefinition[],
        ...dependencies: unknown[]
      ): FieldDefinition[] {
        return this.memoizeWithCacheID(CACHE, build, ...dependencies);
      }

      _fieldsHelperFieldPropsMutator(field: FieldDefinition, ...dependencies: unknown[]): void {
        const { fieldProps } = this.props;
        if (typeof fieldProps === 'function') fieldProps.call(this, field, ...dependencies, this);
        const changes = isPlainObject(fieldProps) && field.name && fieldProps[field.name];
        if (isPlainObject(changes)) extend(true, field, changes);
      }

      _getFields(): FieldDefinition[] {
        const { fields, fieldProps, colSpans } = this.props;
        // An owner's handlers see its present state: older ones must not be kept.
        this.memoizeWithCacheID(
          `${CACHE}Given`,
          (..._given: unknown[]) => this.invalidateMemoizeCache(CACHE),
          fields,
          fieldProps,
          colSpans,
        );
        return this._fieldsHelperMemoizeFields((...dependencies) => {
          const own = this.getFields(...dependencies);
          const list =
            typeof fields === 'function' ? fields.call(this, own, ...dependencies, this) : (fields ?? own);
          return (list ?? []).flatMap((given) => {
            if (!given) return [];
            const field = extend<FieldDefinition>(true, {}, given);
            const span = this.getColSpan(given.name ?? '', given.columns ?? given.props?.colSpan);
            if (Number.isFinite(span)) field.props = { ...field.props, colSpan: span };
            this._fieldsHelperFieldPropsMutator(field, ...dependencies);
            const isHidden =
              field.props?.colSpan === 0 ||
              field.shouldShow?.call(this, field, ...dependencies, this) === false;
            return isHidden ? [] : [field];
          });
        });
      }

      /** The component's own fields. */
      getFields(..._dependencies: unknown[]): Fields {
        return [];
      }
    },
);
