import { Fragment, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Divider, Text } from 'react-native-paper';
import { readTime } from '@/core/formats/calendar-day';
import { useReportedWrite } from '@/core/use-reported-write';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { PageFooter } from '@/design/page/page-footer';
import { ValueRow } from '@/design/texts/value-row';
import { useTheme } from '@/design/theme/use-theme';
import type { ArchivedProduct } from '@/records/product';

const DATE_AND_TIME = { year: 'numeric', month: 'short', day: 'numeric', hour: 'numeric', minute: '2-digit' } as const;

/** The date and time in the device's language. */
export const formatArchiveDate = (time: string | null | undefined) =>
  readTime(time)?.toLocaleString(undefined, DATE_AND_TIME) ?? (time || 'Archive date unavailable');

interface ArchivedRecordProps extends Pick<ArchivedProduct, 'archived_at' | 'archive_reason'> {
  headline: string;
  tag?: ReactNode;
  /** Says what archiving has changed. */
  intro: string;
  facts: Record<string, string | number | null | undefined>;
}

/** The top of the pages of archived products and variants. */
export function ArchivedRecord({ headline, tag, intro, facts, archived_at, archive_reason }: ArchivedRecordProps) {
  const { colors } = useTheme();
  const rows = Object.entries({
    ...facts,
    Archived: archived_at ? formatArchiveDate(archived_at) : null,
    ...(archive_reason && { Reason: archive_reason }),
  });
  return (
    <>
      <View style={styles.intro}>
        <View style={styles.heading}>
          <Text variant="headlineSmall" role="heading" style={styles.headline}>
            {headline}
          </Text>
          {tag}
        </View>
        <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
          {intro}
        </Text>
      </View>
      <AppSurface gap={12}>
        {rows.map(([label, value], index) => (
          <Fragment key={label}>
            {index > 0 ? <Divider /> : null}
            <ValueRow label={label} value={value ?? '—'} />
          </Fragment>
        ))}
      </AppSurface>
    </>
  );
}

interface RestoreButtonProps {
  label: string;
  restore: () => Promise<unknown>;
  restored: string;
  /** Shown if the backend gives no reason. */
  failed: string;
  onRestored: () => void;
}

export function RestoreButton({ label, restore, restored, failed, onRestored }: RestoreButtonProps) {
  const [send, isBusy] = useReportedWrite(restore, {
    done: { title: 'Restored', message: restored },
    failed: { title: 'Restore failed', message: failed },
    next: onRestored,
  });
  return (
    <PageFooter>
      <AppButton
        mode="contained"
        size="lg"
        icon="restore"
        loading={isBusy}
        disabled={isBusy}
        onPress={() => void send()}
      >
        {label}
      </AppButton>
    </PageFooter>
  );
}

const styles = StyleSheet.create({
  intro: { gap: 4 },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  headline: { flexShrink: 1 },
});
