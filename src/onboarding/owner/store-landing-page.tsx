import { useLocalAuth } from '@/core/session/auth-context';
import { StoreLandingPicture } from '../pictures/store-landing';
import { MainButton, SetupPage } from '../setup-page';
import { useOwnerStep } from './use-owner-step';

export function StoreLandingPage() {
  const { needsStore } = useLocalAuth();
  const { goOn } = useOwnerStep('store-landing');
  return (
    <SetupPage
      title="Store Setup"
      // The set-up of a business that only lacks a store starts on this page.
      noBack={needsStore}
      picture={<StoreLandingPicture width={200} height={140} />}
      heading="Let's set up your"
      accent="first store"
      intro="This is where you'll sell your products and serve customers."
      footer={<MainButton label="Let's Go" onPress={() => goOn()} />}
    />
  );
}
