/** A record as a reply may hold it: the backend leaves fields out, and sends some numbers as text. */
export type Reply<R> = { [Name in keyof R]?: R[Name] | (R[Name] extends number ? string : never) | null } | null;

/** Fills in the defaults of all fields that the reply leaves out. */
export function fillGaps<R extends object>(defaults: R, reply: Reply<R> | undefined): R {
  const filled = { ...defaults } as Record<string, unknown>;
  for (const [name, value] of Object.entries(reply ?? {})) {
    if (value === null || value === undefined) continue;
    const isNumber = typeof filled[name] === 'number';
    filled[name] = isNumber ? Number(value) || 0 : value;
  }
  return filled as R;
}
