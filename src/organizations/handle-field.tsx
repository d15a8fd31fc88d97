import { StyleSheet, View } from 'react-native';
import { TextInput as KitInput, Text } from 'react-native-paper';
import { kebabCaseTyped } from '@/core/formats/kebab-case';
import { cutText, validateSlug } from '@/core/formats/text';
import { useDebounce } from '@/core/use-debounce';
import { Button } from '@/design/buttons/button';
import { useTheme } from '@/design/theme/use-theme';
import type { TextFieldProps } from '@/forms/text-field';
import { FormTextInput } from '@/forms/text-input';
import { useOrganizationSlugAvailability } from './queries';

// The handle of an organization, "acme-stores", is the `slug` of its record.

export const MAX_HANDLE_LENGTH = 100;
export const HANDLE_FORMAT = 'Slug can only contain lowercase letters, numbers, and hyphens.';
const TAKEN = 'This slug is already in use.';

const isValid = (handle: string) => validateSlug(handle) && handle.length <= MAX_HANDLE_LENGTH;

/** Removes the hyphen at the end, which is there while the next word is typed. */
export const finishHandle = (typed: string) => typed.trim().toLowerCase().replace(/-+$/, '');

/**
 * Asks the backend whether a handle is free. `savedHandle` needs no check. `orgId` is the organization that may keep its
 * own handle.
 */
export function useHandleCheck(typed: string, savedHandle?: string | null, orgId?: number) {
  const handle = finishHandle(typed);
  const checkedHandle = useDebounce(handle);
  const needsCheck = checkedHandle !== '' && checkedHandle !== savedHandle && isValid(checkedHandle);
  const { data: answer, isFetching } = useOrganizationSlugAvailability(checkedHandle, orgId, needsCheck);
  const isCurrent = needsCheck && checkedHandle === handle;
  const isTaken = isCurrent && answer?.available === false;
  return {
    isChecking: needsCheck && isFetching,
    isTaken,
    isFree: handle !== '' && isValid(handle) && (handle === savedHandle || (isCurrent && answer?.available === true)),
    suggestion: isCurrent ? answer?.suggestedSlug : undefined,
    /** For the form's field. */
    validate: (text: string) => (isTaken ? TAKEN : validateSlug(text) || HANDLE_FORMAT),
  };
}

export type HandleCheck = ReturnType<typeof useHandleCheck>;

type HandleFieldProps = TextFieldProps & {
  check: HandleCheck;
  words: { checking: string; free: string };
  onChangeText: (handle: string) => void;
};

/** The field for an organization's handle, with the result of the check below it. */
export function HandleField({ check, words, onChangeText, ...field }: HandleFieldProps) {
  const { colors } = useTheme();
  const { isChecking, isTaken, suggestion } = check;
  // The backend may have refused the handle when it was saved.
  const isFree = check.isFree && !field.error;
  return (
    <View style={styles.field}>
      <FormTextInput
        {...field}
        // Shown while typing: when the field loses focus, it would push the suggestion away from the user's finger.
        error={isTaken || field.error}
        errorMessage={isTaken ? TAKEN : field.errorMessage}
        autoCapitalize="none"
        autoCorrect={false}
        right={isFree ? <KitInput.Icon icon="check" size={14} color={colors.success} accessible={false} /> : undefined}
        onChangeText={(text) => onChangeText(cutText(kebabCaseTyped(text), MAX_HANDLE_LENGTH))}
      />
      <View accessibilityLiveRegion="polite" style={styles.notes}>
        {isChecking ? (
          <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
            {words.checking}
          </Text>
        ) : null}
        {isTaken && suggestion ? (
          <Button mode="text" onPress={() => onChangeText(suggestion)}>{`Use ${suggestion}`}</Button>
        ) : null}
        {isFree ? (
          <Text variant="bodyMedium" style={{ color: colors.success }}>
            {words.free}
          </Text>
        ) : null}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: 12 },
  notes: { minHeight: 24, alignItems: 'flex-start' },
});
