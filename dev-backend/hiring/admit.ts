import { heldPlace } from '../core/access';
import type { Data } from '../core/data';
import { refusal } from '../core/refusal';
import { join } from '../organizations/create';

export function requireStranger(data: Data, organization: number, user: number): void {
  if (heldPlace(data, user, organization)) throw refusal(400, 'This person works there already.');
}

/** Adds the user as an employee of a store. The member set-up is still required. */
export function admit(data: Data, organization: number, user: number, store: number, now: string): void {
  requireStranger(data, organization, user);
  join(data, organization, user, 'employee', [store], now).set_up.required = true;
}
