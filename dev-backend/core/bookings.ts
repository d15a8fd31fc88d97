import { describeBody, type RawBody } from './body';
import { Refusal, refusal } from './refusal';

interface Booking {
  body: string;
  reply: Promise<Response>;
}

/** The body, or its relevant fields, as a text to compare. */
function bodyText(rawBody: RawBody, counted: true | readonly string[] | undefined): string {
  const body = describeBody(rawBody);
  if (!Array.isArray(counted)) return JSON.stringify(body);
  return JSON.stringify(counted.map((field) => (body as Record<string, unknown> | null)?.[field]));
}

/** Stores the replies of calls by "Idempotency-Key", so that each key is carried out once. */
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
      // The call has failed, so the key may be used again.
      bookings.delete(name);
      throw error;
    }
  }

  return { once, forget: () => bookings.clear() };
}
