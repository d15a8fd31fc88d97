import type { AppFormState, FieldBuilders } from '@/forms/use-app-form';
import type { InvitationRequest } from '@/records/invitation';
import type { Organization } from '@/records/organization';
import type { useOrgResponsibilities, useOrgRoles } from '../queries';

/** The props of each step. */
export interface StepProps {
  f: FieldBuilders<InvitationRequest>;
  form: AppFormState<InvitationRequest>;
  org?: Organization;
  roles: ReturnType<typeof useOrgRoles>;
  /** The name of the chosen role. */
  role: string;
  responsibilities: ReturnType<typeof useOrgResponsibilities>;
}
