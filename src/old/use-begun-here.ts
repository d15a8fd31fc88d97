import { useContext, useState } from 'react';
import { SiteContext } from '@/core/workspace/site-context';
import { confirm } from '@/old/confirm';
import { declined, reportFailure } from '@/old/report-failure';
import type { Organization } from '@/records/organization';

type Place = { org: Pick<Organization, 'id' | 'name'>; storeId?: number | null };

/**
 * What was begun in one business is never sent in another, wherever a link or another phone has led the user since.
 * `checkBusiness` fails there, and offers the way back. In another store of the business it can be sent: what is for one
 * store takes the `storeId` from here, that of the store in which it was begun. `isBegun`: something has been entered.
 */
export function useBegunHere(isBegun: boolean) {
  const { orgId, storeId, currentOrg, workIn } = useContext(SiteContext) ?? {};
  const [begun, setBegun] = useState<Place>();
  if (isBegun ? !begun && currentOrg : begun)
    setBegun(isBegun && currentOrg ? { org: currentOrg, storeId } : undefined);

  async function offerWayBack({ org, storeId: store }: Place) {
    const message = `This was begun in ${org.name}. Switch back to save it.`;
    if (!(await confirm({ title: `You are in ${currentOrg?.name} by now`, message, confirmLabel: 'Switch back' })))
      return;
    await workIn?.(org.id, store).catch((error) =>
      reportFailure(error, 'Unable to switch organization.', 'Organization switch failed'),
    );
  }

  function checkBusiness() {
    if (!begun || begun.org.id === orgId) return;
    void offerWayBack(begun);
    throw declined();
  }

  return { checkBusiness, storeId: begun?.storeId ?? storeId ?? 0 };
}
