/*
 * Draws a row of steps, each a marker followed by its caption. The marker shows a check, the
 * step's own icon or its number, and its style names are put together from the kind of marker and
 * the state of the step. Those names must exist in the header bar's style sheet, which this
 * component shares.
 */
import { AdvancedText, ContainerView, Icon } from '@/app/kit';
import { componentFactory } from '@/framework';
import type { FlowStep } from '@/navigation';
import { isPlainObject } from '@/utils';
import { headerBarStyles } from './header-bar-styles';

export interface FlowStepsProps {
  steps: readonly FlowStep[];
  /**
   * Only an explicit `false` hides the numbers. When it is left out, they show.
   */
  hasNumbers?: boolean;
}

/** The steps of a flow, each with a marker that says whether it is done. */
export const FlowSteps = componentFactory(
  'FlowSteps',
  ({ Parent }) =>
    class FlowSteps extends Parent<FlowStepsProps> {
      static override styleSheet = headerBarStyles;

      _renderMarker({ icon, number, active, complete }: FlowStep) {
        // A step gives its icon either as a bare name or as an object with a name and a style.
        // Both are brought to the object form here.
        const given = (isPlainObject(icon) ? icon : { icon }) as { icon?: unknown; style?: object };
        // Being complete wins over the step's own icon. An empty name means that the number is
        // drawn instead.
        const name = complete ? 'fas-fa-check' : given.icon == null ? '' : String(given.icon);
        // The kind follows the icon that was given, not the one drawn: a finished step without an
        // icon shows a check but keeps the number's container. `StepNumberContainer` then yields
        // `stepNumberContainer`, `activeStepNumberContainer` and `completeStepNumberContainer`.
        const kind = given.icon == null ? 'StepNumberContainer' : 'StepIconContainer';
        return (
          <ContainerView
            style={this.style(
              'stepBaseIconContainer',
              `s${kind.slice(1)}`,
              active && `active${kind}`,
              complete && `complete${kind}`,
            )}
          >
            {name ? (
              <Icon
                icon={name}
                style={this.style(
                  'stepIcon',
                  active && 'activeStepIcon',
                  complete ? 'completeStepIcon' : given.style,
                )}
              />
            ) : (
              <AdvancedText style={this.style('stepCaption', active && 'activeStepCaption')}>
                {this.props.hasNumbers === false ? '' : number}
              </AdvancedText>
            )}
          </ContainerView>
        );
      }

      override render() {
        // Returns a bare array without a wrapper, so the caller provides the row, and each step's
        // `key` must be unique within the flow.
        return this.props.steps.map((step) => {
          const { key, caption, active, complete } = step;
          return (
            <ContainerView key={key} style={this.style('step')} aria-current={active ? 'step' : undefined}>
              {this._renderMarker(step)}
              <AdvancedText
                style={this.style(
                  'stepCaption',
                  active && 'activeStepCaption',
                  complete && 'completeStepCaption',
                )}
              >
                {caption}
              </AdvancedText>
            </ContainerView>
          );
        });
      }
    },
);
export type FlowSteps = InstanceType<typeof FlowSteps>;
