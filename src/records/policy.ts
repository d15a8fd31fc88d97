export type PolicySlug = 'privacy' | 'terms';

export interface PolicyDocument {
  title?: string;
  /** Text with headings ("# "), lists ("- ") and bold words ("**"). */
  content?: string;
}
