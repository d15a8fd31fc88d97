import { useContext, useState } from 'react';
import { UnsentError } from '@/core/requests/api-error';
import type { Organization } from '@/records/organization';
import { SiteContext } from './site-context';

/**
 * What was begun in one business is never sent in another, wherever a link or another phone has led the user since. Gives a
 * check that fails there. `isBegun`: something has been entered.
 */
export function useBegunHere(isBegun: boolean): () => void {
  const { orgId, currentOrg } = useContext(SiteContext) ?? {};
  const [begunIn, setBegunIn] = useState<Pick<Organization, 'id' | 'name'>>();
  if (isBegun ? !begunIn && currentOrg : begunIn) setBegunIn(isBegun ? currentOrg : undefined);
  return () => {
    if (!begunIn || begunIn.id === orgId) return;
    throw new UnsentError(undefined, `This was begun in ${begunIn.name}. Switch back to save it.`);
  };
}
