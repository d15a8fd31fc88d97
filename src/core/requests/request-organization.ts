import { getCurrentOrgId } from '@/core/storage/storage';

let organization: number | null | undefined;

/**
 * Sets the organization of all calls, together with the selected one, so that no reply is cached under another
 * organization. With undefined, calls use the organization stored on the device.
 */
export function setRequestOrganization(id: number | null | undefined) {
  organization = id;
}

export const getRequestOrganization = async () => (organization === undefined ? getCurrentOrgId() : organization);
