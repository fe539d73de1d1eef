/*
 * Turns a flat list of children into wrapping rows of cells with widths in per cent. `render`
 * collects the spans, `layOutGrid` answers with a cell for each field and blanks for the rest of
 * the last row, and `_renderCell` wraps each in a box. Fields and cells are matched by order
 * alone, so both lists have to be walked in step.
 */
import { Children, isValidElement, type ReactElement, type ReactNode } from 'react';
import { componentFactory, type StyleValue } from '@/framework';
import { toNumber } from '@/utils';
import { ContainerView } from '../container-view/container-view';
import { type GridCell, layOutGrid } from '../form/form-grid';
import { tableViewStyles } from './table-view-styles';

export interface TableViewProps {
  columns?: number;
  /** Between the cells, unless a direction has its own. */
  fieldSpacing?: number;
  horizontalFieldSpacing?: number;
  verticalFieldSpacing?: number;
  /** Keeps the columns on a phone, too. */
  forceMobileColumns?: boolean;
  fieldWrapperStyle?: StyleValue;
  style?: StyleValue;
  children?: ReactNode;
}

/** What the table reads from its children. */
type Cell = ReactElement<{ colSpan?: number | string; formFieldWrapperStyle?: StyleValue }>;

/** Lays its children out in columns; a child can span several. */
export const TableView = componentFactory(
  'TableView',
  ({ Parent }) =>
    class TableView extends Parent<TableViewProps> {
      static override styleSheet = tableViewStyles;

      /**
       * Without a child it draws a blank, whose key comes from the cell.
       */
      _renderCell(cell: GridCell, child?: Cell): ReactNode {
        const { fieldSpacing, horizontalFieldSpacing, verticalFieldSpacing, fieldWrapperStyle } = this.props;
        // The direction's own spacing comes first, then `fieldSpacing`, then the sheet. Zero
        // counts as a value: with `fieldSpacing` 8 and `horizontalFieldSpacing` 0 a cell gets 0 on
        // the right and 8 below.
        const spacing = (own: number | undefined, name: string) =>
          own ?? fieldSpacing ?? this.styleProp(name, 0);
        // The box neither grows nor shrinks, so the percentage holds; the space is padding inside
        // it, as a margin would push a full row beyond 100% and make it wrap.
        return (
          <ContainerView
            key={child?.key ?? `blank-${cell.total}`}
            style={this.style(
              {
                flexGrow: 0,
                flexShrink: 0,
                flexBasis: `${cell.width}%`,
                paddingRight: cell.hasRightSpacing ? spacing(horizontalFieldSpacing, 'FIELD_SPACING_X') : 0,
                paddingBottom: cell.hasBottomSpacing ? spacing(verticalFieldSpacing, 'FIELD_SPACING_Y') : 0,
              },
              fieldWrapperStyle,
              child?.props.formFieldWrapperStyle,
            )}
          >
            {child}
          </ContainerView>
        );
      }

      override render(children?: ReactNode) {
        const { columns, forceMobileColumns, style } = this.props;
        const keepsColumns = forceMobileColumns === true || !this.isMobileView;
        // Missing or zero `columns` give one column, as does a phone without `forceMobileColumns`.
        const count = (keepsColumns && columns) || 1;
        // `toArray` drops null and booleans and gives each element a key, which its cell takes
        // over. Text stays in the list and is drawn without a cell.
        const elements = Children.toArray(children);
        const fields = elements.filter((child): child is Cell => isValidElement(child));
        // In the single column of a phone each span counts as 1, whatever `colSpan` says.
        const cells = layOutGrid(
          fields.map(({ props }) => (keepsColumns ? toNumber(props.colSpan, 1) : 1)),
          count,
        );
        // Moves on only for elements. The position in `elements` won't do, since a text between
        // two fields would shift the cells.
        let index = 0;
        // Cells beyond the number of fields are the blanks; with no field at all none is drawn.
        return (
          <ContainerView
            className={this.getRootClassName()}
            style={this.style('container', style, {
              flexDirection: 'row',
              flexWrap: 'wrap',
              alignItems: 'flex-start',
              alignContent: 'flex-start',
            })}
          >
            {elements.map((child) =>
              isValidElement(child) ? this._renderCell(cells[index++]!, child as Cell) : child,
            )}
            {fields.length > 0 && cells.slice(fields.length).map((cell) => this._renderCell(cell))}
          </ContainerView>
        );
      }
    },
);
export type TableView = InstanceType<typeof TableView>;
