import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useWhyNoData } from '@/core/why-no-data';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { Glyph } from '@/design/pictures/glyph';
import { AppSectionHeader } from '@/design/texts/section-header';
import { useTheme } from '@/design/theme/use-theme';
import { InsteadOfPart } from '@/pages/instead-of-data';
import type { MemberTask } from '@/records/member-task';
import { useMyTasks } from './queries';

const SHOWN = 3;
const NONE = 'No open tasks right now.';

const isOpen = ({ status }: MemberTask) => ['assigned', 'in_progress'].includes(status?.toLowerCase() ?? '');

/** The first open tasks of the signed-in member. */
export function MyTasksCard() {
  const { colors } = useTheme();
  const tasks = useMyTasks();
  const whyNone = useWhyNoData(tasks);
  const openAll = () => goTo(workspaceRoutes.myTasks());

  if (tasks.data === undefined) {
    // Offline and never loaded: no card.
    if (whyNone === 'offline') return null;
    return (
      <AppSurface style={styles.loading}>
        <InsteadOfPart query={tasks} missing={NONE} failed="Your tasks could not be loaded." />
      </AppSurface>
    );
  }

  const open = tasks.data.filter(isOpen);
  return (
    <AppSurface gap={8}>
      <AppSectionHeader
        compact
        title="My tasks"
        icon="clipboard-text-outline"
        actionLabel="View all"
        onAction={openAll}
      />
      {open.slice(0, SHOWN).map(({ id, title }) => (
        <View key={id} style={styles.row}>
          <Glyph name="checkbox-marked-outline" size={18} color={colors.primary} />
          <Text variant="bodyMedium" numberOfLines={1} style={styles.title}>
            {title}
          </Text>
        </View>
      ))}
      {open.length > SHOWN ? <Text variant="bodySmall">{`${open.length - SHOWN} more open`}</Text> : null}
      {open.length === 0 ? <Text variant="bodyMedium">{NONE}</Text> : null}
      <AppButton mode="outlined" size="sm" icon="format-list-bulleted" onPress={openAll} style={styles.button}>
        Open My Tasks
      </AppButton>
    </AppSurface>
  );
}

const styles = StyleSheet.create({
  // As high as the loaded card with one line, so that the page below doesn't jump.
  loading: { minHeight: 146, justifyContent: 'center' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flexShrink: 1 },
  button: { alignSelf: 'flex-start' },
});
