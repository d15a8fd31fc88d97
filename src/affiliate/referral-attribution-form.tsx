/*
 * Asks where a new user heard of the app and, where it applies, for a referral code. Typed text
 * passes through a delayed lookup whose state decides the error, the icon and the status line,
 * while a code stored from a link can fill in the form by itself. The parent calls `submit`
 * through the ref; it looks the code up again instead of relying on what is displayed, and returns
 * the answer without sending it on.
 */
import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useState } from 'react';
import { Alert, StyleSheet, View } from 'react-native';
import { TextInput as KitInput, Text } from 'react-native-paper';
import { useLocalAuth } from '@/core/session/auth-context';
import { useDebounce } from '@/core/use-debounce';
import { AppSurface } from '@/design/cards/surface';
import { Spinner } from '@/design/states/spinner';
import { Chip } from '@/design/texts/chip';
import { useTheme } from '@/design/theme/use-theme';
import { TextField } from '@/forms/text-field';
import type { ReferralProfile, ReferralSource } from '@/records/affiliate';
import {
  type AttributionSource,
  attributionCodeError,
  attributionDraftFromChoice,
  canSubmitAttribution,
  isSameCode,
  pendingCodeForAttributionForm,
} from './attribution-rules';
import { clearPendingReferralCodes, readPendingReferralCode } from './pending-referral';
import { useAffiliateProfile, useFindSponsor, useReferralLookup } from './queries';
import { ConnectedReferral, LookupStatus } from './referral-status';

/**
 * Counted after trimming: "KVRAD12" has 7 characters and is not looked up, "KVRAD123" has 8 and
 * is.
 */
const MIN_LENGTH = 8;
const LOOKUP_DELAY_MS = 350;
const OWN_CODE = "You can't use your own referral code.";

const CHOICES: { source: AttributionSource; label: string }[] = [
  { source: 'referral_code', label: 'Someone referred me' },
  { source: 'advertisement', label: 'I saw an ad' },
  { source: 'organic', label: 'I found Kelvaro another way' },
];

/** Users who found the app another way have no code to enter. */
const CODE_FIELDS: Partial<Record<AttributionSource, { placeholder: string; hint: string }>> = {
  referral_code: {
    placeholder: 'Enter referral code e.g. KVRAD123',
    hint: 'Ask the person who referred you for their Kelvaro referral code.',
  },
  advertisement: {
    placeholder: 'Enter referral code if available',
    hint: 'If the ad included a referral code, enter it here. Otherwise leave this empty.',
  },
};

/**
 * Compares with true and false exactly, so a profile that is missing or lacks these fields counts
 * as able to add a referrer. `submit` relies on this when loading fails.
 */
const canAddReferrer = (profile?: ReferralProfile) =>
  profile?.has_referrer !== true && profile?.can_attach_referrer !== false;

/**
 * `ok` without a `source` means that this user had no question to answer.
 */
interface ReferralAttributionResult {
  ok: boolean;
  source?: ReferralSource;
  referrer_code?: string;
}

export interface ReferralAttributionHandle {
  /** Alerts the user if the answer is incomplete. Users who can't add a referrer need not answer. */
  submit: () => Promise<ReferralAttributionResult>;
}

