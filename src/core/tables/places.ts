import { getCountryLabel } from './countries';
import { townFiles } from './towns/files';

/** A state and its towns, as one text until the towns are needed. */
type StateRow = { code: string; name: string; towns: string };

/** The states of a country. A country without states is its own state, since an address needs one. */
export async function readStates(country: string): Promise<StateRow[]> {
  const file = await townFiles[country.charAt(0)]?.();
  const rows = file?.default[country] ?? [[country, getCountryLabel(country) ?? country]];
  return rows.map(([code = '', name = '', towns = '']) => ({ code, name, towns }));
}

/** The towns of a state, or the state itself if the table has none. */
export const townsOf = ({ name, towns }: StateRow) => (towns || name).split('|');
