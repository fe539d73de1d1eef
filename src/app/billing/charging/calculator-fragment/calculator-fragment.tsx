/*
 * Shows an amount above a grid of keys and keeps what is typed as a string of digits counted in
 * cents. Until a key is pressed the amount follows the visit's offered price from the store;
 * afterwards the digits win. Display and owner both get the amount from `getPrice`, so what is
 * read through the reference is what stands on the screen.
 */
import type { ReactNode } from 'react';
import { AdvancedText, Button, ContainerView } from '@/app/kit';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { formatMoney } from '@/utils';
import { typeDigits } from '../amounts';
import { getOfferedPrice } from '../offered-price';
import { CalculatorFragmentStyles } from './calculator-fragment-styles';

interface CalculatorProps {
  /** The amount can be read, but not changed. */
  disabled?: boolean;
}

interface CalculatorState {
  /** Of the current visit, in dollars. */
  price: number;
  /** The cents as digits. From the first key on they replace the price, even when they are erased. */
  typedPrice: string | undefined;
}

const ERASE = '<';
/**
 * Digits move in from the right, so "00" turns 2 cents into 200, which is $2.00.
 */
const KEYS = [
  ['1', '2', '3'],
  ['4', '5', '6'],
  ['7', '8', '9'],
  ['00', '0', ERASE],
];

/** A keypad for an amount in cents, which starts at the visit's price. Its owner reads it through a reference. */
export const CalculatorFragment = componentFactory(
  'CalculatorFragment',
  ({ Parent }) =>
    class CalculatorFragment extends Parent<CalculatorProps, CalculatorState> {
      static override styleSheet = CalculatorFragmentStyles;

      /**
       * The price falls back to 0 without a visit, and also while the insurance is unread and the
       * offered price is therefore undefined.
       */
      override resolveState(context: ResolveContext): Values {
        const visit = context.selectors.getCurrentVisit(context.state);
        return this.own(super.resolveState(context), {
          price: (visit && getOfferedPrice(context, visit)?.price) ?? 0,
        });
      }

      /**
       * Starts from an empty string, not from the price. An empty result is ignored, so such a key
       * doesn't replace the price.
       */
      type(key: string): void {
        const typedPrice = typeDigits(this.state.typedPrice ?? '', key);
        if (typedPrice) this.setState({ typedPrice });
      }

      /**
       * Takes off the last digit: "200" becomes "20", or $0.20. On an untouched keypad it leaves
       * an empty string, which sets the price aside and shows zero.
       */
      erase(): void {
        this.setState({ typedPrice: (this.state.typedPrice ?? '').slice(0, -1) });
      }

      /** In cents. */
      getPrice(): number {
        // Compares with undefined because an empty string is a typed amount too, and `Number('')`
        // is 0. The rounding is needed since 19.99 * 100 gives 1998.9999999999998, not 1999.
        const { typedPrice, price } = this.state;
        return typedPrice === undefined ? Math.round(price * 100) : Number(typedPrice);
      }

      /** "12.05" */
      getFormattedPrice(): string {
        return (this.getPrice() / 100).toFixed(2);
      }

      /**
       * The first column gets no line on its left, so lines stand only between keys.
       */
      renderDigitButton(key: string, column: number): ReactNode {
        return (
          <Button
            key={key}
            caption={key}
            accessibilityLabel={key === ERASE ? this.langTerm('erase') : key}
            eventID="billingCalculator"
            style={this.style('key', column > 0 && 'keyLine')}
            internalContainerStyle={this.style('keyFace')}
            captionStyle={this.style('keyCaption')}
            disableWaiting
            disabled={this.props.disabled}
            onPress={key === ERASE ? this.erase : () => this.type(key)}
          />
        );
      }

      /**
       * Splits the cents for display: 1205 gives "12" and "05", and 5 gives "00" and "05". The
       * label carries the whole amount as one text, which the separate pieces don't.
       */
      override render(): ReactNode {
        const cents = this.getPrice();
        return (
          <ContainerView style={this.style('container')}>
            <ContainerView
              style={this.style('display')}
              testID="billingAmount"
              role="status"
              aria-label={formatMoney(cents / 100)}
            >
              <AdvancedText style={this.style('cents')}>$</AdvancedText>
              <AdvancedText style={this.style('cents', 'dollars')}>
                {Math.floor(cents / 100)
                  .toLocaleString()
                  .padStart(2, '0')}
              </AdvancedText>
              <AdvancedText style={this.style('cents')}>{String(cents % 100).padStart(2, '0')}</AdvancedText>
            </ContainerView>
            {KEYS.map((row) => (
              <ContainerView key={row.join()} style={this.style('keyRow')}>
                {row.map(this.renderDigitButton)}
              </ContainerView>
            ))}
          </ContainerView>
        );
      }
    },
);
/**
 * The constant above is only a value; this type of the same name lets an owner type its reference
 * to the keypad.
 */
export type CalculatorFragment = InstanceType<typeof CalculatorFragment>;
