import { LocationFields, startingLocation } from '@/organizations/location-fields';
import { OrgLocationPicture } from '../pictures/org-location';
import { SetupPage } from '../setup-page';
import { useOwnerStep, useStepForm } from './use-owner-step';

export function OrgLocationPage() {
  const { organization, goOn } = useOwnerStep('org-location');
  const form = useStepForm(startingLocation(organization), (location) => goOn({ organization: location }));

  return (
    <SetupPage
      title="Location"
      form={form}
      picture={<OrgLocationPicture width={80} height={100} />}
      heading={"Where is your organization's\nmain location?"}
      intro="Help us customize your experience for your region."
    >
      <LocationFields form={form} />
    </SetupPage>
  );
}
