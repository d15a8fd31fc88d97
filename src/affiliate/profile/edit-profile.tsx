import { StyleSheet, View } from 'react-native';
import { TextInput as KitInput, Text } from 'react-native-paper';
import { AppButton } from '@/design/buttons/button';
import { PageFooter } from '@/design/page/page-footer';
import { AppSectionHeader } from '@/design/texts/section-header';
import { useTheme } from '@/design/theme/use-theme';
import { CountryField } from '@/forms/country-field';
import { FormTextInput } from '@/forms/text-input';
import { PhotoField } from '@/onboarding/account/profile-fields';
import { type ProfileValues, profileUpdateOf, profileValuesOf } from '@/onboarding/account/profile-values';
import { FormSheet } from '@/pages/form-sheet';
import { useSaveForm } from '@/pages/use-save-form';
import type { AuthUser } from '@/records/user';
import { useProfileUpdate } from '@/settings/profile/use-profile-update';

type Draft = ProfileValues & { country: string };

const draftOf = (user: AuthUser): Draft => ({ ...profileValuesOf(user), country: user.address?.country ?? '' });

const changesOf = ({ country, ...profile }: Draft, { address }: AuthUser) => ({
  ...profileUpdateOf(profile),
  address: { state: '', city: '', street: '', ...address, country },
});

interface EditProfileProps {
  user: AuthUser;
  visible: boolean;
  onClose: () => void;
}

export function EditProfile({ user, visible, onClose }: EditProfileProps) {
  const { colors } = useTheme();
  const updateProfile = useProfileUpdate();
  const form = useSaveForm({
    start: draftOf(user),
    save: (draft) => updateProfile(changesOf(draft, user)),
    done: { title: 'Profile updated', message: 'Your affiliate profile has been saved.' },
    onSaved: onClose,
    failed: { title: 'Unable to update profile', message: "We couldn't save your changes. Please try again." },
  });
  const { f, isSaving } = form;
  const country = f.text('country');
  const muted = { color: colors.onSurfaceVariant };

  return (
    <FormSheet
      title="Edit Affiliate Profile"
      visible={visible}
      onClose={onClose}
      form={form}
      footer={
        <PageFooter>
          <View style={styles.buttons}>
            <AppButton size="lg" disabled={isSaving} onPress={onClose}>
              Cancel
            </AppButton>
            <AppButton
              fullWidth
              size="lg"
              mode="contained"
              loading={isSaving}
              disabled={isSaving}
              onPress={() => void form.submit()}
            >
              Save changes
            </AppButton>
          </View>
        </PageFooter>
      }
    >
      <View>
        <AppSectionHeader title="Basic information" />
        <Text variant="bodyMedium" style={muted}>
          Update the information attached to your Kelvaro account.
        </Text>
      </View>
      <FormTextInput
        {...f.name('first_name', { label: 'First name', required: true })}
        placeholder="Enter first name"
      />
      <FormTextInput {...f.name('last_name', { label: 'Last name' })} placeholder="Enter last name" />
      <FormTextInput {...f.name('display_name', { label: 'Display name' })} placeholder="How others see you" />
      <FormTextInput
        readOnly
        label="Email address"
        value={user.email ?? ''}
        left={<KitInput.Icon icon="email-outline" />}
        helperText="Your email is connected to your authenticated Kelvaro account and cannot be changed here."
      />
      <FormTextInput {...f.telephone('phone', { label: 'Phone number' })} placeholder="+234..." />
      <CountryField binding={country} onChoose={country.onChangeText} />
      <View style={styles.photo}>
        <AppSectionHeader title="Profile photo" />
        <PhotoField raw={f.raw} />
        <Text variant="bodySmall" style={muted}>
          Choose a clear photo that helps identify your account.
        </Text>
      </View>
    </FormSheet>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: 12 },
  photo: { gap: 12 },
});
