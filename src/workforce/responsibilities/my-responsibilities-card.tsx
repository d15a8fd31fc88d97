import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { useGatedQuery } from '@/core/query-hooks';
import { useSiteContext } from '@/core/session/site-context';
import { useWhyNoData } from '@/core/why-no-data';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { AppSectionHeader } from '@/design/texts/section-header';
import { BottomSheet } from '@/design/windows/bottom-sheet';
import { orgKeys } from '@/organizations/queries';
import { InsteadOfPart } from '@/pages/instead-of-data';
import { workforceApi } from '../api';
import { CheckMarkLine } from './checked-list';
import {
  NO_RESPONSIBILITIES,
  RESPONSIBILITIES_ICON,
  ResponsibilitiesList,
  responsibilityId,
  responsibilityName,
} from './responsibilities-list';

const TITLE = 'My responsibilities';
const SHOWN = 3;

/** The first responsibilities of the signed-in member. A sheet lists all of them. */
export function MyResponsibilitiesCard() {
  const { orgId } = useSiteContext();
  const [isOpen, setIsOpen] = useState(false);
  const responsibilities = useGatedQuery({
    queryKey: [...orgKeys.responsibilities(orgId), 'own'],
    queryFn: workforceApi.myResponsibilities,
    enabled: orgId,
  });
  const whyNone = useWhyNoData(responsibilities);

  if (!responsibilities.data) {
    // Offline and never loaded: no card.
    if (whyNone === 'offline') return null;
    return (
      <AppSurface style={styles.loading}>
        <InsteadOfPart
          query={responsibilities}
          missing={NO_RESPONSIBILITIES}
          failed="Your responsibilities could not be loaded."
        />
      </AppSurface>
    );
  }
  const items = responsibilities.data;
  const open = () => setIsOpen(true);
  return (
    <AppSurface gap={8}>
      <AppSectionHeader compact title={TITLE} icon={RESPONSIBILITIES_ICON} actionLabel="View all" onAction={open} />
      {items.slice(0, SHOWN).map((item) => (
        <CheckMarkLine key={responsibilityId(item)} text={responsibilityName(item)} numberOfLines={1} />
      ))}
      {items.length > SHOWN ? <Text variant="bodySmall">{`${items.length - SHOWN} more assigned`}</Text> : null}
      {items.length === 0 ? <Text variant="bodyMedium">{NO_RESPONSIBILITIES}</Text> : null}
      <AppButton size="sm" mode="outlined" icon="format-list-bulleted" onPress={open} style={styles.button}>
        View all
      </AppButton>
      <BottomSheet open={isOpen} setOpen={setIsOpen} snapPoint="62%" accessibilityLabel={TITLE}>
        <ScrollView contentContainerStyle={styles.sheet}>
          <ResponsibilitiesList items={items} title={TITLE} />
        </ScrollView>
      </BottomSheet>
    </AppSurface>
  );
}

const styles = StyleSheet.create({
  // As high as the loaded card with one line, so that the page below doesn't jump.
  loading: { minHeight: 146, justifyContent: 'center' },
  button: { alignSelf: 'flex-start' },
  sheet: { padding: 16 },
});
