import type { ReactNode } from 'react';
import { mixinFactory, type StyleInput } from '@/framework';
import { langTerm } from '@/language';
import { extend, isPlainObject } from '@/utils';
import { Button, type ButtonProps } from '../button/button';
import { NavigationButtons } from '../navigation-buttons/navigation-buttons';

/** A button as a panel or page describes it. What the list depends on comes before the component. */
export interface ButtonDefinition extends Omit<ButtonProps, 'ref'> {
  /** Under which `buttonProps` knows it. */
  name?: string;
  testID?: string;
  shouldShow?(definition: ButtonDefinition, ...context: unknown[]): unknown;
}

type Definitions = readonly (ButtonDefinition | null | undefined | false)[];

export interface ButtonsHelperProps {
  /** Buttons that replace the component's own, or a function that makes them from those. */
  buttons?: Definitions | ((own: Definitions, ...context: unknown[]) => Definitions | null | undefined);
  /** Changes to single buttons by their names, or a function that changes each. */
  buttonProps?:
    | Readonly<Record<string, Partial<ButtonDefinition>>>
    | ((definition: ButtonDefinition, ...context: unknown[]) => unknown);
  buttonContainerStyle?: StyleInput;
}

interface Pageable {
  onBack?: ButtonProps['onPress'];
  canNavigateBack?(): unknown;
}

const CACHE = '_buttonsHelperGetButtons';

/** Gives a panel or page a list of buttons that its owner can change. */
export const ButtonsHelper = mixinFactory(
  'ButtonsHelper',
  ({ Parent }) =>
    class ButtonsHelper extends Parent<ButtonsHelperProps> {
      /** The component's own buttons. */
      getButtons(..._dependencies: unknown[]): Definitions {
        return [];
      }

      /**
       * Keeps the list while the given values stay the same. A component whose buttons depend on its state names
       * that here: `return super._buttonsHelperMemoizeButtons(build, this.isWaiting())`.
       */
      _buttonsHelperMemoizeButtons(
        build: (...dependencies: unknown[]) => ButtonDefinition[],
        ...dependencies: unknown[]
      ): ButtonDefinition[] {
        return this.memoizeWithCacheID(CACHE, build, ...dependencies);
      }

      _buttonsHelperButtonPropsMutator(definition: ButtonDefinition, ...dependencies: unknown[]): void {
        const { buttonProps } = this.props;
        if (typeof buttonProps === 'function') buttonProps.call(this, definition, ...dependencies, this);
        const changes = isPlainObject(buttonProps) && definition.name && buttonProps[definition.name];
        if (isPlainObject(changes)) Object.assign(definition, extend(true, {}, definition, changes));
      }

      _getButtons(): ButtonDefinition[] {
        const { buttons, buttonProps } = this.props;
        // An owner's handlers see its present state: older ones must not be kept.
        this.memoizeWithCacheID(
          `${CACHE}Given`,
          (..._given: unknown[]) => this.invalidateMemoizeCache(CACHE),
          buttons,
          buttonProps,
        );
        return this._buttonsHelperMemoizeButtons((...dependencies) => {
          const own = this.getButtons(...dependencies);
          const list =
            typeof buttons === 'function' ? buttons.call(this, own, ...dependencies, this) : (buttons ?? own);
          return (list ?? []).flatMap((button) => {
            if (!button) return [];
            const definition = { ...button };
            this._buttonsHelperButtonPropsMutator(definition, ...dependencies);
            const { shouldShow } = definition;
            return !shouldShow || shouldShow.call(this, definition, ...dependencies, this)
              ? [definition]
              : [];
          });
        });
      }

      getBackButtonDefinition(changes?: Partial<ButtonDefinition>): ButtonDefinition {
        const { onBack, canNavigateBack } = this as Pageable;
        return {
          name: 'back',
          eventID: 'back',
          caption: langTerm('back'),
          onPress: onBack,
          testID: 'back',
          shouldShow: canNavigateBack,
          ...changes,
        };
      }

      _renderButtons(args?: object): ReactNode {
        return this.renderButtons({ buttons: this._getButtons(), ...args });
      }

      renderButtons({ buttons }: { buttons: readonly ButtonDefinition[] }): ReactNode {
        return (
          <NavigationButtons
            vertical={this.isMobileView}
            style={this.style('buttonsContainer', this.props.buttonContainerStyle)}
          >
            {buttons.map((button, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a button is known by its place
              <Button key={`button-${index}`} {...button} />
            ))}
          </NavigationButtons>
        );
      }
    },
);
