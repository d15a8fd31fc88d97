import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { getColorLabel, getColorValue } from '@/core/tables/colors';
import { useBoolean } from '@/core/use-boolean';
import { Touchable } from '@/design/buttons/touchable';
import { Glyph, type GlyphName } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';
import { ColorPicker } from '@/forms/color-picker';
import { FieldFrame } from '@/forms/field-frame';
import { IconPicker } from '@/forms/icon-picker';
import { labelIn } from '@/forms/select-options';
import { FormTextInput } from '@/forms/text-input';
import type { ExpenseCategory, ExpenseCategoryDraft } from '@/records/expense-setup';
import {
  DEFAULT_EXPENSE_CATEGORY_COLOR,
  DEFAULT_EXPENSE_CATEGORY_ICON,
  EXPENSE_CATEGORY_ICONS,
} from '../category-looks';
import {
  useCreateExpenseCategory,
  useDeleteExpenseCategory,
  useExpenseCategories,
  useUpdateExpenseCategory,
} from '../setup-queries';
import { ExpenseSetupPage, type FieldsProps } from './setup-page';

const iconOf = (icon?: string | null) => (icon?.trim() || DEFAULT_EXPENSE_CATEGORY_ICON) as GlyphName;

const valuesOf = (category?: ExpenseCategory): ExpenseCategoryDraft => ({
  name: category?.name ?? '',
  description: category?.description ?? '',
  icon: iconOf(category?.icon),
  // Phones can't paint a colour by its name.
  color: getColorValue(category?.color?.trim()) || DEFAULT_EXPENSE_CATEGORY_COLOR,
});

const toDraft = ({ name, description, ...look }: ExpenseCategoryDraft): ExpenseCategoryDraft => ({
  ...look,
  name: name.trim(),
  description: description.trim(),
});

export const ExpenseCategoriesPage = () => (
  <ExpenseSetupPage
    title="Expense categories"
    intro="Use this list to categorize your expenses. You can add, edit, and delete categories as needed except system categories which are managed by the system."
    list={useExpenseCategories()}
    search={{ placeholder: 'Search categories', in: ({ name }) => [name] }}
    row={({ name, description, icon, color, is_system }) => ({
      icon: iconOf(icon),
      color: getColorValue(color),
      title: name,
      lines: [description || 'No description'],
      fixed: is_system && 'System category',
    })}
    empty="No expense categories found."
    add="Add new category"
    noun="category"
    deletion="This category will be removed permanently."
    valuesOf={valuesOf}
    toDraft={toDraft}
    create={useCreateExpenseCategory()}
    update={useUpdateExpenseCategory()}
    remove={useDeleteExpenseCategory()}
    Fields={CategoryFields}
  />
);

function CategoryFields({ f }: FieldsProps<ExpenseCategoryDraft>) {
  const { colors } = useTheme();
  const iconPicker = useBoolean();
  const colorPicker = useBoolean();
  const icon = f.raw<string>('icon');
  const color = f.raw<string>('color');
  return (
    <>
      <FormTextInput
        {...f.text('name', { label: 'Category name', required: true })}
        placeholder="Enter a name for the category"
      />
      <FormTextInput
        {...f.text('description', { label: 'Description' })}
        placeholder="Enter a description (optional)"
      />
      <LookRow
        title="Icon"
        action="Choose icon"
        chosen={labelIn(EXPENSE_CATEGORY_ICONS, icon.value) ?? icon.value}
        errorMessage={icon.errorMessage}
        fill={colors.primaryContainer}
        onPress={iconPicker.onTrue}
      >
        <Glyph name={iconOf(icon.value)} size={20} color={colors.onPrimaryContainer} />
      </LookRow>
      <LookRow
        title="Color"
        action="Choose color"
        chosen={getColorLabel(color.value)}
        errorMessage={color.errorMessage}
        fill={getColorValue(color.value)}
        onPress={colorPicker.onTrue}
      />
      <IconPicker dialog={iconPicker} options={EXPENSE_CATEGORY_ICONS} value={icon.value} onChange={icon.onChange} />
      <ColorPicker
        dialog={colorPicker}
        value={color.value}
        onChange={(picked) => color.onChange(getColorValue(picked))}
      />
    </>
  );
}

type LookRowProps = {
  title: string;
  action: string;
  chosen: string;
  errorMessage?: string;
  fill: string;
  onPress: () => void;
  children?: ReactNode;
};

/** Shows the chosen icon or colour, and opens its picker. */
function LookRow({ title, action, chosen, errorMessage, fill, onPress, children }: LookRowProps) {
  const { colors } = useTheme();
  return (
    <FieldFrame title={title} error={errorMessage}>
      <Touchable
        accessibilityLabel={`${action}, ${chosen}`}
        onPress={onPress}
        style={[styles.row, { backgroundColor: colors.surface, borderColor: colors.outlineVariant }]}
      >
        <View style={[styles.square, { backgroundColor: fill, borderColor: colors.outline }]}>{children}</View>
        <View style={styles.fill}>
          <Text variant="bodyLarge">{action}</Text>
          <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
            {chosen}
          </Text>
        </View>
        <Glyph name="chevron-right" size={24} color={colors.onSurfaceVariant} />
      </Touchable>
    </FieldFrame>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12, borderWidth: 1, borderRadius: 12 },
  square: {
    width: 36,
    height: 36,
    borderRadius: 8,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
  },
  fill: { flex: 1, minWidth: 0 },
});
