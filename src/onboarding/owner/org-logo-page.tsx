import { Alert, Pressable, StyleSheet, View } from 'react-native';
import { Icon, Text } from 'react-native-paper';
import { getColorValue } from '@/core/tables/colors';
import { AppButton } from '@/design/buttons/button';
import { useTheme } from '@/design/theme/use-theme';
import { FieldNote } from '@/forms/field-frame';
import { Uploader } from '@/forms/image-upload';
import type { MediaValue } from '@/records/upload';
import { OrgLogoPicture } from '../pictures/org-logo';
import { ContinueButton, SetupPage } from '../setup-page';
import { useOwnerStep, useStepForm } from './use-owner-step';

const BRAND_COLORS = ['purple', 'green', 'blue', 'orange', 'red', 'yellow', 'pink', 'teal', 'indigo', 'gray'];
const LIGHT_COLORS = ['yellow', 'pink', 'orange'];

type SwatchProps = { color: string; isChosen: boolean; onChoose: () => void };

function Swatch({ color, isChosen, onChoose }: SwatchProps) {
  const { colors } = useTheme();
  return (
    <Pressable
      role="radio"
      aria-checked={isChosen}
      accessibilityState={{ checked: isChosen }}
      accessibilityLabel={color}
      onPress={onChoose}
      hitSlop={4}
      style={[
        styles.swatch,
        { backgroundColor: getColorValue(color), borderColor: isChosen ? colors.onSurface : 'transparent' },
      ]}
    >
      {isChosen ? <Icon source="check" size={20} color={LIGHT_COLORS.includes(color) ? '#000' : '#fff'} /> : null}
    </Pressable>
  );
}

export function OrgLogoPage() {
  const { organization, goOn } = useOwnerStep('org-logo');
  const form = useStepForm<{ logo?: MediaValue | null; brand_color: string }>(
    { logo: organization.logo, brand_color: organization.brand_color ?? 'purple' },
    ({ logo, brand_color }) => {
      if (logo) goOn({ organization: { logo, brand_color } });
      else Alert.alert('No logo', 'Please add a logo for your organization or skip this step.');
    },
  );
  const logo = form.f.raw<MediaValue | null | undefined>('logo');
  const color = form.f.raw<string>('brand_color', { required: true, label: 'Brand color' });

  return (
    <SetupPage
      title="Logo"
      form={form}
      picture={<OrgLogoPicture width={120} height={100} />}
      heading="Add logo for your organization"
      intro="Help customers recognize your business."
      footer={
        <>
          <ContinueButton onPress={form.submit} />
          <AppButton mode="text" size="lg" onPress={() => goOn()}>
            Skip for now
          </AppButton>
        </>
      }
    >
      <Uploader variant="user-photo" name="logo" image={logo.value} setImage={logo.onChange} />
      <View style={styles.colors}>
        <Text variant="titleMedium">Choose a brand color (optional)</Text>
        <View role="radiogroup" accessibilityLabel="Brand color" style={styles.swatches}>
          {BRAND_COLORS.map((name) => (
            <Swatch key={name} color={name} isChosen={color.value === name} onChoose={() => color.onChange(name)} />
          ))}
        </View>
        <FieldNote error={color.errorMessage} />
      </View>
    </SetupPage>
  );
}

const styles = StyleSheet.create({
  colors: { gap: 8 },
  swatches: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  swatch: { width: 48, height: 40, borderRadius: 4, borderWidth: 2, alignItems: 'center', justifyContent: 'center' },
});
