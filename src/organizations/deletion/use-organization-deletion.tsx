import { type ReactNode, useState } from 'react';
import { useBoolean } from '@/design/use-boolean';
import type { Organization } from '@/records/organization';
import { DeletionDialog } from './deletion-dialog';

type OrganizationDeletion = {
  /** The user has proved who they are, and the organization is going. */
  isDeleting: boolean;
  /** Asks first. */
  open: () => void;
  dialog: ReactNode;
};

export function useOrganizationDeletion(org: Organization | undefined): OrganizationDeletion {
  const question = useBoolean();
  const [goingId, setGoingId] = useState<number>();
  return {
    isDeleting: goingId !== undefined && goingId === org?.id,
    open: question.onTrue,
    dialog: org && (
      <DeletionDialog org={org} visible={question.value} onClose={question.onFalse} setGoing={setGoingId} />
    ),
  };
}
