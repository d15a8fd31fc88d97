import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useTheme } from '@/design/theme/use-theme';
import type { PolicyBlock } from './markdown-blocks';

const HEADINGS = {
  h1: { variant: 'headlineMedium', space: 4 },
  h2: { variant: 'titleLarge', space: 14 },
  h3: { variant: 'titleMedium', space: 10 },
} as const;

/** Every second piece between two "**" is bold. */
const renderInlineBold = (text: string, color: string) =>
  text.split('**').map((piece, index) =>
    index % 2 ? (
      // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of a text have nothing else, and stay where they are
      <Text key={index} variant="bodyMedium" style={[styles.text, styles.bold, { color }]}>
        {piece}
      </Text>
    ) : (
      piece
    ),
  );

export const PolicyMarkdown = ({ blocks }: { blocks: PolicyBlock[] }) => (
  <View style={styles.blocks}>
    {blocks.map((block, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: a text may say the same twice, and its blocks stay where they are
      <Block key={index} block={block} isFirst={index === 0} />
    ))}
  </View>
);

function Block({ block, isFirst }: { block: PolicyBlock; isFirst: boolean }) {
  const { colors } = useTheme();
  if (block.type === 'paragraph') {
    return (
      <Text variant="bodyMedium" style={styles.text}>
        {renderInlineBold(block.text, colors.onSurface)}
      </Text>
    );
  }
  if (block.type === 'list') {
    return (
      <View style={styles.list}>
        {block.items.map((item, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: as above
          <View key={index} style={styles.item}>
            <Text variant="bodyMedium" style={[styles.text, { color: colors.primary }]}>
              •
            </Text>
            <Text variant="bodyMedium" style={[styles.text, styles.fill, { color: colors.onSurfaceVariant }]}>
              {renderInlineBold(item, colors.onSurfaceVariant)}
            </Text>
          </View>
        ))}
      </View>
    );
  }
  const { variant, space } = HEADINGS[block.type];
  return (
    <Text
      role="heading"
      variant={variant}
      style={[styles.bold, { color: colors.onSurface, marginTop: isFirst ? 0 : space }]}
    >
      {block.text}
    </Text>
  );
}

const styles = StyleSheet.create({
  blocks: { gap: 14 },
  text: { lineHeight: 24 },
  bold: { fontWeight: '700' },
  list: { gap: 8 },
  item: { flexDirection: 'row', gap: 8 },
  fill: { flex: 1 },
});
