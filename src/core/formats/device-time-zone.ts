import { countryList } from '@/core/tables/countries';

export const getUserTimezone = () => Intl.DateTimeFormat().resolvedOptions().timeZone;

/** The first country with this very zone. A zone that is not its country's one zone names none. */
export const countryOfTimeZone = (zone: string) => countryList.find(({ timezone }) => timezone === zone);
