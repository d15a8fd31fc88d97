import { z } from 'zod';
import { invalid, refusal } from './refusal';

export type RawBody = { kind: 'none' } | { kind: 'json' | 'form'; value: unknown } | { kind: 'text'; value: string };

export interface BodyRule<Body> {
  kind: 'json' | 'form';
  schema: z.ZodType<Body>;
  /** The fields that a form may have. */
  fields?: string[];
}

/** A JSON body with exactly these fields. */
export function json<Shape extends z.ZodRawShape>(shape: Shape): BodyRule<z.infer<z.ZodObject<Shape>>> {
  return { kind: 'json', schema: z.strictObject(shape) as unknown as z.ZodType<z.infer<z.ZodObject<Shape>>> };
}

/** A JSON body whose fields depend on the value of one of them. */
export function jsonOf<Body>(schema: z.ZodType<Body>): BodyRule<Body> {
  return { kind: 'json', schema };
}

/** A multipart body. Some saves send whole records: the fields in `unchanged` may come too, and change nothing. */
export function form<Shape extends z.ZodRawShape>(
  shape: Shape,
  unchanged: string[] = [],
): BodyRule<z.infer<z.ZodObject<Shape>>> {
  return {
    kind: 'form',
    schema: z.object(shape) as unknown as z.ZodType<z.infer<z.ZodObject<Shape>>>,
    fields: [...Object.keys(shape), ...unchanged],
  };
}

export interface SentFile extends Blob {
  name: string;
}

function isFile(value: unknown): value is SentFile {
  return typeof value === 'object' && value !== null && 'arrayBuffer' in value;
}

/** Readers for the fields of a multipart body, which are texts unless they are files. */
export const part = {
  number: z
    .string()
    .regex(/^-?\d+(\.\d+)?$/, 'must be a number')
    .transform(Number),
  flag: z.enum(['true', 'false']).transform((value) => value === 'true'),
  file: z.custom<SentFile>(isFile, 'must be a file'),
  /** A list with one field per value. Without a field, the list is empty. */
  list: <Item extends z.ZodType>(item: Item) =>
    z.preprocess((value) => (value === undefined ? [] : Array.isArray(value) ? value : [value]), z.array(item)),
  json: <Value extends z.ZodType>(value: Value) =>
    z
      .string()
      .transform((text, context) => {
        try {
          return JSON.parse(text);
        } catch {
          context.addIssue({ code: 'custom', message: 'must hold JSON' });
          return z.NEVER;
        }
      })
      .pipe(value),
};

export const filled = z.string().trim().min(1, 'is required');
export const day = z.iso.date('must be a day such as 2026-05-09');
/** May be empty. */
export const phone = z
  .string()
  .trim()
  .regex(/^\+?[\d\s()-]*$/, 'must be a phone number');
/** May be empty. */
export const email = z.union([z.literal(''), z.email('must be an e-mail address')]);

export async function readRawBody(request: Request): Promise<RawBody> {
  const type = request.headers.get('content-type') ?? '';
  if (type.includes('multipart/form-data')) {
    const fields: Record<string, unknown> = {};
    // TypeScript uses React Native's `FormData` here, whose fields can't be read.
    const parts = (await request.formData()) as unknown as Iterable<[string, string | SentFile]>;
    for (const [name, value] of parts) {
      const earlier = fields[name];
      fields[name] = earlier === undefined ? value : Array.isArray(earlier) ? [...earlier, value] : [earlier, value];
    }
    return { kind: 'form', value: fields };
  }
  const text = await request.text();
  if (!text.trim()) return { kind: 'none' };
  if (!type.includes('application/json')) return { kind: 'text', value: text };
  try {
    return { kind: 'json', value: JSON.parse(text) };
  } catch {
    return { kind: 'text', value: text };
  }
}

function fieldLabel(name: string): string {
  const words = name.replaceAll('_', ' ');
  return words.charAt(0).toUpperCase() + words.slice(1);
}

function sentence(issue: z.core.$ZodIssue, field: string): string {
  const label = fieldLabel(field);
  if (issue.message.includes('received undefined')) return `${label} is required.`;
  if (/^(is|must|has) /.test(issue.message)) return `${label} ${issue.message}.`;
  if (issue.code === 'custom') return issue.message;
  return `${label} is not valid.`;
}

/** Refuses fields and parameters that the real backend doesn't know. */
export function checkNames(sent: Iterable<string>, known: string[]): void {
  const unknown = [...sent].filter((name) => !known.includes(name));
  if (!unknown.length) return;
  throw invalid(Object.fromEntries(unknown.map((name) => [name, `${fieldLabel(name)} is not a field of this call.`])));
}

export function checkBody<Body>(rule: BodyRule<Body> | undefined, raw: RawBody): Body {
  if (!rule) {
    if (raw.kind !== 'none') throw refusal(400, 'This call takes no body.');
    return undefined as Body;
  }
  if (raw.kind !== rule.kind && raw.kind !== 'none') {
    throw refusal(415, rule.kind === 'json' ? 'Send the body as JSON.' : 'Send the body as a multipart form.');
  }
  if (rule.fields && raw.kind === 'form') checkNames(Object.keys(raw.value as object), rule.fields);
  const result = rule.schema.safeParse(raw.kind === 'none' ? {} : raw.value);
  if (result.success) return result.data;
  const fields: Record<string, string> = {};
  for (const issue of result.error.issues) {
    if (issue.code === 'unrecognized_keys') {
      for (const key of issue.keys) fields[key] ??= `${fieldLabel(key)} is not a field of this call.`;
      continue;
    }
    const field = String(issue.path[0] ?? 'body');
    fields[field] ??= sentence(issue, field);
  }
  throw invalid(fields);
}

/** The body for the list of received calls. */
export function describeBody(raw: RawBody): unknown {
  if (raw.kind === 'none') return null;
  if (raw.kind !== 'form') return raw.value;
  const describe = (value: unknown): unknown =>
    Array.isArray(value)
      ? value.map(describe)
      : isFile(value)
        ? { name: value.name, type: value.type, size: value.size }
        : value;
  return Object.fromEntries(Object.entries(raw.value as object).map(([name, value]) => [name, describe(value)]));
}
