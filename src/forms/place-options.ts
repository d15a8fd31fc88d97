import { getCityLabel } from '@/core/formats/text';
import type { SelectOption } from '@/records/option';

/** "Ebute Ikorodu", "ebute-ikorodu" and "ebute_ikorodu" are one town. */
const plain = (place: string) => place.toLowerCase().replaceAll(/[\s_-]+/g, '');

/**
 * Makes the stored place one of the options. An option that spells it otherwise gets the stored value; a place that the
 * table lacks is added.
 */
export function withStored(
  options: SelectOption[],
  stored: string | null | undefined,
  name?: string | null,
): SelectOption[] {
  if (!stored) return options;
  const isStored = ({ value }: SelectOption) => plain(String(value)) === plain(stored);
  if (!options.some(isStored)) return [{ label: name ?? getCityLabel(stored), value: stored }, ...options];
  return options.map((option) => (isStored(option) ? { ...option, value: stored } : option));
}
