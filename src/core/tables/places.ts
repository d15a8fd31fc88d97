import { getCountryLabel } from './countries';
import { townFiles } from './towns/files';

/** A state with its towns, in one text until they are asked for. */
type StateRow = { code: string; name: string; towns: string };

/** The states of a country. One that has none is its own, since an address needs a state. */
export async function readStates(country: string): Promise<StateRow[]> {
  const file = await townFiles[country.charAt(0)]?.();
  const rows = file?.default[country] ?? [[country, getCountryLabel(country) ?? country]];
  return rows.map(([code = '', name = '', towns = '']) => ({ code, name, towns }));
}

/** The towns of a state, or the state itself where the table knows none. */
export const townsOf = ({ name, towns }: StateRow) => (towns || name).split('|');
