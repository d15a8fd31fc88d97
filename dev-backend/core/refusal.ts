/** An error that becomes the reply. Any code of a route can throw it. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly body: Record<string, unknown>,
  ) {
    super(JSON.stringify(body));
  }
}

export function refusal(status: number, detail: string): Refusal {
  return new Refusal(status, { detail });
}

export function notFound(what: string): Refusal {
  return refusal(404, `${what} not found.`);
}

/** Refuses a body, with a message for each field. */
export function invalid(fields: Record<string, string>): Refusal {
  return new Refusal(400, Object.fromEntries(Object.entries(fields).map(([name, sentence]) => [name, [sentence]])));
}

export function denied(): Refusal {
  return refusal(403, 'You do not have permission to do this.');
}
