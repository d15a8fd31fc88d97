import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { AppSurface } from '@/design/cards/surface';
import type { GlyphName } from '@/design/pictures/glyph';
import { StateView } from '@/design/states/state-view';
import { AppSectionHeader } from '@/design/texts/section-header';
import { InsteadOfData } from '@/pages/instead-of-data';
import type { PageQuery } from '@/pages/page';

/** Joins the parts that are known: "Cashier | Acme Stores". */
export const joinTexts = (...parts: (string | null | undefined)[]) => parts.filter(Boolean).join(' | ');

type HiringListProps<Item> = {
  title: string;
  list: PageQuery<Item[]>;
  empty: { title: string; description: string; icon: GlyphName };
  row: (item: Item) => ReactNode;
};

/** A list under a heading, with a card for each entry. */
export function HiringList<Item extends { id: number }>({ title, list, empty, row }: HiringListProps<Item>) {
  return (
    <View style={styles.list}>
      <AppSectionHeader title={title} />
      {list.data ? null : <InsteadOfData query={list} />}
      {list.data?.length === 0 ? <StateView compact tone="neutral" {...empty} /> : null}
      {list.data?.map((item) => (
        <AppSurface key={item.id} gap={8}>
          {row(item)}
        </AppSurface>
      ))}
    </View>
  );
}

/** A title and the line below it. */
export const JobTexts = ({ title, facts }: { title: string; facts?: string | null }) => (
  <View>
    <Text variant="titleSmall">{title}</Text>
    {facts ? <Text variant="bodyMedium">{facts}</Text> : null}
  </View>
);

export const styles = StyleSheet.create({
  list: { gap: 12 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
