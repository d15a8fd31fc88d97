import { ScrollView, StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { Glyph } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';

const HEIGHT = 200;

/** Lines with a check mark, in a box that scrolls. */
export const CheckMarkList = ({ lines }: { lines: { id: number | string; text: string }[] }) => (
  <ScrollView nestedScrollEnabled style={styles.list} contentContainerStyle={styles.lines}>
    {lines.map(({ id, text }) => (
      <CheckMarkLine key={id} text={text} />
    ))}
  </ScrollView>
);

export function CheckMarkLine({ text, numberOfLines }: { text: string; numberOfLines?: number }) {
  const { colors } = useTheme();
  return (
    <View style={styles.line}>
      <Glyph name="check-circle" size={18} color={colors.primary} />
      <Text variant="bodyMedium" numberOfLines={numberOfLines} style={styles.text}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  list: { maxHeight: HEIGHT, flexGrow: 0 },
  lines: { gap: 8 },
  line: { flexDirection: 'row', gap: 8 },
  text: { flex: 1 },
});
