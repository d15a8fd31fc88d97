import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { capitalizeStr } from '@/core/formats/text';
import { getVariantLabel } from '@/core/formats/variants';
import { Chip } from '@/design/texts/chip';
import { useTheme } from '@/design/theme/use-theme';
import type { DialogSwitch } from '@/forms/picker-dialog';
import { VariantAttributeFields } from './attribute-fields';
import { StepIntro, type StepProps } from './step';
import { toVariantDraft } from './variant-draft';

type AttributesStepProps = StepProps & { position: number; dialog: DialogSwitch; colorDialog: DialogSwitch };

/** The first step: the attributes that tell the variants of a product apart. */
export function AttributesStep({ f, form, product, isEdit, position, ...dialogs }: AttributesStepProps) {
  const { colors } = useTheme();
  const { attributes } = product;
  return (
    <>
      <StepIntro
        title="Variant Attributes"
        text="Set the variant attributes details. These are the attributes that define this variant."
        isEdit={isEdit}
      />
      <View style={styles.block}>
        <Text variant="titleMedium">Variant Attributes</Text>
        {attributes.length ? (
          <View style={styles.chips}>
            {attributes.map((name) => (
              <Chip key={name} size="sm">
                {capitalizeStr(name)}
              </Chip>
            ))}
          </View>
        ) : (
          <Text variant="bodyMedium" style={{ color: colors.error }}>
            Choose your product attributes and save.
          </Text>
        )}
      </View>
      <View style={styles.block}>
        <Text variant="titleMedium">Variant Title</Text>
        <Text variant="bodyMedium">{getVariantLabel(toVariantDraft(form.values), position)}</Text>
      </View>
      <VariantAttributeFields fh={f} productAttributes={attributes} {...dialogs} />
    </>
  );
}

const styles = StyleSheet.create({
  block: { gap: 8 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
