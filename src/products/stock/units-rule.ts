import { wholeNumber } from '@/forms/form-rules';

/** The check of a typed number of units: above 0, whole, and up to the limit. */
export const unitsRule =
  (tooFew: string, limit = Number.POSITIVE_INFINITY, tooMany = `Quantity cannot be more than the available ${limit}`) =>
  (typed: string) => {
    if (!(Number(typed) > 0)) return tooFew;
    return Number(typed) <= limit ? wholeNumber(typed) : tooMany;
  };
