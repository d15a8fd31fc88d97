import { useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { getEmailValidationMessage } from '@/auth/auth-errors';
import { kebabCase } from '@/core/formats/kebab-case';
import { cutText } from '@/core/formats/text';
import { getColorLabel, getColorValue } from '@/core/tables/colors';
import { useBoolean } from '@/core/use-boolean';
import { PressableSurface } from '@/design/cards/pressable-surface';
import { AppSurface } from '@/design/cards/surface';
import { useTheme } from '@/design/theme/use-theme';
import { ColorPicker } from '@/forms/color-picker';
import { FieldFrame } from '@/forms/field-frame';
import { Uploader } from '@/forms/image-upload';
import { FormTextInput } from '@/forms/text-input';
import type { AppFormState, FieldBuilders, RawFieldBinding } from '@/forms/use-app-form';
import type { MediaValue } from '@/records/upload';
import { type HandleCheck, HandleField, MAX_HANDLE_LENGTH } from '../handle-field';
import type { OrganizationValues } from './organization-values';

const HANDLE_WORDS = { checking: 'Checking slug availability...', free: 'Slug is available.' };
const handleOf = (name: string) => cutText(kebabCase(name), MAX_HANDLE_LENGTH);

interface OrgDetailsSectionProps {
  form: { f: FieldBuilders<OrganizationValues>; form: Pick<AppFormState<OrganizationValues>, 'values' | 'setField'> };
  handleCheck: HandleCheck;
  isNew: boolean;
}

/** Name, handle, e-mail, logo and colour. */
export function OrgDetailsSection({ form: { f, form }, handleCheck, isNew }: OrgDetailsSectionProps) {
  const logo = f.raw<MediaValue | null | undefined>('logo');
  const name = f.name('name', { required: true, label: 'Organization Name' });
  const slug = f.text('slug', {
    required: true,
    maxLength: MAX_HANDLE_LENGTH,
    label: 'Organization Handle',
    validate: handleCheck.validate,
  });
  const email = f.email('email', {
    validate: (text) => !text.trim() || !getEmailValidationMessage(text) || 'Please enter a valid email address.',
  });
  const [opacity, pulse] = usePulse();

  const rename = (text: string) => {
    // The handle follows the name until the user edits it.
    if (isNew && slug.value === handleOf(name.value)) {
      form.setField('slug', handleOf(text));
      if (text) pulse();
    }
    name.onChangeText(text);
  };

  return (
    <>
      <AppSurface>
        <Uploader
          variant="user-photo"
          name="logo"
          placeholder="Upload logo"
          image={logo.value}
          setImage={logo.onChange}
          error={logo.errorMessage}
        />
      </AppSurface>
      <FormTextInput
        {...name}
        title="Business Name"
        placeholder="Enter your business name"
        helperText="This will appear on invoices and reports."
        onChangeText={rename}
      />
      <Animated.View style={{ opacity }}>
        <HandleField
          {...slug}
          title="Business Handle (Slug)"
          placeholder="your-workspace"
          check={handleCheck}
          words={HANDLE_WORDS}
        />
      </Animated.View>
      <FormTextInput
        {...email}
        title="Business Email Address"
        placeholder="Enter your business email address"
        helperText="The email address will be used on receipts and invoices."
      />
      <BrandColor {...f.raw<string>('brand_color')} />
    </>
  );
}

function BrandColor({ value, onChange, error, errorMessage }: RawFieldBinding<string>) {
  const { colors } = useTheme();
  const dialog = useBoolean();
  return (
    <FieldFrame title="Brand color" error={error} errorMessage={errorMessage}>
      <PressableSurface onPress={dialog.onTrue}>
        <View style={styles.color}>
          <View
            style={[styles.swatch, { backgroundColor: getColorValue(value), borderColor: colors.outlineVariant }]}
          />
          <View style={styles.words}>
            <Text variant="titleSmall">Choose brand color</Text>
            <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
              Used on receipts and customer-facing documents.
            </Text>
          </View>
          <Text variant="labelLarge" style={{ color: colors.primary }}>
            {getColorLabel(value)}
          </Text>
        </View>
      </PressableSurface>
      <ColorPicker dialog={dialog} value={value} onChange={onChange} />
    </FieldFrame>
  );
}

/** Fades a field in after the app has changed its value. */
function usePulse() {
  const { animation } = useTheme();
  const [opacity] = useState(() => new Animated.Value(1));
  const pulse = () => {
    opacity.setValue(0.6);
    Animated.timing(opacity, { toValue: 1, duration: 200 * animation.scale, useNativeDriver: true }).start();
  };
  return [opacity, pulse] as const;
}

const styles = StyleSheet.create({
  color: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  swatch: { width: 36, height: 36, borderRadius: 8, borderWidth: StyleSheet.hairlineWidth },
  words: { flex: 1, gap: 2 },
});
