/*
 * Lists the partner tiers with the user's progress and, below them, a guide to how they work. The
 * tiers have a request of their own, and the dashboard's reply steps in when that one fails.
 * Whichever reply it is goes through the same normalizer, so the rows and the guide needn't know
 * where their data came from.
 */
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { EmptyState } from '@/design/states/empty-message';
import { DataPage } from '@/pages/data-page';
import type { PageQuery } from '@/pages/page';
import { type AffiliateTierRow, affiliateTiersGuide, normalizeAffiliateTiers } from './partner-tiers';
import { useAffiliateDashboard, useAffiliateTiers } from './queries';
import { AchievementRow, type Medal, REFER_HEADER, ReferCard, ReferSectionHeader } from './refer-kit';

/**
 * A medal is chosen when its name is part of the tier's slug, and the first match in this order
 * wins: "silver-partner" gets silver. A slug with none of these names has no icon.
 */
const MEDALS: Medal[] = ['bronze', 'silver', 'gold'];

export function AffiliateAchievementsPage() {
  // Both hooks run on each render, as hooks must, although the page follows just one of the two
  // queries at a time.
  const tiers = useAffiliateTiers();
  const dashboard = useAffiliateDashboard();
  // If the tiers can't be loaded, the dashboard's reply contains them, too.
  const query: PageQuery<object> = tiers.isError && !tiers.data ? dashboard : tiers;
  return (
    <DataPage title="Achievements" header={REFER_HEADER} query={query}>
      {(reply) => {
        // After a failed tiers request `tiers.data` is undefined, so the dashboard's tiers are
        // taken. The whole reply is the last resort, for a dashboard without a `tiers` field.
        const rows = normalizeAffiliateTiers(tiers.data ?? dashboard.data?.tiers ?? reply);
        const guide = affiliateTiersGuide(reply, dashboard.data?.guide ?? '');
        // A reply can arrive and still hold no tiers. The guide is then left out as well.
        if (!rows.length) {
          return <EmptyState message="Partner tiers will appear here once the server returns your progress." />;
        }
        // The last row is found by identity, which works because `row` and `rows.at(-1)` are the
        // same object. An empty guide leaves out its whole section, heading included.
        return (
          <>
            <ReferSectionHeader title="Partner tiers" />
            <ReferCard>
              {rows.map((row) => (
                <AchievementRow
                  key={row.slug}
                  title={row.name}
                  icon={MEDALS.find((medal) => row.slug.includes(medal))}
                  subtitle={row.subtitle}
                  progress={row.progress}
                  complete={row.unlocked}
                  last={row === rows.at(-1)}
                />
              ))}
            </ReferCard>
            {guide ? <Guide guide={guide} tiers={rows} /> : null}
          </>
        );
      }}
    </DataPage>
  );
}

/**
 * Tiers without a description are skipped here, though they still have their row in the list
 * above.
 */
function Guide({ guide, tiers }: { guide: string; tiers: AffiliateTierRow[] }) {
  return (
    <>
      <ReferSectionHeader title="How it works" />
      <ReferCard>
        <View style={styles.guide}>
          <Text variant="bodyMedium">{guide}</Text>
          {tiers
            .filter(({ description }) => description)
            .map(({ slug, name, description }) => (
              <View key={slug}>
                <Text variant="bodyMedium" style={styles.name}>
                  {name}
                </Text>
                <Text variant="bodyMedium">{description}</Text>
              </View>
            ))}
        </View>
      </ReferCard>
    </>
  );
}

const styles = StyleSheet.create({
  guide: { paddingVertical: 16, gap: 12 },
  name: { fontWeight: '600' },
});
