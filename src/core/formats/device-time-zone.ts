import { countryList } from '@/core/tables/countries';

export const getUserTimezone = () => Intl.DateTimeFormat().resolvedOptions().timeZone;

/** The first country with this time zone. Undefined for a zone that is not any country's main one. */
export const countryOfTimeZone = (zone: string) => countryList.find(({ timezone }) => timezone === zone);
