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
import { getQueryErrorStatus } from '@/core/cache/query-cache';
import { useAppSettings } from '@/core/display-settings';
import { useDebounce } from '@/core/use-debounce';
import { useSiteContext } from '@/core/workspace/site-context';
import { ListRow } from '@/design/list-row';
import { useIsInView } from '@/design/use-is-in-view';
import { TextField } from '@/forms/text-field';
import { InsteadOfData } from '@/pages/instead-of-data';
import { itemsOf, searchFor, searchTextOf } from '@/pages/list-items';
import type { ListedVariant } from '@/records/variant';
import { useInfiniteProductsOnSale, useStoreVariants, variantPosDetail } from '@/stores/queries';
import { stockFigures } from '../stock-allocation';
import { hasFigures } from './figures';

const MOST_HITS = 10;
const BEFORE_ASKING_MS = 300;

/** What stands in the field, whether somebody has touched that, and whether the Enter key was pressed after the text. */
type Typed = { text: string; isTouched: boolean; isEntered?: boolean };

const NOTHING: Typed = { text: '', isTouched: false };

const TypedText = createContext<[typed: Typed, setTyped: (typed: Typed) => void]>([NOTHING, () => undefined]);

/** Holds what is typed apart from the page around it, so that a key draws the field anew and nothing else. */
export function VariantSearch({ children }: { children: ReactNode }) {
  const [typed, setTyped] = useState(NOTHING);
  return <TypedText value={[typed, setTyped]}>{children}</TypedText>;
}

export function VariantSearchField() {
  const [{ text }, setTyped] = use(TypedText);
  return (
    <TextField
      isSearchField
      value={text}
      onChangeText={(next) => setTyped({ text: next, isTouched: true })}
      placeholder="Search products"
      onFocus={() => setTyped({ text, isTouched: true })}
      // The Enter key, which a hand scanner sends after its code.
      onSubmitEditing={() => setTyped({ text, isTouched: true, isEntered: true })}
    />
  );
}

interface VariantHitsProps {
  storeId: number;
  onChoose: (variant: ListedVariant, listedAt: number) => void;
}

/** Pushes the list down while something is typed. */
export function VariantHits({ storeId, onChoose }: VariantHitsProps) {
  const [typed, setTyped] = use(TypedText);
  // The field answers each key at once; the hits follow when there is time.
  const { text, isEntered = false } = useDeferredValue(typed);
  const wanted = text.trim();
  const settled = useDebounce(wanted, BEFORE_ASKING_MS);
  // Thousands of names are not loaded for nobody to search.
  const names = useStoreVariants(storeId, useIsInView() && typed.isTouched);
  const known = itemsOf(names.data);
  // By hand: the compiler would put thousands of texts together anew with each key.
  const texts = useMemo(() => known.map(searchedText), [known]);
  if (!wanted) return null;

  const choose: Choose = (variant, answeredAt) => {
    setTyped(NOTHING);
    // A hit may be as old as the list, or as the last answer of the backend.
    onChoose(variant, known.includes(variant) ? names.dataUpdatedAt : answeredAt);
  };
  return (
    <ScrollView keyboardShouldPersistTaps="handled" style={styles.panel}>
      <Hits {...{ storeId, known, texts, wanted, settled, isEntered, choose }} />
    </ScrollView>
  );
}

const searchedText = ({ title, product_title, label, barcode, sku }: ListedVariant) =>
  searchTextOf([title, product_title, label, barcode, sku]);

type Choose = (variant: ListedVariant, answeredAt: number) => void;

interface HitsProps {
  storeId: number;
  /** All names, once they are here. */
  known: ListedVariant[];
  texts: string[];
  wanted: string;
  /** The same, once the typing pauses. */
  settled: string;
  isEntered: boolean;
  choose: Choose;
}

/**
 * What is searched on the phone may be old, or still on its way: the backend is asked for what it finds, how many there
 * are, and what they cost.
 */
