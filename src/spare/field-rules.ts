type Values = Record<string, unknown>;

/** Compares a field: filled ("true"), empty ("false"), or equal or unequal to `value`. */
type Condition = { field: string; is?: 'true' | 'false' | 'equal' | 'unequal'; value?: unknown };
type Rule = Condition | { multiple: Condition[]; or?: boolean };
type Switch = { field: string; cases: { value: unknown }[] };

type FieldRules = { switch?: Switch } & Partial<
  Record<'toggle' | 'disable' | 'setProp' | 'setPropFromFieldValue', Rule>
>;

function holds({ field, is = 'true', value }: Condition, values: Values): boolean {
  if (is === 'equal') return values[field] === value;
  if (is === 'unequal') return values[field] !== value;
  return Boolean(values[field]) === (is === 'true');
}

/** Whether a rule applies to the form's values. For "switch", the case that applies. */
export function fieldTest(rules: FieldRules, values: Values, kind: keyof FieldRules) {
  if (kind === 'switch') return rules.switch?.cases.find(({ value }) => value === values[rules.switch?.field ?? '']);
  const rule = rules[kind];
  if (!rule) return false;
  if (!('multiple' in rule)) return holds(rule, values);
  const test = (condition: Condition) => holds(condition, values);
  return rule.or ? rule.multiple.some(test) : rule.multiple.every(test);
}
