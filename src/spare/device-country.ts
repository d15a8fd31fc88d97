/*
 * Finds a country in two independent ways: from the device, by a request with the language as
 * fallback, or from a typed phone number.
 */
import { parsePhoneNumberFromString } from 'libphonenumber-js';
import { deviceLanguage } from '@/core/formats/language';
import { getCountry } from '@/core/tables/countries';
import { withTimeLimit } from '@/core/with-time-limit';
import { settings } from '@/device/settings';

async function fetchCountryCode(): Promise<string | undefined> {
  if (!settings.ipCountryUrl) throw new Error('No service for the country is set');
  const reply = await (await withTimeLimit(fetch(settings.ipCountryUrl), 5000)).json();
  return reply.country ?? reply.country_code;
}

/** The country of the device's IP address, or else of its language. */
export async function getCountryDataFromIp() {
  // "en-Latn-NG" gives "NG", because only the region part is two capitals. A plain "en" gives
  // undefined.
  const region = deviceLanguage()
    .split('-')
    .find((part) => /^[A-Z]{2}$/.test(part));
  // An error in the request, also the one for a missing address, ends here and the region is used.
  const code = await fetchCountryCode().catch(() => region);
  if (!code) return undefined;
  const { label, currency, timezone } = getCountry(code) ?? {};
  return { code, label, currency, timezone };
}

export function detectCountryFromPhone(text: string) {
  // No default country is passed, so the text needs its calling code, as in "+234". A local number
  // gives null.
  const phone = parsePhoneNumberFromString(text);
  if (!phone) return null;
  return {
    country: phone.country,
    code: phone.countryCallingCode,
    number: phone.formatInternational(),
    nationalNumber: phone.nationalNumber,
    isValid: phone.isValid(),
  };
}
