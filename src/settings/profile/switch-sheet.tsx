import type { Href } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { goTo } from '@/core/routes/go-to';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { ListRow } from '@/design/lists/list-row';
import { KvrImage } from '@/design/pictures/kvr-image';
import { useTheme } from '@/design/theme/use-theme';
import { Sheet } from '@/design/windows/sheet';

interface Entry {
  id: number;
  title: string;
  lines: string[];
  picture: string;
}

interface SwitchSheetProps {
  title: string;
  visible: boolean;
  onClose: () => void;
  entries: Entry[];
  /** The current place, marked at first. */
  current: number | undefined;
  isSwitching: boolean;
  /** Calls `close` after a successful switch. */
  onSwitch: (id: number, close: () => void) => void;
  /** The page that creates a new one, if the user may. */
  createHref?: Href | false;
}

/** A list of organizations or stores: the user marks one, then presses "Switch". */
export function SwitchSheet(props: SwitchSheetProps) {
  const { title, visible, entries, current, isSwitching, onSwitch, createHref } = props;
  const { colors } = useTheme();
  const [chosen, setChosen] = useState<number>();
  const marked = chosen ?? current;
  const close = () => {
    setChosen(undefined);
    props.onClose();
  };

  return (
    <Sheet
      visible={visible}
      onClose={close}
      title={title}
      action={{
        label: 'Switch',
        loading: isSwitching,
        disabled: marked === undefined || marked === current,
        onPress: () => marked !== undefined && onSwitch(marked, close),
      }}
    >
      {createHref ? (
        <View style={styles.create}>
          <AppButton
            mode="outlined"
            size="sm"
            icon="plus"
            onPress={() => {
              close();
              goTo(createHref);
            }}
          >
            Create new
          </AppButton>
        </View>
      ) : null}
      <AppSurface padding={{ horizontal: 16 }}>
        {entries.map(({ id, title: name, lines, picture }, index) => (
          <ListRow
            key={id}
            title={name}
            // Branches often differ in their last word.
            titleNumberOfLines={4}
            descriptionComponent={
              <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
                {lines.filter(Boolean).join('\n')}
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
            checkBox={{ checked: id === marked, onChange: () => setChosen(id) }}
            last={index === entries.length - 1}
          />
        ))}
      </AppSurface>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  create: { alignItems: 'flex-end' },
  picture: { width: 64, height: 64, borderRadius: 12 },
});
