import { type ReactNode, type Ref, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import {
  type LayoutChangeEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  Platform,
  ScrollView,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { drawnRows, FIRST_DRAWN } from './drawn-rows';

export type FromEndListRef = { toEnd: (options: { animated: boolean }) => void };

type FromEndListProps<Item> = {
  ref: Ref<FromEndListRef>;
  /** The last one is the first to be seen. */
  items: Item[];
  row: (item: Item) => ReactNode;
  /** Stands above the first row. */
  top: ReactNode;
  /** How far the end is from the lower edge. */
  onScroll: (fromEnd: number) => void;
  /** The user pulls down at the top. */
  onPull: () => void;
};

/**
 * A long list that opens at its end and grows at its top, without moving what is being read: places are counted from
 * the end. A browser scrolls like that by itself; on a phone the whole list stands on its head, and each row in it.
 */
export function FromEndList<Item extends { id: string }>(props: FromEndListProps<Item>) {
  const { ref, items, row, top, onScroll, onPull } = props;
  const [drawn, setDrawn] = useState(FIRST_DRAWN);
  const [heights] = useState(() => new Map<string, number>());
  const place = useRef({ fromEnd: 0, height: 0 });
  const scroller = useRef<ScrollView>(null);
  const wasAtTop = useRef(false);

  const draw = () => {
    const { fromEnd, height } = place.current;
    if (height) setDrawn((now) => drawnRows(now, items, heights, fromEnd, height));
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: other rows are the occasion
  useLayoutEffect(draw, [items]);
  useImperativeHandle(
    ref,
    () => ({
      toEnd: ({ animated }) => {
        // A long way would lead past rows that aren't drawn.
        const isNear = place.current.fromEnd < 3 * place.current.height;
        scroller.current?.scrollTo({ y: 0, animated: animated && isNear });
      },
    }),
    [],
  );

  const follow = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    if (!nativeEvent.layoutMeasurement.height) return;
    place.current = { fromEnd: Math.abs(nativeEvent.contentOffset.y), height: nativeEvent.layoutMeasurement.height };
    draw();
    onScroll(place.current.fromEnd);
  };
  const isAtTop = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) =>
    nativeEvent.contentOffset.y + nativeEvent.layoutMeasurement.height >= nativeEvent.contentSize.height - 1;
  const measure = (id: string, height: number) => {
    // A page beneath another one has no heights.
    if (!height || heights.get(id) === height) return;
    heights.set(id, height);
    draw();
  };

  const end = items.length - drawn.newer;
  const rows = items.slice(Math.max(0, end - drawn.count), end);
  const parts = [
    <View key="top" style={[styles.row, notHeld]}>
      {top}
    </View>,
    <View key="older" style={[notHeld, { height: drawn.above }]} />,
    ...rows.map((item) => <Row key={item.id} item={item} row={row} onHeight={measure} />),
    <View key="newer" style={[notHeld, { height: drawn.below }]} />,
  ];
  return (
    <ScrollView
      ref={scroller}
      style={styles.list}
      contentContainerStyle={styles.content}
      maintainVisibleContentPosition={{ minIndexForVisible: 0 }}
      onLayout={({ nativeEvent }) => {
        place.current.height = nativeEvent.layout.height;
        draw();
      }}
      onScroll={follow}
      scrollEventThrottle={16}
      onScrollBeginDrag={(event) => {
        wasAtTop.current = isAtTop(event);
      }}
      onScrollEndDrag={(event) => {
        if (wasAtTop.current && isAtTop(event)) onPull();
      }}
      keyboardShouldPersistTaps="handled"
    >
      {Platform.OS === 'web' ? parts : parts.reverse()}
    </ScrollView>
  );
}

type RowProps<Item> = {
  item: Item;
  row: (item: Item) => ReactNode;
  onHeight: (id: string, height: number) => void;
};

function Row<Item extends { id: string }>({ item, row, onHeight }: RowProps<Item>) {
  const measure = ({ nativeEvent }: LayoutChangeEvent) => onHeight(item.id, nativeEvent.layout.height);
  return (
    <View collapsable={false} onLayout={measure} style={styles.row}>
      {row(item)}
    </View>
  );
}

/** When something above or below changes, a browser holds a row where it is, never this. */
const notHeld = { overflowAnchor: 'none' } as ViewStyle;

// Turned about both axes: about one alone, some phones take seconds to draw a list.
const onItsHead = Platform.OS === 'web' ? {} : { transform: [{ scale: -1 }] };

const styles = StyleSheet.create({
  list: Platform.OS === 'web' ? { flexDirection: 'column-reverse' } : onItsHead,
  content: { paddingVertical: 12 },
  row: onItsHead,
});
