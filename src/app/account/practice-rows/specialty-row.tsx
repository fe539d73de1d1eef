/*
 * Shows a specialty as a coloured header with its label and number of practices, and lists those
 * practices beneath while it is open. The expandable parent draws the header row and holds the
 * `expanded` flag. This class adds the list, disables the practices that the master user already
 * has, and passes the `onSelectPractice` prop on to the rows.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, ExpandableRow, expandableRowStyles } from '@/app/kit';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  rarezeStyleFactory,
  type Values,
} from '@/framework';
import type { ID, Practice } from '@/store';
import { type PracticeChoice, PracticeRow } from './practice-row';

interface SpecialtyRowProps {
  /**
   * `practices` may be null or absent, which counts as an empty list.
   */
  specialty: { id: ID; label: string; practices?: readonly Practice[] | null };
  onSelectPractice?: Handler<PracticeChoice>;
}

const specialtyRowStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  // The label uses this contrast colour on the main colour, and the badge swaps the two.
  const color = theme.contrastColor(theme.MAIN_COLOR);
  const text = { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_SMALL };
  // The arrow is positioned absolutely in a strip 1.5 paddings wide, and the header's left padding
  // has the same width so that the label starts beside it. Change both together. With a padding of
  // 16 each is 24, and the header is 30 high on mobile and 24 elsewhere.
  return {
    rowContainer: { backgroundColor: theme.MAIN_COLOR, mobile: { paddingVertical: 0 } },
    rowContentExpandable: { paddingRight: 0 },
    arrowContainer: { position: 'absolute', left: 0, right: 'auto', top: 0, bottom: 0, width: padding * 1.5 },
    arrowIconActive: { color },
    arrowIconInactive: { color },
    header: {
      flexGrow: 1,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      height: padding * (theme.IS_MOBILE ? 1.875 : 1.5),
      paddingLeft: padding * 1.5,
      paddingRight: padding * 0.5,
    },
    label: { ...text, color },
    badge: {
      ...text,
      color: theme.MAIN_COLOR,
      backgroundColor: color,
      borderRadius: 12,
      paddingHorizontal: 8,
    },
  };
}, expandableRowStyles);

/** A specialty, which opens to list its practices. */
export const SpecialtyRow = componentFactory(
  'SpecialtyRow',
  ({ Parent }) =>
    class SpecialtyRow extends Parent<
      SpecialtyRowProps,
      { ownPracticeIDs: readonly number[] | null | undefined }
    > {
      static override styleSheet = specialtyRowStyles;
      static override defaultProps = {
        expandedIcon: 'fal-fa-angle-down',
        collapsedIcon: 'fal-fa-angle-right',
      };

      override resolveState(context: ResolveContext<SpecialtyRowProps>): Values {
        // Without a master user or a list of IDs this is empty, and then no practice row is
        // disabled.
        const ownPracticeIDs = context.selectors.getMasterUser(context.state)?.practice_ids;
        return this.own(super.resolveState(context), { ownPracticeIDs });
      }

      /**
       * The index restarts at 0 in each specialty, so the test IDs built from it repeat when
       * several are open.
       */
      renderPractices(practices: readonly Practice[]): ReactNode {
        return practices.map((practice, index) => (
          <PracticeRow
            key={practice.id}
            practice={practice}
            index={index}
            disabled={this.state.ownPracticeIDs?.includes(practice.id)}
            onSelectPractice={this.props.onSelectPractice}
          />
        ));
      }

      override render(): ReactNode {
        // The list stands outside the parent's render, below the header row. Its rows exist only
        // while the specialty is open, so closing it unmounts them.
        const { label, practices } = this.props.specialty;
        return (
          <ContainerView>
            {super.render(
              <ContainerView style={this.style('header')}>
                <AdvancedText style={this.style('label')}>{label}</AdvancedText>
                <AdvancedText style={this.style('badge')}>{String(practices?.length ?? 0)}</AdvancedText>
              </ContainerView>,
            )}
            {this.isComponentFlag('expanded') && this.renderPractices(practices ?? [])}
          </ContainerView>
        );
      }
    },
  { parent: ExpandableRow },
);
