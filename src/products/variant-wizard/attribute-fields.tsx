import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { capitalizeStr } from '@/core/formats/text';
import { getColorLabel, getColorValue } from '@/core/tables/colors';
import {
  dimensionUnits,
  groupQuantityUnits,
  packageUnits,
  sizeOptions,
  volumeUnits,
  weightUnits,
} from '@/core/tables/product-options';
import { AppButton } from '@/design/buttons/button';
import { useTheme } from '@/design/theme/use-theme';
import { ChoiceChips } from '@/forms/choice-chips';
import { FieldFrame } from '@/forms/field-frame';
import type { DialogSwitch } from '@/forms/picker-dialog';
import { SelectInput } from '@/forms/select-input';
import { FormTextInput } from '@/forms/text-input';
import type { FieldBuilders } from '@/forms/use-app-form';
import type { SelectOption } from '@/records/option';
import type { ProductAttribute } from '@/records/product';
import type { VariantDimension } from '@/records/variant';
import type { VariantValues } from './variant-draft';

type Fields = { fh: FieldBuilders<VariantValues> };
type ColorFieldProps = Fields & { dialog: DialogSwitch; colorDialog: DialogSwitch };

const UNITS = {
  weight: { label: 'Variant weight', unitOptions: weightUnits },
  volume: { label: 'Variant volume', unitOptions: volumeUnits },
  group_quantity: { label: 'Group quantity', unitOptions: groupQuantityUnits },
  packaged: { label: 'Packaged quantity', unitOptions: packageUnits },
};

/** The inputs for each attribute of the product. */
export function VariantAttributeFields({
  productAttributes = [],
  ...props
}: ColorFieldProps & { productAttributes?: ProductAttribute[] }) {
  const { fh } = props;
  return (
    <View style={styles.blocks}>
      {productAttributes.map((name) => {
        if (name === 'size') return <SizeField key={name} fh={fh} />;
        if (name === 'color') return <ColorField key={name} {...props} />;
        if (name === 'dimension') return <DimensionFields key={name} fh={fh} />;
        return name in UNITS ? <CommonUnitComponent key={name} fh={fh} name={name} {...UNITS[name]} /> : null;
      })}
    </View>
  );
}

function SizeField({ fh }: Fields) {
  const { colors } = useTheme();
  const { value, error, errorMessage, onChangeText } = fh.text('size', { label: 'Variant size', required: true });
  return (
    <FieldFrame title="Variant size" required error={error} errorMessage={errorMessage}>
      <View style={[styles.box, { borderColor: colors.outlineVariant }]}>
        <ChoiceChips options={sizeOptions} value={value} onChange={onChangeText} />
        {value === 'custom' ? (
          <FormTextInput
            placeholder="Enter size value"
            {...fh.text('custom.size', { label: 'Custom size value', required: true })}
          />
        ) : null}
      </View>
    </FieldFrame>
  );
}

function ColorField({ fh, dialog, colorDialog }: ColorFieldProps) {
  const { colors } = useTheme();
  const { value, error, errorMessage } = fh.text('color', { label: 'Variant color', required: true });
  const pick = () => {
    dialog.onFalse();
    colorDialog.onTrue();
  };
  return (
    <FieldFrame title="Variant color" required error={error} errorMessage={errorMessage}>
      <AppButton
        mode="contained"
        onPress={pick}
        style={value ? { backgroundColor: getColorValue(value) } : undefined}
        // Its own background makes the name readable on any colour.
        textStyle={value ? [styles.colorName, { color: colors.onSurface, backgroundColor: colors.surface }] : undefined}
      >
        {getColorLabel(value) || 'Pick your color'}
      </AppButton>
    </FieldFrame>
  );
}

function DimensionFields({ fh }: Fields) {
  const unit = fh.raw<string>('dimension.unit', { label: 'Dimension unit', required: true });
  const side = (name: keyof VariantDimension, label: string, required = false) => (
    <FormTextInput {...fh.decimal(`dimension.${name}`, { label, required })} />
  );
  return (
    <View style={styles.block}>
      <Text variant="titleMedium">Variant dimension</Text>
      <SelectInput border placeholder="Select dimension unit" options={dimensionUnits} {...unit} />
      {unit.value === 'custom' ? <CustomUnit fh={fh} name="dimension" /> : null}
      <View style={styles.row}>
        <View style={styles.half}>{side('length', 'Length', true)}</View>
        <View style={styles.half}>{side('width', 'Width')}</View>
      </View>
      {side('height', 'Height')}
    </View>
  );
}

type UnitFieldsProps = Fields & {
  label: string;
  name: keyof typeof UNITS;
  unitOptions: SelectOption[];
  disabled?: boolean;
};

/** A number with its unit. */
function CommonUnitComponent({ fh, label, name, unitOptions, disabled }: UnitFieldsProps) {
  const display = capitalizeStr(name);
  const unit = fh.raw<string>(`${name}.unit`, { label: `${display} unit`, required: true });
  const value = fh.decimal(`${name}.value`, { label: `${display} value`, required: true });
  return (
    <View style={styles.block}>
      <Text variant="titleMedium">{label}</Text>
      <View style={styles.row}>
        <View style={styles.half}>
          <SelectInput
            title="Unit"
            border
            placeholder="Select unit"
            options={unitOptions}
            {...unit}
            disabled={disabled}
          />
        </View>
        <View style={styles.half}>
          <FormTextInput title="Value" accessibilityLabel={value.label} {...value} disabled={disabled} />
        </View>
      </View>
      {unit.value === 'custom' ? <CustomUnit fh={fh} name={name} disabled={disabled} /> : null}
    </View>
  );
}

type CustomUnitProps = Fields & { name: 'dimension' | keyof typeof UNITS; disabled?: boolean };

const CustomUnit = ({ fh, name, disabled }: CustomUnitProps) => (
  <FormTextInput {...fh.text(`custom.${name}`, { label: 'Custom unit name', required: true })} disabled={disabled} />
);

const styles = StyleSheet.create({
  blocks: { gap: 24 },
  block: { gap: 12 },
  box: { borderWidth: 1, borderRadius: 8, padding: 12, gap: 12 },
  colorName: { borderRadius: 12, overflow: 'hidden', paddingHorizontal: 12 },
  row: { flexDirection: 'row', gap: 12 },
  half: { flex: 1 },
});
