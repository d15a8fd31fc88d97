import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { TextInput as KitInput, Text } from 'react-native-paper';
import { kebabCase, kebabCaseTyped } from '@/core/formats/kebab-case';
import { cutText, validateSlug } from '@/core/formats/text';
import { useDebounce } from '@/core/use-debounce';
import { Button } from '@/design/button';
import { useTheme } from '@/design/theme/use-theme';
import { FormTextInput } from '@/forms/text-input';
import { useOrganizationSlugAvailability } from '@/organizations/queries';
import { OrgHandlePicture } from '../pictures/org-slug';
import { SetupPage } from '../setup-page';
import { LengthCount } from './length-count';
import { useOwnerStep, useStepForm } from './use-owner-step';

const MAX_LENGTH = 100;
const TAKEN = 'This slug is already in use.';

const isPossible = (handle: string) => validateSlug(handle) && handle.length <= MAX_LENGTH;
const finish = (typed: string) => typed.trim().toLowerCase().replace(/-+$/, '');

/**
 * What is known of a handle. The proposed one is taken for free, unless the backend has refused it before; whatever the
 * user makes of it is asked about.
 */
function useHandleCheck(typed: string, proposed: string, refused?: string) {
  const handle = finish(typed);
  const settled = useDebounce(handle);
  const trusted = proposed === refused ? '' : proposed;
  const isAsked = settled !== '' && settled !== trusted && isPossible(settled);
  const { data: answer, isFetching } = useOrganizationSlugAvailability(settled, undefined, isAsked);
  const isCurrent = isAsked && settled === handle;
  return {
    isChecking: isAsked && isFetching,
    isTaken: isCurrent && answer?.available === false,
    isFree: handle !== '' && isPossible(handle) && (handle === trusted || (isCurrent && answer?.available === true)),
    suggestion: isCurrent ? answer?.suggestedSlug : undefined,
  };
}

export function OrgSlugPage() {
  const { colors } = useTheme();
  const { organization, refusedHandle, goOn } = useOwnerStep('org-slug');
  const [proposed] = useState(() => (organization.slug || kebabCase(organization.name ?? '')).trim().toLowerCase());
  const form = useStepForm({ slug: proposed }, ({ slug }) => goOn({ organization: { slug: finish(slug) } }));
  const { slug } = form.form.values;
  const { isChecking, isTaken, isFree, suggestion } = useHandleCheck(slug, proposed, refusedHandle);
  const field = form.f.name('slug', {
    required: true,
    maxLength: MAX_LENGTH,
    label: 'Handle (slug)',
    validate: (handle) => {
      if (isTaken) return TAKEN;
      return validateSlug(handle) || 'Slug can only contain lowercase letters, numbers, and hyphens.';
    },
  });

  return (
    <SetupPage
      title="Handle"
      form={form}
      picture={<OrgHandlePicture width={160} height={120} />}
      heading="Choose a unique handle (slug)"
      intro="This will be used in your profile and shop links."
    >
      <LengthCount length={slug.length} max={MAX_LENGTH} />
      <FormTextInput
        {...field}
        // At once: shown only when the field is left, it would push the suggestion away from the finger.
        error={isTaken || field.error}
        errorMessage={isTaken ? TAKEN : field.errorMessage}
        autoCapitalize="none"
        autoCorrect={false}
        right={isFree ? <KitInput.Icon icon="check" size={14} color={colors.success} accessible={false} /> : undefined}
        onChangeText={(text) => field.onChangeText(cutText(kebabCaseTyped(text), MAX_LENGTH))}
        onSubmitEditing={form.submit}
      />
      <View accessibilityLiveRegion="polite" style={styles.notes}>
        {isChecking ? (
          <Text variant="bodyMedium" style={{ color: colors.textSecondary }}>
            Checking handle availability...
          </Text>
        ) : null}
        {isTaken && suggestion ? (
          <Button mode="text" onPress={() => form.form.setField('slug', suggestion)}>{`Use ${suggestion}`}</Button>
        ) : null}
        {isFree ? (
          <Text variant="bodyMedium" style={{ color: colors.success }}>
            This handle is available.
          </Text>
        ) : null}
      </View>
    </SetupPage>
  );
}

const styles = StyleSheet.create({ notes: { minHeight: 44, alignItems: 'flex-start', marginTop: -8 } });
