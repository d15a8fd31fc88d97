import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useState } from 'react';
import { Alert, StyleSheet, View } from 'react-native';
import { TextInput as KitInput, Text } from 'react-native-paper';
import { useLocalAuth } from '@/core/session/auth-context';
import { useDebounce } from '@/core/use-debounce';
import { AppSurface } from '@/design/lists/surface';
import { Spinner } from '@/design/states/spinner';
import { Chip } from '@/design/texts/chip';
import { useTheme } from '@/design/theme/use-theme';
import { TextField } from '@/forms/text-field';
import type { ReferralSource } from '@/records/affiliate';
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

const MIN_LENGTH = 8;
const LOOKUP_DELAY_MS = 350;
const OWN_CODE = "You can't use your own referral code.";

const CHOICES: { source: AttributionSource; label: string }[] = [
  { source: 'referral_code', label: 'Someone referred me' },
  { source: 'advertisement', label: 'I saw an ad' },
  { source: 'organic', label: 'I found Kelvaro another way' },
];

const CODE_FIELD = {
  referral_code: {
    placeholder: 'Enter referral code e.g. KVRAD123',
    hint: 'Ask the person who referred you for their Kelvaro referral code.',
  },
  advertisement: {
    placeholder: 'Enter referral code if available',
    hint: 'If the ad included a referral code, enter it here. Otherwise leave this empty.',
  },
};

interface ReferralAttributionResult {
  ok: boolean;
  source?: ReferralSource;
  referrer_code?: string;
}

export interface ReferralAttributionHandle {
  /** Alerts the user if the answer is incomplete. */
  submit: () => Promise<ReferralAttributionResult>;
  canSubmit: boolean;
  hasReferrer: boolean;
  isBusy: boolean;
}

interface ReferralAttributionFormProps {
  compact?: boolean;
  ref?: Ref<ReferralAttributionHandle>;
}

/** Asks new users how they heard of the app. The parent gets the answer through `ref`. */
export function ReferralAttributionForm({ compact = false, ref }: ReferralAttributionFormProps) {
  const { colors } = useTheme();
  const { user, joinerOnboardingRequired: isJoiner } = useLocalAuth();
  const { data: profile, isLoading: isProfileLoading, refetch: loadProfile } = useAffiliateProfile();
  const [source, setSource] = useState<AttributionSource | null>(null);
  const [text, setText] = useState('');
  /** From a referral link. */
  const [prefilledCode, setPrefilledCode] = useState('');
  const [wasRefused, setWasRefused] = useState(false);
  const findSponsor = useFindSponsor();

  const code = text.trim();
  const typedCode = useDebounce(code, LOOKUP_DELAY_MS);
  const settledCode = code === prefilledCode ? code : typedCode;

  const userId = user?.id;
  const hasReferrer = profile?.has_referrer === true;
  const canAttachReferrer = profile?.can_attach_referrer !== false && !isJoiner;
  const ownCode = profile?.code ?? '';

  const hasFullCode = !hasReferrer && source !== null && source !== 'organic' && code.length >= MIN_LENGTH;
  const isOwnCode = hasFullCode && isSameCode(code, ownCode);
  const needsLookup = hasFullCode && !isOwnCode;
  const isSettled = code === settledCode;
  const lookup = useReferralLookup(settledCode, needsLookup && isSettled);
  const isChecking = needsLookup && (!isSettled || lookup.isFetching);
  const sponsor = needsLookup && !isChecking ? lookup.data : undefined;

  const answer = { source, code, lookupValid: Boolean(sponsor), lookupLoading: isChecking, minLength: MIN_LENGTH };
  const errorMessage = isOwnCode ? OWN_CODE : attributionCodeError(answer);
  const canSubmit = canSubmitAttribution({ ...answer, hasReferrer, canAttachReferrer, ownCode });

  const readPending = async () => {
    const pending = await readPendingReferralCode(userId).catch(() => '');
    return pendingCodeForAttributionForm({ hasReferrer, isJoiner, pending, ownCode });
  };

  const prefill = useEffectEvent(async () => {
    if (prefilledCode || hasReferrer || isJoiner) return;
    const pending = await readPending();
    if (!pending) return;
    setPrefilledCode(pending);
    setSource('referral_code');
    setText(pending);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of them decides whether a code is offered
  useEffect(() => void prefill(), [hasReferrer, isJoiner, ownCode, userId]);

  const choose = async (next: AttributionSource) => {
    setSource(next);
    setWasRefused(false);
    setText(next === 'referral_code' ? await readPending() : '');
  };

  const submit = async (): Promise<ReferralAttributionResult> => {
    if (hasReferrer || !canAttachReferrer) return { ok: true };
    if (isProfileLoading) {
      // The question is not shown yet, and not needed if the user has a referrer.
      const { data: loaded } = await loadProfile({ cancelRefetch: false });
      return { ok: loaded?.has_referrer === true || loaded?.can_attach_referrer === false };
    }
    if (!source) {
      const message = 'Please select how you heard about Kelvaro before continuing.';
      Alert.alert('Tell us how you found Kelvaro', message);
      return { ok: false };
    }
    // The check may still be running or have failed, so the code is looked up now.
    const found = needsLookup ? await findSponsor(code).catch(() => undefined) : undefined;
    const checked = { ...answer, lookupValid: Boolean(found), lookupLoading: false };
    if (canSubmitAttribution({ ...checked, ownCode })) return { ok: true, ...attributionDraftFromChoice(source, code) };

    setWasRefused(true);
    // `found` is undefined if the lookup failed: then the code may still be right.
    const isWrong = !needsLookup || found === null;
    if (code && isWrong) await clearPendingReferralCodes(userId).catch(() => undefined);
    const message = isOwnCode ? OWN_CODE : attributionCodeError(checked);
    Alert.alert('Check referral code', message ?? 'Please check the referral details and try again.');
    return { ok: false };
  };

  useImperativeHandle(ref, () => ({ submit, canSubmit, hasReferrer, isBusy: isProfileLoading || isChecking }));

  if (isProfileLoading) return <Spinner accessibilityLabel="Loading" />;
  if (hasReferrer) return <ConnectedReferral sponsor={profile.sponsor} />;

  const gap = compact ? 8 : 16;
  const showsError = Boolean(errorMessage) && (text !== '' || wasRefused);
  return (
    <AppSurface gap={gap}>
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
      {source && source !== 'organic' ? (
        <View>
          <TextField
            accessibilityLabel="Referral code"
            value={text}
            onChangeText={setText}
            placeholder={CODE_FIELD[source].placeholder}
            autoCapitalize="characters"
            autoCorrect={false}
            helperText={needsLookup ? undefined : CODE_FIELD[source].hint}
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
