import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { capitalizeStr, getCityLabel } from '@/core/formats/text';
import { getStateLabel } from '@/core/tables/nigeria-states';
import { SurfaceCard } from '@/design/cards/surface-card';
import { useTheme } from '@/design/theme/use-theme';
import { ChoiceChips } from '@/forms/choice-chips';
import { ListPage } from '@/pages/list-page';
import type { BusinessType, SupplierSearchResult } from '@/records/supplier';
import { useSupplierSearch } from '../queries';
import { BUSINESS_TYPE_OPTIONS, goSupplierPublic, locationText, VerifiedChip } from '../supplier-kit';

const ALL = 'all';
const TYPES = [{ label: 'All', value: ALL }, ...BUSINESS_TYPE_OPTIONS] as const;

export function SupplierSearchPage() {
  const [text, setText] = useState('');
  const [type, setType] = useState<BusinessType>();
  const suppliers = useSupplierSearch({ q: text.trim() || undefined, type });
  return (
    <ListPage
      title="Find suppliers"
      header={{ hideCart: true }}
      list={suppliers}
      row={(supplier) => <FoundSupplier {...supplier} />}
      search={{ placeholder: 'Search by name or city...', text, onChange: setText }}
      filters={
        <ChoiceChips
          inOneRow
          options={TYPES}
          value={type ?? ALL}
          onChange={(chosen) => setType(chosen === ALL || chosen === type ? undefined : chosen)}
        />
      }
      empty={{ title: 'No suppliers match your search.', description: '' }}
    />
  );
}

function FoundSupplier(supplier: SupplierSearchResult) {
  const { organization_id, name, city, state, average_rating, about, business_types } = supplier;
  const { colors } = useTheme();
  const quiet = { color: colors.onSurfaceVariant };
  const place = locationText(getCityLabel(city), getStateLabel(state));
  // "0.00" also means that there is no rating yet.
  const rating = Number(average_rating);
  return (
    <SurfaceCard onPress={() => goSupplierPublic(organization_id)}>
      <View style={styles.heading}>
        <View style={styles.fill}>
          <Text variant="titleSmall">{name}</Text>
          <Text variant="bodySmall" style={quiet}>
            {rating ? `${place}  •  ★ ${rating.toFixed(1)}` : place}
          </Text>
        </View>
        <VerifiedChip status={supplier.verification_status} />
      </View>
      <Text variant="bodySmall" numberOfLines={2} style={quiet}>
        {about || business_types.map(capitalizeStr).join(' · ') || 'No description'}
      </Text>
    </SurfaceCard>
  );
}

const styles = StyleSheet.create({
  heading: { flexDirection: 'row', alignItems: 'flex-start', gap: 8 },
  fill: { flex: 1, minWidth: 0 },
});
