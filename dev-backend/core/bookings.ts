import { describeBody, type RawBody } from './body';
import { Refusal, refusal } from './refusal';

interface Booking {
  body: string;
  reply: Promise<Response>;
}

/** The body, or what counts of it, as a text to compare. */
function bodyText(rawBody: RawBody, counted: true | readonly string[] | undefined): string {
  const body = describeBody(rawBody);
  if (!Array.isArray(counted)) return JSON.stringify(body);
  return JSON.stringify(counted.map((field) => (body as Record<string, unknown> | null)?.[field]));
}

/** Remembers the calls that are booked once for each "Idempotency-Key", with their replies. */
export function createBookings() {
  const bookings = new Map<string, Booking>();

  async function once(
    request: Request,
    rawBody: RawBody,
    counted: true | readonly string[] | undefined,
    book: () => Promise<Response>,
  ) {
    const key = request.headers.get('idempotency-key');
    if (!key) throw refusal(400, 'This call needs an Idempotency-Key.');
    const name = `${request.method} ${new URL(request.url).pathname} ${key}`;
    const body = bodyText(rawBody, counted);
    const earlier = bookings.get(name);
    if (earlier) {
      if (earlier.body !== body) {
        throw new Refusal(409, {
          code: 'IDEMPOTENCY_CONFLICT',
          detail: 'This Idempotency-Key was already used for something else.',
        });
      }
      return (await earlier.reply).clone();
    }
    const booking = { body, reply: book() };
    bookings.set(name, booking);
    try {
      return (await booking.reply).clone();
    } catch (error) {
      // Nothing was booked, so the same key may try again.
      bookings.delete(name);
      throw error;
    }
  }

  return { once, forget: () => bookings.clear() };
}
