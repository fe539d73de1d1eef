/*
 * Draws a single search field on top of FilterBar, whose inherited handlers take the typed text
 * and its submission. The field shows the value that the filters hold, read back through
 * getFiltersFromState.
 */
import type { ReactNode } from 'react';
import { ContainerView, FilterBar, type Filters, filterBarStyles, TextField } from '@/app/kit';
import { componentFactory, rarezeStyleFactory } from '@/framework';

/**
 * The styles searchField and searchIcon used below aren't set here and have to come from
 * filterBarStyles.
 */
const providerFilterBarStyles = rarezeStyleFactory(
  () => ({ container: { justifyContent: 'center' } }),
  filterBarStyles,
);

/** Searches the providers by name. */
export const ProviderFilterBar = componentFactory(
  'ProviderFilterBar',
  ({ Parent }) =>
    class ProviderFilterBar extends Parent<{ hideSearch?: boolean }> {
      static override styleSheet = providerFilterBarStyles;
      static override defaultProps = { searchDelay: 500 };

      /**
       * Puts 'search' before the keys of the caller: none gives ['search'], and ['state'] gives
       * ['search', 'state']. Without it the parent wouldn't be asked for the search text that
       * render shows.
       */
      override getFiltersFromState(extraKeys: readonly string[] = [], forReport = false): Filters {
        return super.getFiltersFromState(['search', ...extraKeys], forReport);
      }

      /**
       * Hiding the search removes the container too, so no empty bar is left.
       */
      override render(): ReactNode {
        if (this.props.hideSearch) return null;
        return (
          <ContainerView className={this.getRootClassName()} style={this.style('container')}>
            <ContainerView style={this.style('searchField')}>
              <TextField
                field="search"
                testID="providerSearch"
                caption={this.langTerm('search')}
                labelPosition="placeholder"
                icon="fal-fa-search"
                iconStyle={this.style('searchIcon')}
                noOptional
                canClear
                autoFill={false}
                autoCorrect={false}
                value={this.getFiltersFromState()['search']}
                onChange={this.onFieldValueChange}
                onSubmitEditing={this.onSearchSubmit}
              />
            </ContainerView>
          </ContainerView>
        );
      }
    },
  { parent: FilterBar },
);
