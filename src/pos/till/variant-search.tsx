import { createContext, type ReactNode, use, useDeferredValue, useMemo, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { ListRow } from '@/design/list-row';
import { useTheme } from '@/design/theme/use-theme';
import { useIsInView } from '@/design/use-just-opened';
import { SearchInput } from '@/forms/search-input';
import { InsteadOfData } from '@/pages/instead-of-data';
import { itemsOf, type ListData, searchFor, searchTextOf } from '@/pages/list-items';
import type { VariantOnSale } from '@/records/variant';
import { useStoreVariants } from '@/stores/queries';

const MOST_HITS = 10;

const TypedText = createContext<[text: string, setText: (text: string) => void]>(['', () => undefined]);

/** Holds what is typed apart from the page around it, so that a key draws the field anew and nothing else. */
export function VariantSearch({ children }: { children: ReactNode }) {
  const [text, setText] = useState('');
  return <TypedText value={[text, setText]}>{children}</TypedText>;
}

export function VariantSearchField() {
  const [text, setText] = use(TypedText);
  return <SearchInput searchQuery={text} setSearchQuery={setText} placeholder="Search products" />;
}

interface VariantHitsProps {
  storeId: number;
  onChoose: (variant: VariantOnSale) => void;
}

/** Lies over the list while something is typed. */
export function VariantHits({ storeId, onChoose }: VariantHitsProps) {
  const { colors } = useTheme();
  const [text, setText] = use(TypedText);
  // The field answers each key at once; the hits follow when there is time.
  const wanted = useDeferredValue(text).trim();
  // Thousands of variants are not loaded anew for nobody to search.
  const variants = useStoreVariants(storeId, useIsInView());
  const { data } = variants;
  // By hand: the compiler would put thousands of texts together anew with each key.
  const texts = useMemo(() => itemsOf(data).map(searchedText), [data]);
  if (!wanted) return null;

  const choose = (variant: VariantOnSale) => {
    setText('');
    onChoose(variant);
  };
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      style={[styles.panel, { backgroundColor: colors.surface, borderColor: colors.outlineVariant }]}
      contentContainerStyle={styles.hits}
    >
      {data ? <Hits {...{ data, texts, wanted, choose }} /> : <InsteadOfData query={variants} />}
    </ScrollView>
  );
}

const searchedText = ({ title, product_title, label, barcode, sku }: VariantOnSale) =>
  searchTextOf([title, product_title, label, barcode, sku]);

interface HitsProps {
  data: ListData<VariantOnSale>;
  texts: string[];
  wanted: string;
  choose: (variant: VariantOnSale) => void;
}

function Hits({ data, texts, wanted, choose }: HitsProps) {
  const hits = searchFor(itemsOf(data), texts, wanted).slice(0, MOST_HITS);
  if (hits.length === 0)
    return (
      <Text variant="bodyMedium" style={styles.none}>
        No matching variants
      </Text>
    );
  return hits.map((variant, index) => (
    <ListRow
      key={variant.id}
      dense
      title={variant.label || variant.title}
      // Sizes and colours stand at the end.
      titleNumberOfLines={4}
      onPress={() => choose(variant)}
      last={index === hits.length - 1}
    />
  ));
}

const styles = StyleSheet.create({
  panel: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    maxHeight: '100%',
    borderBottomWidth: StyleSheet.hairlineWidth,
    boxShadow: '0px 8px 16px rgba(0,0,0,0.16)',
  },
  hits: { paddingHorizontal: 16 },
  none: { paddingVertical: 16 },
});
