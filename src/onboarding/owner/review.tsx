import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Divider, Text } from 'react-native-paper';
import { capitalizeStr, getCategoryLabel } from '@/core/formats/text';
import { goTo } from '@/core/routes/go-to';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { useTheme } from '@/design/theme/use-theme';
import type { OwnerStep } from '../draft/onboarding-draft';
import { ownerStepHref } from './use-owner-step';

/** The trimmed value, or a dash. */
export const plainValue = (value?: string | null) => value?.trim() || '-';

export const reviewValue = (value?: string | null) => capitalizeStr(plainValue(value));

export const reviewCity = (city?: string | null) => reviewValue(getCategoryLabel(city ?? ''));

export const reviewHandle = (slug?: string) => (slug ? `@${slug}` : '-');

type ReviewSectionProps = { title: string; editStep: OwnerStep; children: ReactNode };

/** A group of answers. "Edit" opens their step. */
export function ReviewSection({ title, editStep, children }: ReviewSectionProps) {
  return (
    <AppSurface gap={12}>
      <View style={styles.head}>
        <Text variant="titleMedium" role="heading" style={styles.title}>
          {title}
        </Text>
        <AppButton
          mode="text"
          size="sm"
          accessibilityLabel={`Edit ${title}`}
          onPress={() => goTo(ownerStepHref(editStep))}
        >
          Edit
        </AppButton>
      </View>
      <Divider />
      {children}
    </AppSurface>
  );
}

export function ReviewRow({ label, children }: { label: string; children: ReactNode }) {
  const { colors } = useTheme();
  return (
    <View style={styles.row}>
      <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
        {label}
      </Text>
      {typeof children === 'string' ? <Text variant="titleSmall">{children}</Text> : children}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  title: { flexShrink: 1, fontWeight: '700' },
  row: { gap: 4 },
});
