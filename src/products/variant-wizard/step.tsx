import { View } from 'react-native';
import { Text } from 'react-native-paper';
import { TitleLGText } from '@/design/texts/typography';
import { useTheme } from '@/design/theme/use-theme';
import type { AppFormState, FieldBuilders } from '@/forms/use-app-form';
import type { VariantProduct, VariantValues } from './variant-draft';

export interface StepProps {
  f: FieldBuilders<VariantValues>;
  form: Pick<AppFormState<VariantValues>, 'values' | 'setValues' | 'setField'>;
  product: VariantProduct;
  isEdit: boolean;
}

const FIXED_PARTS =
  'Some variant options cannot be modified from here once variant is created. You can adjust them in product detail screen instead';

type StepIntroProps = { title: string; text: string; isEdit?: boolean };

export function StepIntro({ title, text, isEdit = false }: StepIntroProps) {
  const { colors } = useTheme();
  return (
    <View style={{ gap: 4 }}>
      <TitleLGText role="heading">{title}</TitleLGText>
      <Text variant="bodyMedium">{text}</Text>
      {isEdit ? (
        <Text variant="bodyMedium" style={{ color: colors.warning }}>
          {FIXED_PARTS}
        </Text>
      ) : null}
    </View>
  );
}
