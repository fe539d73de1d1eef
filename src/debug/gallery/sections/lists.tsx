/*
 * Shows long, grouped and paged lists, and single rows, filled with generated people. The fixed
 * lists get all their records at once. The paged one mixes in a data source that asks for a range,
 * waits, then stores the loaded records in state, from which the rows are drawn. Two flags turn
 * the same component into an empty list or a failing one.
 */
import {
  AdvancedText,
  ContainerView,
  DataSource,
  ExpandableRow,
  GenericRow,
  List,
  type LoadRequest,
  type RowRenderArguments,
} from '@/app/kit';
import { componentFactory } from '@/framework';
import { sleep } from '@/utils';
import type { GallerySection } from '../catalogue';

interface Person {
  id: number;
  name: string;
}

const NAMES = ['Ada Moreno', 'Ben Okafor', 'Chloé Martin', 'Dmitri Volkov', 'Elena García', 'Farid Haddad'];
/**
 * Ids start at first and the number in a name is one higher, while the names repeat after six. For
 * example, people(2, 5) gives id 5 as 'Farid Haddad 6' and id 6 as 'Ada Moreno 7'. A negative
 * count gives an empty array, because Array.from treats a negative length as zero.
 */
const people = (count: number, first = 0): Person[] =>
  Array.from({ length: count }, (_, index) => ({
    id: first + index,
    name: `${NAMES[(first + index) % NAMES.length]} ${first + index + 1}`,
  }));

/**
 * The fixed height bounds the list inside, so its rows have something to scroll in. The const
 * assertion keeps 'stretch' a literal type, which a style needs.
 */
const BOX = {
  height: 320,
  alignSelf: 'stretch',
  flexGrow: 1,
  borderWidth: 1,
  borderColor: '#D1D5DB',
} as const;
const LINE = { height: 1, backgroundColor: '#E5E7EB' };

/**
 * The list hands over items as unknown, hence the cast; use this only with Person records. The
 * press returns a promise that lasts 100 milliseconds.
 */
const renderPerson = ({ item, index }: { item: unknown; index: number }) => (
  <GenericRow index={index} style={{ padding: 16 }} onPress={() => sleep(100)}>
    <AdvancedText>{(item as Person).name}</AdvancedText>
  </GenericRow>
);

const PagedPeople = componentFactory(
  'PagedPeople',
  ({ Parent }) =>
    class PagedPeople extends Parent<{ isEmpty?: boolean; fails?: boolean }, { people: readonly Person[] }> {
      override dataSourceIsResponsive() {
        return true;
      }
      /**
       * Gives undefined until the first page has been stored, which is why the loader falls back
       * to an empty array.
       */
      override getDataSourceItems() {
        return this.getState('people');
      }
      /**
       * Waits first, so the failing list also spends 700 milliseconds loading before it throws.
       */
      override async onDataSourceLoadItems({ offset, limit }: LoadRequest) {
        await sleep(700);
        if (this.props.fails) throw new Error('The list could not be loaded.');
        // Cuts the last page to what is left of 65 people: offset 60 with limit 20 gives min(20,
        // 5), so 5 records with ids 60 to 64. At offset 65 the result is empty.
        const found = this.props.isEmpty ? [] : people(Math.min(limit, 65 - offset), offset);
        // Keeps only the records before the offset and appends the new page. Loading again from
        // offset 0 therefore replaces everything, and repeating a page does not double its rows.
        this.setState({ people: [...(this.getState('people') ?? []).slice(0, offset), ...found] });
        return this.dataSourceLoadedItemsResponse(found, 65, this.props.isEmpty ? 0 : 65);
      }
      /**
       * The key sits on a wrapper, because renderPerson sets none on the row it returns.
       */
      override renderDataSourceRow({ item, index, key }: RowRenderArguments) {
        return <ContainerView key={key}>{renderPerson({ item, index })}</ContainerView>;
      }
      /** Shows no toast: the list that fails on purpose would open the gallery with an error over it. */
      override showToast() {
        return undefined;
      }
      override render() {
        return (
          <ContainerView style={BOX} testID={this.props.testID}>
            {this.renderDataSource()}
          </ContainerView>
        );
      }
    },
  { mixins: [DataSource] },
);

/**
 * The grouped example starts each section at index * 40, so the ids run 0 to 39, 40 to 79 and 80
 * to 119 and no person appears in two sections.
 */
export const lists: GallerySection = {
  title: 'Lists and rows',
  examples: {
    'A thousand rows': () => (
      <ContainerView style={BOX} testID="thousand">
        <List
          data={people(1000)}
          renderItem={renderPerson}
          renderSeparator={() => <ContainerView style={LINE} />}
        />
      </ContainerView>
    ),
    'Sections with headers that stay': () => (
      <ContainerView style={BOX} testID="sections">
        <List
          grouped
          stickySectionHeadersEnabled
          data={['Morning', 'Noon', 'Evening'].map((title, index) => ({
            title,
            data: people(40, index * 40),
          }))}
          renderItem={renderPerson}
          renderSectionHeader={({ section }) => (
            <AdvancedText style={{ backgroundColor: '#F3F4F6', padding: 8 }}>{section.title}</AdvancedText>
          )}
        />
      </ContainerView>
    ),
    'Pages of a service: pull to refresh, more at the end': () => <PagedPeople testID="paged" />,
    'Nobody there, and a service that fails': () => (
      <>
        <PagedPeople isEmpty />
        <PagedPeople fails />
      </>
    ),
    // The first row's press handler does nothing; the disabled row has none. The expandable rows
    // differ in their start: one begins closed with its text limited to one line, the other is
    // given as expanded.
    Rows: () => (
      <ContainerView style={{ width: '100%' }}>
        <GenericRow onPress={() => {}}>
          <AdvancedText>A row</AdvancedText>
        </GenericRow>
        <GenericRow disabled>
          <AdvancedText>A disabled row</AdvancedText>
        </GenericRow>
        <ExpandableRow testID="expandable">
          <AdvancedText numberOfLines={1}>
            A row that opens, with a text that is longer than one line
          </AdvancedText>
        </ExpandableRow>
        <ExpandableRow expanded>
          <AdvancedText>
            An open row, with a text that is longer than one line and goes on and on
          </AdvancedText>
        </ExpandableRow>
      </ContainerView>
    ),
  },
};
