/*
 * Shows recent sales or activities as a card with a title, a way to the full history and one of
 * four bodies: a spinner, a failure with a retry, a message that there is nothing yet, or the
 * rows. Both lists turn their records into rows and pass them, with their texts, to a shared card
 * that picks the body. Nothing is loaded here: the caller passes the records and the state of
 * their query.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { aliasDate } from '@/core/formats/dates';
import { capitalizeStr } from '@/core/formats/text';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { Button } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { ListRow } from '@/design/lists/list-row';
import { Glyph, type GlyphName } from '@/design/pictures/glyph';
import { Spinner } from '@/design/states/spinner';
import { SectionTitle } from '@/design/texts/section-title';
import { useTheme } from '@/design/theme/use-theme';
import type { ActivityEntry } from '@/records/activity';
import type { Sale } from '@/records/sale';

interface CardProps {
  listTitle?: string;
  /**
   * Wins over `isError` and over rows that are already there, so setting it during a background
   * reload replaces them with the spinner.
   */
  isBusy?: boolean;
  isError?: boolean;
  refetch?: () => void;
  /** Opens a history. By default the one of the whole organization. */
  onViewAll?: () => void;
}

/**
 * Limits sales only. Activities are all shown, so their number is up to the caller.
 */
const SHOWN_SALES = 4;

interface SalesListProps extends CardProps {
  /**
   * Left out, it counts as an empty list. While sales are still loading, `isBusy` must be set, or
   * the card says that there are none.
   */
  sales?: Sale[];
  /** By default the organization's currency. */
  currency?: string;
}

/** The last sales of a store, an organization or a member. */
export function SalesList({ sales = [], currency, listTitle = 'Recent Sales', onViewAll, ...state }: SalesListProps) {
  const { formatPrice } = useAppSettings();
  // The last row is judged by this list, not by `sales`: of 10 sales, the one at index 3 is last.
  const shown = sales.slice(0, SHOWN_SALES);
  // `state` carries `isBusy`, `isError` and `refetch` to the card unchanged. In a row's
  // description, `filter(Boolean)` drops a missing date together with its bullet, so such a sale
  // with two items reads just "2 items". A missing total is shown as a price of 0.
  return (
    <RecentCard
      {...state}
      title={listTitle}
      icon="cart"
      onViewAll={onViewAll ?? (() => goTo(workspaceRoutes.sales()))}
      failure="Failed to load sales."
      empty={
        sales.length === 0 && {
          icon: 'cart-off',
          title: 'No recent sales',
          text: 'Sales activity will appear here once transactions are recorded.',
        }
      }
    >
      {shown.map((sale, index) => (
        <ListRow
          key={sale.id}
          title={sale.title || 'Sale'}
          description={[`${sale.items?.length ?? 0} items`, sale.sold_at && aliasDate(sale.sold_at, true)]
            .filter(Boolean)
            .join(' • ')}
          value={formatPrice(sale.total_price ?? 0, currency)}
          onPress={() => goTo(workspaceRoutes.sale(sale.id, sale.store?.id))}
          last={index === shown.length - 1}
        />
      ))}
    </RecentCard>
  );
}

interface ActivityListProps extends CardProps {
  activities?: ActivityEntry[];
}

/** The last activities in a store or an organization, or of a member. */
export function ActivityList(props: ActivityListProps) {
  const { activities = [], listTitle = 'Recent Activities', onViewAll, ...state } = props;
  return (
    <RecentCard
      {...state}
      title={listTitle}
      icon="history"
      onViewAll={onViewAll ?? (() => goTo(workspaceRoutes.activities()))}
      failure="Failed to load activities."
      empty={
        activities.length === 0 && {
          icon: 'history',
          title: 'No recent activities',
          text: 'User activities will appear here once activities are recorded.',
        }
      }
    >
      {activities.map((entry, index) => (
        <ListRow
          key={entry.id}
          icon="time-outline"
          titleComponent={<Text variant="bodySmall">{entry.description}</Text>}
          description={capitalizeStr(aliasDate(entry.created_at, true))}
          last={index === activities.length - 1}
        />
      ))}
    </RecentCard>
  );
}

interface RecentCardProps extends Omit<CardProps, 'listTitle'> {
  title: string;
  icon: GlyphName;
  failure: string;
  /**
   * Says only that there are no rows, which is also so before the first load or after a failed
   * one. It therefore means "nothing recorded" only once `isBusy` and `isError` are ruled out.
   */
  empty: false | { icon: GlyphName; title: string; text: string };
  children: ReactNode;
}

function RecentCard({ title, icon, onViewAll, isBusy, isError, refetch, failure, empty, children }: RecentCardProps) {
  const { colors } = useTheme();
  const quiet = { color: colors.onSurfaceVariant };
  // The order of these checks matters: with `empty` first, a failed load without records would
  // read as "No recent sales" and offer no retry. The title and its link stay outside, so the
  // history can be opened in each of these states.
  const body = () => {
    if (isBusy) return <Spinner style={styles.busy} />;
    if (isError) {
      return (
        <View style={styles.failed}>
          <Text variant="bodyMedium" style={quiet}>
            {failure}
          </Text>
          <Button size="sm" icon="refresh" onPress={refetch}>
            Retry
          </Button>
        </View>
      );
    }
    if (!empty) return children;
    return (
      <View style={styles.empty}>
        <Glyph name={empty.icon} size={32} color={colors.onSurfaceVariant} />
        <Text variant="titleMedium" style={quiet}>
          {empty.title}
        </Text>
        <Text variant="bodyMedium" style={[quiet, styles.centred]}>
          {empty.text}
        </Text>
      </View>
    );
  };
  return (
    <AppSurface gap={4}>
      <SectionTitle title={title} icon={icon} onViewAll={onViewAll} />
      {body()}
    </AppSurface>
  );
}

const styles = StyleSheet.create({
  busy: { marginVertical: 16 },
  failed: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: 16 },
  empty: { alignItems: 'center', gap: 8, marginVertical: 16 },
  centred: { textAlign: 'center' },
});
