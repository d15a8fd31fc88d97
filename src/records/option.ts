import type { ReactElement } from 'react';

/** One choice of a select field. */
export interface SelectOption<Value extends string | number = string> {
  label: string;
  value: Value;
  icon?: string | ReactElement;
  /** A second line. The search includes it. */
  description?: string;
  disabled?: boolean;
  children?: SelectOption<Value>[];
}
