import { ScrollView, StyleSheet, View } from 'react-native';
import { Divider, Text } from 'react-native-paper';
import { confirm } from '@/core/alerts/confirm';
import { AppButton } from '@/design/buttons/button';
import { IconButton } from '@/design/buttons/icon-button';
import { Touchable } from '@/design/buttons/touchable';
import { AppSurface } from '@/design/cards/surface';
import { useTheme } from '@/design/theme/use-theme';
import { FieldFrame } from '@/forms/field-frame';
import type { BatchDraft } from '@/records/variant';
import type { StepProps } from './step';
import { type VariantValues, withBatches } from './variant-draft';

export type BatchListProps = Pick<StepProps, 'f' | 'form' | 'isEdit'> & {
  /** Opens a batch, or a new one. */
  onOpen: (batch?: BatchDraft) => void;
};

type Batch = VariantValues['batches'][number];

/** The batches in which the first units come in, the latest on top. */
export function BatchList({ f, form, isEdit, onOpen }: BatchListProps) {
  const { value: batches, ...field } = f.raw<Batch[]>('batches', {
    // A stored variant may be sold out.
    validate: (list) => isEdit || list.length > 0 || 'Minimum of one batch is required',
  });

  async function remove(batch: Batch) {
    const isSure = await confirm({
      title: 'Confirm Delete',
      message: 'Are you sure to delete this batch?',
      confirmLabel: 'Delete',
      destructive: true,
    });
    if (!isSure) return;
    form.setValues((latest) => {
      const others = latest.batches.filter((known) => known !== batch);
      return withBatches(latest, others);
    });
  }

  return (
    <View style={styles.block}>
      <Text variant="titleMedium">Variant Batches</Text>
      <Text variant="bodyMedium">Begin adding your variant quantites in batches.</Text>
      <FieldFrame
        error={field.error}
        errorMessage={field.errorMessage}
        helperText={isEdit ? 'You cannot edit batch after variant creation.' : undefined}
      >
        <AppButton mode="outlined" icon="plus" disabled={isEdit} onPress={() => onOpen()}>
          Add batch
        </AppButton>
      </FieldFrame>
      {batches.length ? (
        <AppSurface padding={{ horizontal: 16, vertical: 8 }}>
          <Text variant="titleSmall">{`Total ${batches.length}`}</Text>
          <ScrollView nestedScrollEnabled style={styles.list}>
            {[...batches].reverse().map((batch, index) => (
              <View key={batch.batch_number}>
                {index ? <Divider /> : null}
                <BatchRow batch={batch} onOpen={onOpen} onDelete={() => void remove(batch)} />
              </View>
            ))}
          </ScrollView>
        </AppSurface>
      ) : null}
    </View>
  );
}

type BatchRowProps = Pick<BatchListProps, 'onOpen'> & { batch: Batch; onDelete: () => void };

/** A stored batch cannot be changed here. */
function BatchRow({ batch, onOpen, onDelete }: BatchRowProps) {
  const { colors } = useTheme();
  const { batch_number, quantity, expiry_date } = batch;
  const draft = 'id' in batch ? null : batch;
  return (
    <View style={styles.row}>
      <Touchable disabled={!draft} onPress={() => draft && onOpen(draft)} style={styles.texts}>
        <Text variant="titleSmall">{`BN: ${batch_number}`}</Text>
        <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
          {`Qty: ${quantity}  •  Expire: ${expiry_date || 'N/A'}`}
        </Text>
      </Touchable>
      {draft ? (
        <IconButton
          icon="delete-outline"
          iconColor={colors.error}
          accessibilityLabel={`Delete batch ${batch_number}`}
          onPress={onDelete}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: 8 },
  list: { maxHeight: 240 },
  row: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, paddingVertical: 12 },
});
