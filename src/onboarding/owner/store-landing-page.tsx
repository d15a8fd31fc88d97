import { useLocalAuth } from '@/core/session/auth-context';
import { StoreLandingPicture } from '../pictures/store-landing';
import { ContinueButton, SetupPage } from '../setup-page';
import { useOwnerStep } from './use-owner-step';

export function StoreLandingPage() {
  const { needsStore } = useLocalAuth();
  const { goOn } = useOwnerStep('store-landing');
  return (
    <SetupPage
      title="Store Setup"
      // A business that exists already begins here.
      noBack={needsStore}
      picture={<StoreLandingPicture width={200} height={140} />}
      heading="Let's set up your"
      accent="first store"
      intro="This is where you'll sell your products and serve customers."
      footer={<ContinueButton label="Let's Go" onPress={() => goOn()} />}
    />
  );
}
