import { useQueries } from '@tanstack/react-query';
import {
  createContext,
  memo,
  type ReactNode,
  use,
  useDeferredValue,
  useEffect,
  useEffectEvent,
  useMemo,
  useState,
} from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { useDebounce } from '@/core/use-debounce';
import { useSiteContext } from '@/core/workspace/site-context';
import { ListRow } from '@/design/list-row';
import { useTheme } from '@/design/theme/use-theme';
import { useIsInView } from '@/design/use-just-opened';
import { SearchInput } from '@/forms/search-input';
import { InsteadOfData } from '@/pages/instead-of-data';
import { itemsOf, type ListData, searchFor, searchTextOf } from '@/pages/list-items';
import type { ListedVariant, VariantOnSale } from '@/records/variant';
import { useInfiniteProductsOnSale, useStoreVariants, variantPosDetail } from '@/stores/queries';
import { stockFigures } from '../stock-allocation';
import { hasFigures } from './figures';

const MOST_HITS = 10;
const BEFORE_ASKING_MS = 300;

/** What stands in the field, and whether the Enter key was pressed after it. */
type Typed = { text: string; isEntered?: boolean };

const TypedText = createContext<[typed: Typed, setTyped: (typed: Typed) => void]>([{ text: '' }, () => undefined]);

/** Holds what is typed apart from the page around it, so that a key draws the field anew and nothing else. */
export function VariantSearch({ children }: { children: ReactNode }) {
  const [typed, setTyped] = useState<Typed>({ text: '' });
  return <TypedText value={[typed, setTyped]}>{children}</TypedText>;
}

export function VariantSearchField() {
  const [{ text }, setTyped] = use(TypedText);
  return (
    <SearchInput
      searchQuery={text}
      setSearchQuery={(next) => setTyped({ text: next })}
      placeholder="Search products"
      onSubmit={() => setTyped({ text, isEntered: true })}
    />
  );
}

interface VariantHitsProps {
  storeId: number;
  onChoose: (variant: ListedVariant, listedAt: number) => void;
}

/** Lies over the list while something is typed. */
export function VariantHits({ storeId, onChoose }: VariantHitsProps) {
  const { colors } = useTheme();
  const [typed, setTyped] = use(TypedText);
  // The field answers each key at once; the hits follow when there is time.
  const { text, isEntered = false } = useDeferredValue(typed);
  const wanted = text.trim();
  const settled = useDebounce(wanted, BEFORE_ASKING_MS);
  // Thousands of variants are not loaded anew for nobody to search.
  const variants = useStoreVariants(storeId, useIsInView());
  const { data } = variants;
  // By hand: the compiler would put thousands of texts together anew with each key.
  const texts = useMemo(() => itemsOf(data).map(searchedText), [data]);
  if (!wanted) return null;

  const choose = (variant: ListedVariant) => {
    setTyped({ text: '' });
    // A hit may be as old as the list, or the latest that the backend says.
    onChoose(variant, itemsOf(data).includes(variant) ? variants.dataUpdatedAt : Date.now());
  };
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      style={[styles.panel, { backgroundColor: colors.surface, borderColor: colors.outlineVariant }]}
      contentContainerStyle={styles.hits}
    >
      {data ? (
        <Hits {...{ storeId, data, texts, wanted, settled, isEntered, choose }} />
      ) : (
        <InsteadOfData query={variants} />
      )}
    </ScrollView>
  );
}

const searchedText = ({ title, product_title, label, barcode, sku }: ListedVariant) =>
  searchTextOf([title, product_title, label, barcode, sku]);

interface HitsProps {
  storeId: number;
  data: ListData<ListedVariant>;
  texts: string[];
  wanted: string;
  /** The same, once the typing pauses. */
  settled: string;
  isEntered: boolean;
  choose: (variant: ListedVariant) => void;
}

/** What is searched may be old: the backend is asked how many there are, and what they cost. */
function useLatest(storeId: number, hits: ListedVariant[], settled: string, isSettled: boolean): VariantOnSale[] {
  const { data, isPlaceholderData } = useInfiniteProductsOnSale(settled ? storeId : 0, MOST_HITS, settled);
  const listed = itemsOf(data);
  const isListed = (hit: ListedVariant) => listed.some(({ id }) => id === hit.id);
  // It finds a text only as it was typed, and so not all that is found here.
  const others = isSettled && data && !isPlaceholderData ? hits.filter((hit) => !isListed(hit)) : [];
  const details = useQueries({ queries: others.map(({ id }) => variantPosDetail(storeId, id)) });
  return [...listed, ...details.flatMap((detail) => detail.data ?? [])];
}

function Hits({ storeId, data, texts, wanted, settled, isEntered, choose }: HitsProps) {
  const { formatAmount } = useAppSettings();
  const settings = useSiteContext().currentStore?.settings;
  const hits = searchFor(itemsOf(data), texts, wanted).slice(0, MOST_HITS);
  const latest = useLatest(storeId, hits, settled, wanted === settled);

  const chooseOnly = useEffectEvent(() => {
    const [hit, ...others] = hits;
    if (hit && others.length === 0) choose(hit);
  });
  useEffect(() => {
    if (isEntered) chooseOnly();
  }, [isEntered]);

  if (hits.length === 0)
    return (
      <Text variant="bodyMedium" style={styles.none}>
        No matching variants
      </Text>
    );
  return hits.map((hit, index) => {
    const inStock = latest.find(({ id }) => id === hit.id);
    const priced = inStock ?? (hasFigures(hit) ? hit : undefined);
    const price = priced && formatAmount(stockFigures(priced, settings).unitPrice);
    return (
      <Hit
        key={hit.id}
        variant={inStock ?? hit}
        name={hit.label || hit.title}
        figures={inStock ? `${price} • Available: ${inStock.inventory_stock.available_qty}` : price}
        isLast={index === hits.length - 1}
        choose={choose}
      />
    );
  });
}

interface HitProps {
  variant: ListedVariant;
  name: string;
  figures?: string;
  isLast: boolean;
  choose: (variant: ListedVariant) => void;
}

/** By hand: a key that leaves a hit where it was would draw it anew, since it is made in a loop. */
const Hit = memo(function Hit({ variant, name, figures, isLast, choose }: HitProps) {
  return (
    <ListRow
      dense
      title={name}
      // Sizes and colours stand at the end.
      titleNumberOfLines={4}
      description={figures}
      onPress={() => choose(variant)}
      last={isLast}
    />
  );
});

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
