import { useState } from 'react';
import { ALL_DAYS, useDateWindow } from '@/core/date-window';
import { readTime } from '@/core/formats/calendar-day';
import { timeOfDay } from '@/core/formats/dates';
import { getUserName } from '@/core/formats/people';
import { useLocalAuth } from '@/core/session/auth-context';
import { AppSurface } from '@/design/cards/surface';
import { ListRow } from '@/design/lists/list-row';
import { Glyph, type GlyphName } from '@/design/pictures/glyph';
import { EmptyState } from '@/design/states/empty-state';
import { useTheme } from '@/design/theme/use-theme';
import { DaySpanChoice } from '@/forms/day-span';
import { itemsOf } from '@/pages/list-items';
import { ListPage } from '@/pages/list-page';
import type { ActivityEntry } from '@/records/activity';
import { newestWithin, useActivities } from './use-activities';

const ICONS: Record<string, GlyphName> = {
  update: 'archive-edit-outline',
  create: 'archive-plus-outline',
  delete: 'archive-cancel-outline',
};

const NOT_TRACKED = {
  title: 'Activity tracking is disabled for this context.',
  description: 'Enable tracking in settings to view activity history.',
};

/** The activity history by day. The date filter applies to the loaded entries only. */
export function ActivitiesPage() {
  const { title, list, isTracked } = useActivities();
  const [span, setSpan] = useState(ALL_DAYS);
  const days = useDateWindow(span);
  return (
    <ListPage
      title={title}
      // Leaves room for the long title.
      header={{ hideActions: true }}
      blocked={!isTracked && <EmptyState {...NOT_TRACKED} isSelfContained />}
      list={{ ...list, data: list.data && newestWithin(itemsOf(list.data), days) }}
      row={(entry) => <Activity entry={entry} />}
      day={({ created_at }) => created_at}
      filters={<DaySpanChoice value={span} onChange={setSpan} />}
      empty={
        list.hasNextPage
          ? { title: 'Nothing found so far', description: 'Press "Load more" to see older activity.' }
          : { title: 'No activity available yet.', description: '' }
      }
      failed="Failed to load activities."
    />
  );
}

function Activity({ entry }: { entry: ActivityEntry }) {
  const { colors } = useTheme();
  const { user: reader } = useLocalAuth();
  const { action, description, created_at, user } = entry;
  const actor = user && user.id === reader?.id ? 'You' : getUserName(user) || 'Unknown member';
  const time = readTime(created_at);
  return (
    <AppSurface padding={{ horizontal: 16 }}>
      <ListRow
        last
        dense
        title={`${actor} ${description}`.trim()}
        titleNumberOfLines={4}
        description={time && timeOfDay(time)}
        icon={<Glyph name={ICONS[action] ?? 'history'} size={20} color={colors.primary} />}
      />
    </AppSurface>
  );
}
