import { isLocalUpload } from '@/core/formats/form-data';
import { validateSlug } from '@/core/formats/text';
import { defaultOwnerOnboardingState } from '@/onboarding/draft/onboarding-draft';
import type { Organization } from '@/records/organization';
import type { MediaValue } from '@/records/upload';
import { finishHandle, HANDLE_FORMAT, type HandleCheck } from '../handle-field';
import { startingLocation } from '../location-fields';

type Location = ReturnType<typeof startingLocation>;

export interface OrganizationValues extends Location {
  name: string;
  slug: string;
  email: string;
  logo?: MediaValue | null;
  brand_color: string;
}

export function organizationValues(organization?: Organization): OrganizationValues {
  const { name, slug, email, logo, brand_color } = organization ?? {};
  return {
    name: name ?? '',
    slug: slug ?? '',
    email: email ?? '',
    logo,
    brand_color: brand_color || defaultOwnerOnboardingState.organization.brand_color,
    ...startingLocation(organization),
  };
}

/** The fields to save. Only a new logo is sent. */
export const toOrganization = ({ logo, ...values }: OrganizationValues) => ({
  ...values,
  name: values.name.trim(),
  slug: finishHandle(values.slug),
  email: values.email.trim(),
  logo: isLocalUpload(logo) ? (logo as MediaValue) : undefined,
});

/** Why the user can't leave the first step yet. */
export function detailsProblem({ name, slug }: OrganizationValues, { isTaken, isChecking }: HandleCheck) {
  if (!validateSlug(slug)) return HANDLE_FORMAT;
  if (isTaken) return 'This slug is already taken. Use another slug or the suggested one.';
  return name.trim() && slug && !isChecking ? undefined : 'Organization name and a valid unique slug are required.';
}

/** Why the user can't leave the second step yet. Currency and time zone follow the country. */
export function locationProblem({ country, state, city, currency, timezone }: OrganizationValues) {
  const isComplete = country && state && city && currency && timezone;
  return isComplete ? undefined : 'Select your country and enter headquarters state and city.';
}
