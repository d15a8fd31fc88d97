import { ScrollView, StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { BottomSheet } from '@/design/bottom-sheet';
import { Button } from '@/design/button';
import { KvrImage } from '@/design/kvr-image';
import { ListRow } from '@/design/list-row';
import { useTheme } from '@/design/theme/use-theme';
import type { DialogSwitch } from '@/forms/picker-dialog';

interface Entry {
  id: number;
  title: string;
  lines: string[];
  picture: string;
}

interface SwitchSheetProps {
  title: string;
  sheet: DialogSwitch;
  entries: Entry[];
  marked: number | null;
  onMark: (id: number) => void;
  canSwitch: boolean;
  isSwitching: boolean;
  onSwitch: () => void;
}

/** A list of places to work in, of which one is marked and then switched to. */
export function SwitchSheet({
  title,
  sheet,
  entries,
  marked,
  onMark,
  canSwitch,
  isSwitching,
  onSwitch,
}: SwitchSheetProps) {
  const { colors } = useTheme();
  return (
    <BottomSheet
      open={Boolean(sheet.value)}
      setOpen={(open) => (open ? sheet.onTrue() : sheet.onFalse())}
      snapPoint="80%"
    >
      <View style={styles.sheet}>
        <Text variant="titleMedium" accessibilityRole="header" style={styles.title}>
          {title}
        </Text>
        <ScrollView style={[styles.list, { borderColor: colors.outlineVariant }]} contentContainerStyle={styles.rows}>
          {entries.map(({ id, title: name, lines, picture }, index) => (
            <ListRow
              key={id}
              title={name}
              descriptionComponent={
                <Text variant="bodySmall" style={{ color: colors.textSecondary }}>
                  {lines.join('\n')}
                </Text>
              }
              iconComponent={
                <KvrImage
                  source={picture ? { uri: picture } : null}
                  fallbackLabel={name}
                  contentFit="contain"
                  style={styles.picture}
                />
              }
              checkBox={{ checked: id === marked, onChange: () => onMark(id) }}
              last={index === entries.length - 1}
            />
          ))}
        </ScrollView>
        <Button
          mode="contained"
          size="lg"
          loading={isSwitching}
          disabled={!canSwitch || isSwitching}
          onPress={onSwitch}
        >
          Switch
        </Button>
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  sheet: { flex: 1, padding: 16, gap: 16 },
  title: { fontSize: 18 },
  list: { flex: 1, borderWidth: 1, borderRadius: 12 },
  rows: { paddingHorizontal: 12 },
  picture: { width: 64, height: 64, borderRadius: 12 },
});