function useHits({ storeId, known, texts, wanted, settled }: HitsProps) {
  const answer = useInfiniteProductsOnSale(settled ? storeId : 0, MOST_HITS, settled);
  const isAsking = wanted !== settled || answer.isFetching;
  const isAnswered = wanted === settled && answer.data !== undefined && !answer.isPlaceholderData;
  const listed = itemsOf(answer.data);
  // The same search may have been answered minutes ago; while the next one loads, this is the age of the last.
  const [answeredAt, setAnsweredAt] = useState(0);
  if (answer.dataUpdatedAt && answer.dataUpdatedAt !== answeredAt) setAnsweredAt(answer.dataUpdatedAt);
  const isListed = ({ id }: ListedVariant) => listed.some((variant) => variant.id === id);

  const named = searchFor(known, texts, wanted).slice(0, MOST_HITS);
  // It finds a text only as it was typed, and so not all that is found here.
  const others = isAnswered ? named.filter((hit) => !isListed(hit)) : [];
  const details = useQueries({ queries: others.map(({ id }) => variantPosDetail(storeId, id)) });
  const gone = others.filter((_, index) => getQueryErrorStatus(details[index]?.error) === 404);

  // Until the next answer comes, the last one is searched.
  const found = isAnswered ? listed : searchFor(listed, listed.map(searchedText), wanted);
  const isNamed = ({ id }: ListedVariant) => named.some((hit) => hit.id === id);
  const hits = [...named.filter((hit) => !gone.includes(hit)), ...found.filter((hit) => !isNamed(hit))];
  return {
    hits: hits.slice(0, MOST_HITS),
    answeredAt,
    latest: [...listed, ...details.flatMap(({ data }) => data ?? [])],
    /** Nothing else is to come that matters for this text. */
    isComplete: isAnswered || !isAsking || named.length > 0,
    /** Without a line, what is known here has to do. */
    hasLooked: isAnswered || (!isAsking && known.length > 0),
    answer: { ...answer, isFetching: isAsking },
  };
}

function Hits(props: HitsProps) {
  const { isEntered, choose } = props;
  const { formatAmount } = useAppSettings();
  const settings = useSiteContext().currentStore?.settings;
  const { hits, answeredAt, latest, isComplete, hasLooked, answer } = useHits(props);

  const isInView = useIsInView();
  const chooseOnly = useEffectEvent(() => {
    const [hit, ...others] = hits;
    // A late answer takes nobody away from the page where they are by then.
    if (isInView && hit && others.length === 0) choose(hit, answeredAt);
  });
  useEffect(() => {
    if (isEntered && isComplete) chooseOnly();
  }, [isEntered, isComplete]);

  if (hits.length === 0) {
    return hasLooked ? (
      <Text variant="bodyMedium" style={styles.none}>
        No matching variants
      </Text>
    ) : (
      <InsteadOfData query={answer} />
    );
  }
  return hits.map((hit, index) => {
    const inStock = latest.find(({ id }) => id === hit.id);
    const priced = inStock ?? (hasFigures(hit) ? hit : undefined);
    const price = priced && formatAmount(stockFigures(priced, settings).unitPrice);
    return (
      <Hit
        key={hit.id}
        variant={inStock ?? hit}
        name={inStock?.label || hit.label || hit.title}
        figures={inStock ? `${price} • Available: ${inStock.inventory_stock.available_qty}` : price}
        isLast={index === hits.length - 1}
        answeredAt={answeredAt}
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
  answeredAt: number;
  choose: Choose;
}

/** By hand: a key that leaves a hit where it was would draw it anew, since it is made in a loop. */
const Hit = memo(function Hit({ variant, name, figures, isLast, answeredAt, choose }: HitProps) {
  return (
    <ListRow
      dense
      title={name}
      // Sizes and colours stand at the end.
      titleNumberOfLines={4}
      description={figures}
      onPress={() => choose(variant, answeredAt)}
      last={isLast}
    />
  );
});

const styles = StyleSheet.create({
  panel: { flexGrow: 0 },
  none: { paddingVertical: 16 },
});