/** Asks new users how they heard of the app. The parent gets the answer through `ref`. */
export function ReferralAttributionForm({ ref }: { ref?: Ref<ReferralAttributionHandle> }) {
  const { colors } = useTheme();
  const { user, joinerOnboardingRequired: isJoiner } = useLocalAuth();
  const { data: profile, isLoading: isProfileLoading, refetch: loadProfile } = useAffiliateProfile();
  const findSponsor = useFindSponsor();
  const [source, setSource] = useState<AttributionSource | null>(null);
  const [text, setText] = useState('');
  /** The code of a referral link, once the form has filled it in. */
  const [linkedCode, setLinkedCode] = useState('');
  // Lets an empty field show its error after a refused submit. A new choice resets it.
  const [wasRefused, setWasRefused] = useState(false);

  const userId = user?.id;
  const hasReferrer = profile?.has_referrer === true;
  const ownCode = profile?.code ?? '';

  const code = text.trim();
  const codeField = source ? CODE_FIELDS[source] : undefined;
  // False for a source without a code field, whatever the text holds.
  const hasFullCode = !hasReferrer && codeField !== undefined && code.length >= MIN_LENGTH;
  const isOwnCode = hasFullCode && isSameCode(code, ownCode);

  // A typed code is looked up after a pause, the code of a link at once.
  const needsLookup = hasFullCode && !isOwnCode;
  // The delayed copy differs from `code` until the text has rested for 350 ms.
  const isTyping = useDebounce(code, LOOKUP_DELAY_MS) !== code && code !== linkedCode;
  const lookup = useReferralLookup(code, needsLookup && !isTyping);
  // The pause counts as checking too. Otherwise the code would be reported as wrong between the
  // last key press and the start of the request.
  const isChecking = needsLookup && (isTyping || lookup.isFetching);
  const sponsor = needsLookup && !isChecking ? lookup.data : undefined;

  const answer = { source, code, lookupValid: Boolean(sponsor), lookupLoading: isChecking, minLength: MIN_LENGTH };
  const errorMessage = isOwnCode ? OWN_CODE : attributionCodeError(answer);

  /** The code of a referral link, or an empty text if this user can't use it. */
  const readLinkedCode = async () => {
    // A failed read counts as no stored code, so the form still works without it.
    const pending = await readPendingReferralCode(userId).catch(() => '');
    return pendingCodeForAttributionForm({ hasReferrer, isJoiner, pending, ownCode });
  };

  // Reads the latest `linkedCode` without making it a reason to run again. Once a code has been
  // filled in, later runs leave the text alone.
  const prefill = useEffectEvent(async () => {
    const found = linkedCode ? '' : await readLinkedCode();
    if (!found) return;
    // The three updates land in one render, so `linkedCode` already equals the text when
    // `isTyping` is worked out, and the lookup skips the delay.
    setLinkedCode(found);
    setSource('referral_code');
    setText(found);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of them decides whether a code is offered
  useEffect(() => void prefill(), [hasReferrer, isJoiner, ownCode, userId]);

  // Each choice replaces the text: "Someone referred me" brings back the stored link code, if
  // there is one, and the others clear the field, so that a code isn't carried over to another
  // source.
  const choose = async (next: AttributionSource) => {
    setSource(next);
    setWasRefused(false);
    setText(next === 'referral_code' ? await readLinkedCode() : '');
  };

  // The order of the checks matters: users who need not answer pass first, then the profile must
  // be there, then a choice, and the code comes last.
  const submit = async (): Promise<ReferralAttributionResult> => {
    if (isJoiner || !canAddReferrer(profile)) return { ok: true };
    if (isProfileLoading) {
      // The question is not shown yet.
      const { data: loaded } = await loadProfile({ cancelRefetch: false });
      // `cancelRefetch: false` joins the request already running instead of starting a new one. If
      // the user can add a referrer, the result is not ok, because they have yet to see the
      // question; the next submit gets past this point. A failed load brings no data and also ends
      // as not ok.
      return { ok: !canAddReferrer(loaded) };
    }
    if (!source) {
      const message = 'Please select how you heard about Kelvaro before continuing.';
      Alert.alert('Tell us how you found Kelvaro', message);
      return { ok: false };
    }
    // Looked up now, since the check above may still be running. Null: the code is wrong. Undefined: no answer came.
    const found = needsLookup ? await findSponsor(code).catch(() => undefined) : null;
    // Puts the fresh result in place of the displayed lookup state, which may be a step behind.
    const checked = { ...answer, lookupValid: Boolean(found), lookupLoading: false };
    if (canSubmitAttribution({ ...checked, ownCode })) return { ok: true, ...attributionDraftFromChoice(source, code) };

    setWasRefused(true);
    // The stored code goes only if the entered one is known to be unusable: not found, the user's
    // own or too short, such as "ABC". After a failed request `found` is undefined and the stored
    // code stays for another try. A failure to clear is ignored so that the alert still appears.
    if (code && found === null) await clearPendingReferralCodes(userId).catch(() => undefined);
    const message = isOwnCode ? OWN_CODE : attributionCodeError(checked);
    Alert.alert('Check referral code', message ?? 'Please check the referral details and try again.');
    return { ok: false };
  };

  // Without a dependency list the handle is renewed after each render, so the parent calls a
  // `submit` that sees the current source and text.
  useImperativeHandle(ref, () => ({ submit }));

  // These early returns must stay below the hooks, which have to run in the same order on each
  // render.
  if (isProfileLoading) return <Spinner accessibilityLabel="Loading" />;
  if (hasReferrer) return <ConnectedReferral sponsor={profile.sponsor} />;

  // An empty field shows its error only after a press on the page's button.
  const showsError = Boolean(errorMessage) && (text !== '' || wasRefused);
  return (
    <AppSurface gap={16}>
      <Text variant="titleMedium" role="heading" style={styles.title}>
        How did you hear about Kelvaro?
      </Text>
      <View style={styles.choices}>
        {CHOICES.map(({ source: value, label }) => (
          <Chip
            key={value}
            mode="flat"
            size="lg"
            variant={value === source ? 'secondary' : 'default'}
            selected={value === source}
            onPress={() => void choose(value)}
          >
            {label}
          </Chip>
        ))}
      </View>
      {codeField ? (
        <View>
          <TextField
            accessibilityLabel="Referral code"
            value={text}
            onChangeText={setText}
            placeholder={codeField.placeholder}
            autoCapitalize="characters"
            autoCorrect={false}
            helperText={needsLookup ? undefined : codeField.hint}
            error={showsError}
            errorMessage={errorMessage}
            right={
              sponsor ? (
                <KitInput.Icon icon="check" size={18} color={colors.success} accessible={false} />
              ) : text ? (
                <KitInput.Icon
                  icon="close"
                  size={18}
                  color={colors.error}
                  accessibilityLabel="Clear referral code"
                  onPress={() => setText('')}
                />
              ) : null
            }
          />
          {needsLookup ? <LookupStatus isChecking={isChecking} sponsor={sponsor} /> : null}
        </View>
      ) : null}
    </AppSurface>
  );
}

const styles = StyleSheet.create({
  title: { textAlign: 'center' },
  choices: { gap: 12 },
});
