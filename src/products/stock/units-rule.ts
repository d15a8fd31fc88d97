import { wholeNumber } from '@/forms/form-rules';

/** For a typed number of units: some, and no more than there are. */
export const unitsRule =
  (none: string, limit = Number.POSITIVE_INFINITY, tooMany = `Quantity cannot be more than the available ${limit}`) =>
  (typed: string) => {
    if (!(Number(typed) > 0)) return none;
    return Number(typed) <= limit ? wholeNumber(typed) : tooMany;
  };
