import { Image } from 'expo-image';
import { type ComponentProps, Fragment } from 'react';
import { StyleSheet, View } from 'react-native';
import { Divider, Text } from 'react-native-paper';
import { CodeImageGenerator } from '@/design/pictures/code-image';
import { useTheme } from '@/design/theme/use-theme';
import type { Cells, Column, Row, Section } from './sections';

type WordsProps = ComponentProps<typeof Text> & { muted?: boolean };

/** Ignores the phone's text size: larger text would push the sums off the paper. */
function Words({ muted = false, variant = 'bodySmall', style, ...text }: WordsProps) {
  const { colors } = useTheme();
  const color = muted ? colors.textSecondary : colors.onSurface;
  return <Text allowFontScaling={false} variant={variant} style={[{ color }, style]} {...text} />;
}

/** A section in the preview. */
export function SectionView({ section }: { section: Section }) {
  const { colors } = useTheme();
  const frame = [styles.frame, { borderColor: colors.outlineVariant }];
  switch (section.kind) {
    case 'heading':
      return (
        <View style={styles.heading}>
          <Words muted>{section.date}</Words>
          <Words muted>{section.reference}</Words>
        </View>
      );
    case 'logo':
      return <Image source={section.address} contentFit="cover" alt="Logo" style={styles.logo} />;
    case 'business':
      return (
        <View style={styles.business}>
          <Words variant="titleMedium" style={styles.centred}>
            {section.name}
          </Words>
          <Words muted style={styles.centred}>
            {section.address}
          </Words>
          {section.contacts ? (
            <Words muted style={styles.centred}>
              {section.contacts}
            </Words>
          ) : null}
          <View style={[styles.rule, { backgroundColor: colors.outline }]} />
          <Words variant="labelLarge">{section.title}</Words>
        </View>
      );
    case 'rows':
      return <Rows rows={section.rows} />;
    case 'box':
      return (
        <View style={frame}>
          <Words variant="labelMedium" style={styles.title}>
            {section.title}
          </Words>
          {section.blocks.map((rows, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a document never changes
            <Fragment key={index}>
              <Divider />
              <Rows rows={rows} />
            </Fragment>
          ))}
        </View>
      );
    case 'table': {
      const { columns, lines, totals } = section;
      // A sum must not wrap.
      const longest = Math.max(...[...lines, ...totals].map(({ TOTAL = '' }) => TOTAL.length));
      const table = { columns, totalWidth: Math.max(FIGURE_WIDTH, 7.5 * longest) };
      return (
        <View style={frame}>
          <TableRow {...table} />
          {lines.map((cells) => (
            <TableRow key={cells.SN} {...table} cells={cells} />
          ))}
          <Divider />
          {totals.map((cells) => (
            <TableRow key={cells.ITEMS} {...table} cells={cells} />
          ))}
        </View>
      );
    }
    case 'code':
      return (
        <View style={styles.code}>
          <CodeImageGenerator value={section.value} size={section.size} />
        </View>
      );
    case 'note':
      return <Words style={styles.centred}>{section.text}</Words>;
  }
}

function Rows({ rows }: { rows: Row[] }) {
  return (
    <View style={styles.rows}>
      {rows.map(({ label, value }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a document never changes
        <View key={index} style={styles.row}>
          <Words muted style={styles.label}>
            {label}
          </Words>
          {value ? <Words style={styles.value}>{value}</Words> : null}
        </View>
      ))}
    </View>
  );
}

/** A row of the table. Without cells it shows the headings. */
function TableRow({ columns, totalWidth, cells }: { columns: Column[]; totalWidth: number; cells?: Cells }) {
  return (
    <View style={styles.tableRow}>
      {columns.map((column) => (
        <Words
          key={column}
          variant={cells ? 'bodySmall' : 'labelSmall'}
          muted={column === 'ITEMS' && cells !== undefined}
          style={[cellStyles[column], column === 'TOTAL' && { width: totalWidth }]}
        >
          {cells ? cells[column] : column}
        </Words>
      ))}
    </View>
  );
}

/** Wide enough for the longest heading. */
const FIGURE_WIDTH = 76;
const figure = { width: FIGURE_WIDTH, textAlign: 'right' } as const;
const cellStyles = StyleSheet.create({
  SN: { width: 28 },
  ITEMS: { flex: 1, minWidth: 0 },
  QUANTITY: figure,
  DELIVERED: figure,
  UNIT: figure,
  TOTAL: figure,
} satisfies Record<Column, object>);

const styles = StyleSheet.create({
  heading: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12 },
  logo: { width: 24, height: 24, borderRadius: 12, alignSelf: 'center' },
  business: { alignItems: 'center' },
  rule: { width: 40, height: 2, marginVertical: 8 },
  centred: { textAlign: 'center' },
  frame: { borderWidth: 1, borderRadius: 12, overflow: 'hidden' },
  title: { padding: 12 },
  rows: { padding: 12, gap: 8 },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  // Fits "Address" on the narrowest roll.
  label: { flex: 1, minWidth: 52 },
  value: { flexShrink: 1, maxWidth: '65%', textAlign: 'right' },
  tableRow: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 8, paddingVertical: 10, gap: 6 },
  code: { alignItems: 'center' },
});
