/*
 * Presets a text field for e-mail addresses, with capitalising and correcting turned off. Without
 * a caption it shows a translated one under a fixed name.
 */
import { componentFactory } from '@/framework';
import { noe } from '@/utils';
import { TextField } from '../text-field/text-field';

export const EmailField = componentFactory(
  'EmailField',
  ({ Parent }) =>
    class EmailField extends Parent {
      static override defaultProps: object = {
        autoCapitalize: 'none',
        autoComplete: 'email',
        autoCorrect: false,
        canClear: false,
        keyboardType: 'email-address',
      };

      override resolveProps(...args: Parameters<InstanceType<typeof Parent>['resolveProps']>): this['props'] {
        const props = super.resolveProps(...args);
        // A given caption leaves everything as the parent resolved it; the fixed name goes only
        // with the translated caption.
        if (!noe(props.caption)) return props;
        // The name must not change with the language of the caption.
        return {
          ...props,
          field: props.field ?? 'email_address',
          caption: this.langTerm('email_address'),
        };
      }
    },
  { parent: TextField },
);
export type EmailField = InstanceType<typeof EmailField>;
