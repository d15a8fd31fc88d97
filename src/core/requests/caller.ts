import { declined } from '@/core/alerts/report-failure';
import { UnsentError } from './api-error';
import { getRequestOrganization, getSessionGeneration } from './session';

/**
 * Whoever has pressed a button, and the business in which they did. Between that and the call others may have signed in on
 * this phone, or a link may have led elsewhere: what this gives fails then, and nothing is sent in their name.
 */
export async function holdCaller(): Promise<() => Promise<void>> {
  const session = getSessionGeneration();
  const business = await getRequestOrganization();
  return async () => {
    if (session !== getSessionGeneration()) throw declined();
    if (business === (await getRequestOrganization())) return;
    throw new UnsentError(undefined, 'You are in another business by now, so nothing was sent.');
  };
}
