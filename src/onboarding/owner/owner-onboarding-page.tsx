import { Redirect } from 'expo-router';
import { useRef } from 'react';
import { ReferralAttributionForm, type ReferralAttributionHandle } from '@/affiliate/referral-attribution-form';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSingleAction } from '@/core/use-single-action';
import { DisabledWhileSending } from '@/design/buttons/input-enabled';
import { OrgLandingPicture } from '../pictures/org-landing';
import { MainButton, SetupPage } from '../setup-page';
import { ownerStepHref, useOwnerStep } from './use-owner-step';

/** The first step of the owner's set-up. If only the store is missing, the set-up starts with the store. */
export function OwnerOnboardingPage() {
  const { needsStore } = useLocalAuth();
  return needsStore ? <Redirect href={ownerStepHref('store-landing')} /> : <OrganizationIntro />;
}

function OrganizationIntro() {
  const { goOn } = useOwnerStep('owner');
  const attribution = useRef<ReferralAttributionHandle>(null);
  const [start, isStarting] = useSingleAction(async () => {
    const answer = await attribution.current?.submit();
    if (!answer?.ok) return;
    goOn({ organization: { referrer_code: answer.referrer_code ?? '', referral_source: answer.source } });
  });

  return (
    <SetupPage
      title="Organization Setup"
      noBack
      picture={<OrgLandingPicture width={200} height={140} />}
      heading="Let's set up your"
      accent="organization"
      intro="We'll set up everything you need to run your business smoothly."
      footer={<MainButton label="Let's Get Started" loading={isStarting} onPress={start} />}
    >
      <DisabledWhileSending isSending={isStarting}>
        <ReferralAttributionForm ref={attribution} />
      </DisabledWhileSending>
    </SetupPage>
  );
}
