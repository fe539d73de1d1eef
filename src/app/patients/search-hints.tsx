/*
 * Draws a small block of text from language terms: a centred title, a lead line and one bulleted
 * line for each hint. It keeps no state, so the caller's props decide which terms are shown.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView } from '@/app/kit';
import { componentFactory, rarezeStyleFactory } from '@/framework';
import type { TermKey } from '@/language';

interface SearchHintsProps {
  title: TermKey;
  lead: TermKey;
  /**
   * Each term also serves as the React key of its line, so a list must not repeat one. An empty
   * list leaves just the title and the lead.
   */
  hints: readonly TermKey[];
}

const searchHintsStyles = rarezeStyleFactory((theme) => ({
  container: { padding: theme.DEFAULT_PADDING * 0.75, gap: 2 },
  text: { fontSize: theme.FONT_SIZE_SMALL },
  title: { ...theme.FONT_SEMIBOLD, textAlign: 'center', paddingBottom: theme.DEFAULT_PADDING / 2 },
}));

/** Shown in a picker without results: says what can be searched for. */
export const SearchHints = componentFactory(
  'SearchHints',
  ({ Parent }) =>
    class SearchHints extends Parent<SearchHintsProps> {
      static override styleSheet = searchHintsStyles;

      override render(): ReactNode {
        const { title, lead, hints } = this.props;
        return (
          <ContainerView style={this.style('container')}>
            <AdvancedText style={this.style('text', 'title')}>{this.langTerm(title)}</AdvancedText>
            <AdvancedText style={this.style('text')}>{this.langTerm(lead)}</AdvancedText>
            {hints.map((hint) => (
              <AdvancedText key={hint} style={this.style('text')}>
                {this.langTerm(hint, '• {term}')}
              </AdvancedText>
            ))}
          </ContainerView>
        );
      }
    },
);
