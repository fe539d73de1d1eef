/*
 * Draws one of two lists of the same 1,000 visits into the page: one made of the application's own
 * list and rows, the other a `FlatList` with plain views. The texts, the row height and the
 * padding are the same in both, so the two can be compared by how they scroll. The page's address
 * chooses between them, and a single context with a store and a theme surrounds either.
 */
import { createRoot } from 'react-dom/client';
import { FlatList, Text, View } from 'react-native';
import { AdvancedText, GenericRow, List } from '@/app/kit';
import { Theme, ZOContext } from '@/framework';
import { DataStore } from '@/store';

interface Visit {
  id: number;
  name: string;
  reason: string;
}
const visits: Visit[] = Array.from({ length: 1000 }, (_, id) => ({
  id,
  name: `Patient ${id + 1}`,
  reason: 'A sore throat since yesterday',
}));
const FILL = { flex: 1 };
const NAME = { fontSize: 18 };

const lists = {
  ours: (
    <List
      data={visits}
      renderItem={({ item, index }) => (
        <GenericRow index={index} style={{ height: 90, padding: 16 }} onPress={() => {}}>
          <AdvancedText style={NAME}>{(item as Visit).name}</AdvancedText>
          <AdvancedText>{(item as Visit).reason}</AdvancedText>
        </GenericRow>
      )}
    />
  ),
  plain: (
    <FlatList
      style={FILL}
      data={visits}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item }) => (
        <View style={{ height: 90, padding: 16 }}>
          <Text style={NAME}>{item.name}</Text>
          <Text>{item.reason}</Text>
        </View>
      )}
    />
  ),
};

const context = { store: new DataStore(), theme: new Theme({}, { platform: 'android' }) };
/**
 * `?ours` becomes `ours` once the question mark is cut off. A name that isn't a key of `lists`
 * leaves the page empty.
 */
const kind = location.search.slice(1) as keyof typeof lists;
createRoot(document.getElementById('root')!).render(
  <ZOContext.Provider value={context}>{lists[kind]}</ZOContext.Provider>,
);
