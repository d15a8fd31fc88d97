export type PolicySlug = 'privacy' | 'terms';

export interface PolicyDocument {
  title?: string | null;
  /** Text with headings ("# "), lists ("- ") and bold words ("**"). */
  content?: string | null;
}
