import { useRef, useState } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { TextInput as KitInput, Text } from 'react-native-paper';
import { kebabCase, kebabCaseTyped } from '@/core/formats/kebab-case';
import { validateSlug } from '@/core/formats/text';
import { useDebounce } from '@/core/use-debounce';
import { Button } from '@/design/button';
import { useTheme } from '@/design/theme/use-theme';
import { FormTextInput } from '@/forms/text-input';
import { AppForm, useAppForm } from '@/forms/use-app-form';
import { useOrganizationSlugAvailability } from '@/organizations/queries';
import { OrgHandlePicture } from '../pictures/org-slug';
import { ContinueButton, SetupPage } from '../setup-page';
import { LengthCount } from './length-count';
import { useOwnerStep } from './use-owner-step';

const MAX_LENGTH = 100;
const TAKEN = 'This slug is already in use.';

const finish = (typed: string) => typed.trim().toLowerCase().replace(/-+$/, '');

/** What is known of a handle. The proposed one is taken for free; whatever the user makes of it is asked about. */
function useHandleCheck(typed: string, proposed: string) {
  const handle = finish(typed);
  const settled = useDebounce(handle);
  const isProposed = handle === proposed;
  const isAsked = settled !== '' && settled !== proposed && validateSlug(settled);
  const { data: answer, isFetching } = useOrganizationSlugAvailability(settled, undefined, isAsked);
  const isCurrent = isAsked && settled === handle;
  return {
    isChecking: isAsked && isFetching,
    isTaken: isCurrent && answer?.available === false,
    isFree: handle !== '' && validateSlug(handle) && (isProposed || (isCurrent && answer?.available === true)),
    suggestion: isCurrent ? answer?.suggestedSlug : undefined,
  };
}

export function OrgSlugPage() {
  const { colors } = useTheme();
  const { organization, goOn } = useOwnerStep('org-slug');
  const [proposed] = useState(() => (organization.slug || kebabCase(organization.name ?? '')).trim().toLowerCase());
  const scrollRef = useRef<ScrollView>(null);
  const [form, f] = useAppForm(
    { slug: proposed },
    {
      scrollViewRef: scrollRef,
      onChange: ({ slug }) => form.setValues({ slug: kebabCaseTyped(slug).slice(0, MAX_LENGTH) }),
      onSubmit: ({ slug }) => goOn({ organization: { slug: finish(slug) } }),
    },
  );
  const { isChecking, isTaken, isFree, suggestion } = useHandleCheck(form.values.slug, proposed);
  const field = f.name('slug', {
    required: true,
    label: 'Handle (slug)',
    validate: (slug) => {
      if (isTaken) return TAKEN;
      return validateSlug(slug) || 'Slug can only contain lowercase letters, numbers, and hyphens.';
    },
  });

  return (
    <SetupPage
      title="Handle"
      scrollRef={scrollRef}
      picture={<OrgHandlePicture width={160} height={120} />}
      heading="Choose a unique handle (slug)"
      intro="This will be used in your profile and shop links."
      footer={<ContinueButton onPress={form.submit} />}
    >
      <AppForm {...form.formProps}>
        <LengthCount length={form.values.slug.length} max={MAX_LENGTH} />
        <FormTextInput
          {...field}
          // At once: shown only when the field is left, it would push the suggestion away from the finger.
          error={isTaken || field.error}
          errorMessage={isTaken ? TAKEN : field.errorMessage}
          autoCapitalize="none"
          autoCorrect={false}
          right={
            isFree ? <KitInput.Icon icon="check" size={14} color={colors.success} accessible={false} /> : undefined
          }
          onSubmitEditing={form.submit}
        />
        <View accessibilityLiveRegion="polite" style={styles.notes}>
          {isChecking ? <Text style={{ color: colors.textSecondary }}>Checking handle availability...</Text> : null}
          {isTaken && suggestion ? (
            <Button mode="text" onPress={() => form.setField('slug', suggestion)}>{`Use ${suggestion}`}</Button>
          ) : null}
          {isFree ? <Text style={{ color: colors.success }}>This handle is available.</Text> : null}
        </View>
      </AppForm>
    </SetupPage>
  );
}

const styles = StyleSheet.create({ notes: { minHeight: 44, alignItems: 'flex-start', marginTop: -8 } });
