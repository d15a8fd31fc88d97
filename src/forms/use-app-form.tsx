import { type RefObject, useLayoutEffect, useRef, useState } from 'react';
import type { ScrollView, TextInputProps } from 'react-native';
import { readsAlike } from '@/core/formats/reads-alike';
import { type AppFormProps, type ErrorAnchors, scrollToFirst } from './error-anchors';
import { type FieldKind, type FieldOptions, type FormLocale, findProblem, valueAt, withValueAt } from './form-rules';
import { readWritten } from './number-text';

export { ScrollView as AppFormScrollView } from 'react-native';
export { AppForm } from './error-anchors';

type InputHints = Pick<
  TextInputProps,
  'keyboardType' | 'autoCapitalize' | 'autoCorrect' | 'autoComplete' | 'secureTextEntry'
>;

export interface FormFieldBinding<Value = string> extends InputHints {
  value: Value;
  onChangeText: (text: string) => void;
  onBlur: () => void;
  error: boolean;
  errorMessage?: string;
  label?: string;
  required?: boolean;
}

/** For files, lists, choices and whatever else is not typed. A text box would call `onChange` with an event. */
export interface RawFieldBinding<Value> extends FormFieldBinding<Value> {
  onChange: (value: Value) => void;
}

/** The name of a value, or the way to one within it: "address.city". */
type FieldPath<Values extends object> = keyof Values extends never
  ? string
  : (keyof Values & string) | `${keyof Values & string}.${string}`;

type TextBuilder<Values extends object> = (
  path: FieldPath<Values>,
  options?: FieldOptions<string, Values>,
) => FormFieldBinding;

type RawBuilder<Values extends object> = <Value = unknown>(
  path: FieldPath<Values>,
  options?: FieldOptions<Value, Values>,
) => RawFieldBinding<Value>;

export interface FieldBuilders<Values extends object = object> {
  text: TextBuilder<Values>;
  name: TextBuilder<Values>;
  firstName: TextBuilder<Values>;
  lastName: TextBuilder<Values>;
  username: TextBuilder<Values>;
  email: TextBuilder<Values>;
  password: TextBuilder<Values>;
  telephone: TextBuilder<Values>;
  /** Numbers are held as they were typed, and checked to be numbers. */
  number: TextBuilder<Values>;
  decimal: TextBuilder<Values>;
  decimalText: TextBuilder<Values>;
  /** Digits only. */
  numberText: TextBuilder<Values>;
  /** For a `DateField`. */
  day: TextBuilder<Values>;
  raw: RawBuilder<Values>;
}

/** What a field holds once this was typed. */
type TextReader = (typed: string) => string;

const asTyped: TextReader = (typed) => typed;
const numberIn: TextReader = (typed) => readWritten(typed).replace(/\s/g, '');
const digitsIn: TextReader = (typed) => typed.replace(/\D/g, '');

const asText = (stored: unknown) => (stored === undefined || stored === null ? '' : String(stored));

type FieldHandlers = { onChangeText: (text: string) => void; onBlur: () => void; onChange: (value: unknown) => void };

export interface AppFormState<Values extends object> {
  formProps: AppFormProps;
  /** Says whether the fields on the screen are valid, and shows what is wrong with them. */
  check: () => boolean;
  /** Gives false, without calling `onSubmit`, while a field is invalid; else what `onSubmit` gives. */
  submit: () => Promise<unknown>;
  values: Values;
  /** As they are at this moment, whatever was drawn last. */
  getValues: () => Values;
  /** Paths of the fields that the user has changed since, be it back to what they held. */
  getEdited: () => string[];
  setValues: (next: Values | ((current: Values) => Values)) => void;
  setField: (path: string, value: unknown) => void;
  /** Shows what the backend refused, at the fields that it names, until they are changed or sent again. */
  refuse: (problems: Record<string, string>) => void;
  /** Marks fields that somebody else has changed too, and says whether there are any. */
  showOthers: (others: { path: string; now: unknown }[]) => boolean;
  /** Whether a field on the screen shows an error. */
  hasErrors: boolean;
}

interface AppFormOptions<Values extends object> {
  onSubmit?: (values: Values) => unknown;
  /** Called after the user changed a field; may write a cleaned copy back with `setValues`. */
  onChange?: (values: Values) => void;
  scrollViewRef?: RefObject<ScrollView | null>;
  /** While it is true, the fields keep what they hold. */
  takesNoInput?: RefObject<boolean>;
  locale?: FormLocale;
}

interface FormContent<Values> {
  values: Values;
  /** Paths of the fields whose errors may show: those the user has dealt with, and those a submit refused. */
  judged: ReadonlySet<string>;
  /** What the backend said of single fields, each with the value that it spoke of. */
  refusals: Record<string, { value: unknown; message: string }>;
}

/**
 * Values, checks and submission of one form. Fields are bound anew with every draw, so a rule may read other values,
 * and a field that is no longer drawn is no longer checked.
 */
export function useAppForm<Values extends object>(
  initialValues: Values,
  { onSubmit, onChange, scrollViewRef, takesNoInput, locale = 'en' }: AppFormOptions<Values> = {},
): [AppFormState<Values>, FieldBuilders<Values>] {
  // Every draw needs builders of its own: bindings kept from an earlier one would hide which fields are on the screen.
  'use no memo';
  const [content, setContent] = useState<FormContent<Values>>({
    values: initialValues,
    judged: new Set(),
    refusals: {},
  });
  const [hasErrors, setHasErrors] = useState(false);
  const [anchors] = useState<ErrorAnchors>(() => new Set());
  // What the next change or submit builds on, even before the screen is drawn again.
  const latest = useRef(content);
  const edited = useRef(new Set<string>());
  const reportingChange = useRef(false);
  const refused = useRef(false);
  // Handlers and unchanged bindings keep their identity, so that a key press redraws the field it changed and no other.
  const [handlers] = useState(() => new Map<string, FieldHandlers>());
  const [drawn] = useState(() => new Map<string, object>());
  const actions = useRef({ takeInput, judge });

  const checks = new Map<string, (values: Values) => string | undefined>();
  const drawnChecks = useRef<typeof checks>(new Map());

  useLayoutEffect(() => {
    drawnChecks.current = checks;
    actions.current = { takeInput, judge };
    setHasErrors([...checks].some(([path, check]) => content.judged.has(path) && check(content.values)));
    if (refused.current) {
      refused.current = false;
      scrollToFirst(anchors, scrollViewRef?.current);
    }
  });

  function change(patch: Partial<FormContent<Values>>) {
    latest.current = { ...latest.current, ...patch };
    setContent(latest.current);
  }

  function judge(paths: string[]) {
    change({ judged: new Set([...latest.current.judged, ...paths]) });
  }

  function setValues(next: Values | ((current: Values) => Values)) {
    if (typeof next === 'function') {
      change({ values: next(latest.current.values) });
    } else if (reportingChange.current) {
      change({ values: next });
    } else {
      // Another record starts with a clean slate.
      edited.current.clear();
      change({ values: next, judged: new Set(), refusals: {} });
    }
  }

  function setField(path: string, value: unknown) {
    if (takesNoInput?.current) return;
    edited.current.add(path);
    change({ values: withValueAt(latest.current.values, path, value) });
  }

  function takeInput(path: string, value: unknown) {
    if (takesNoInput?.current) return;
    setField(path, value);
    reportingChange.current = true;
    onChange?.(latest.current.values);
    reportingChange.current = false;
  }

  function check() {
    const { values } = latest.current;
    change({ refusals: {} });
    const invalid = [...drawnChecks.current].filter(([, problemIn]) => problemIn(values)).map(([path]) => path);
    if (invalid.length === 0) return true;
    refused.current = true;
    judge(invalid);
    return false;
  }

  async function submit() {
    return check() ? onSubmit?.(latest.current.values) : false;
  }

  /** The field that shows this value, which may be one of several in it. */
  function fieldOf(path: string): string {
    const isDrawn = drawnChecks.current.has(path) || !path.includes('.');
    return isDrawn ? path : fieldOf(path.slice(0, path.lastIndexOf('.')));
  }

  function showOthers(others: { path: string }[]) {
    if (others.length) refuse(Object.fromEntries(others.map(({ path }) => [path, 'This was changed meanwhile.'])));
    return others.length > 0;
  }

  function refuse(problems: Record<string, string>) {
    const { values } = latest.current;
    const refusals: FormContent<Values>['refusals'] = {};
    for (const [part, message] of Object.entries(problems)) {
      const path = fieldOf(part);
      const others = refusals[path] ? `${refusals[path].message} ` : '';
      refusals[path] = { value: valueAt(values, path), message: others + message };
    }
    refused.current = true;
    change({ refusals });
  }

  function refusalOf(path: string): string | undefined {
    const refusal = content.refusals[path];
    return refusal && readsAlike(refusal.value, valueAt(content.values, path)) ? refusal.message : undefined;
  }

  function handlersOf(path: string, read = asTyped): FieldHandlers {
    const key = `${path} ${read.name}`;
    const known = handlers.get(key);
    if (known) return known;
    const made: FieldHandlers = {
      onChangeText: (typed) => actions.current.takeInput(path, read(typed)),
      onBlur: () => {
        if (edited.current.has(path)) actions.current.judge([path]);
      },
      onChange: (value) => {
        actions.current.takeInput(path, value);
        // A picked value is complete at once; a typed one when the field is left.
        actions.current.judge([path]);
      },
    };
    handlers.set(key, made);
    return made;
  }

  function bind<Value>(
    path: string,
    options: FieldOptions<Value, Values>,
    kind: FieldKind,
    read: (stored: unknown) => Value,
    reader?: TextReader,
  ): FormFieldBinding<Value> {
    const check = (values: Values) => findProblem(read(valueAt(values, path)), values, options, kind, locale);
    checks.set(path, check);
    const errorMessage = (content.judged.has(path) ? check(content.values) : undefined) ?? refusalOf(path);
    const { onChangeText, onBlur } = handlersOf(path, reader);
    return {
      value: read(valueAt(content.values, path)),
      error: errorMessage !== undefined,
      errorMessage,
      onChangeText,
      onBlur,
      // Left out where the rules don't say: what the field was given itself holds.
      ...(options.label && { label: options.label }),
      ...(options.required && { required: true }),
    };
  }

  function keep<Binding extends object>(path: string, binding: Binding): Binding {
    const known = drawn.get(path);
    if (known && isAlike(known, binding)) return known as Binding;
    drawn.set(path, binding);
    return binding;
  }

  function textBuilder(hints: InputHints, kind: FieldKind = 'text', reader?: TextReader) {
    return (path: string, options: FieldOptions<string, Values> = {}) =>
      keep(path, { ...hints, ...bind(path, options, kind, asText, reader) });
  }

  const builders: FieldBuilders<Values> = {
    text: textBuilder({}),
    name: textBuilder({ autoCapitalize: 'words' }),
    firstName: textBuilder({ autoCapitalize: 'words', autoComplete: 'given-name' }),
    lastName: textBuilder({ autoCapitalize: 'words', autoComplete: 'family-name' }),
    username: textBuilder({ autoCapitalize: 'none', autoCorrect: false, autoComplete: 'username' }),
    email: textBuilder({
      keyboardType: 'email-address',
      autoCapitalize: 'none',
      autoCorrect: false,
      autoComplete: 'email',
    }),
    password: textBuilder(
      { secureTextEntry: true, autoCapitalize: 'none', autoCorrect: false, autoComplete: 'current-password' },
      'exactText',
    ),
    telephone: textBuilder({ keyboardType: 'phone-pad', autoComplete: 'tel' }),
    number: textBuilder({ keyboardType: 'numeric' }, 'number', numberIn),
    decimal: textBuilder({ keyboardType: 'decimal-pad' }, 'number', numberIn),
    decimalText: textBuilder({ keyboardType: 'decimal-pad' }, 'number', numberIn),
    numberText: textBuilder({ keyboardType: 'number-pad' }, 'text', digitsIn),
    day: textBuilder({}, 'day'),
    raw: <Value,>(path: string, options: FieldOptions<Value, Values> = {}) =>
      keep(path, {
        ...bind(path, options, 'any', (stored) => stored as Value),
        onChange: handlersOf(path).onChange,
      }),
  };

  return [
    {
      formProps: { anchors },
      check,
      submit,
      values: content.values,
      getValues: () => latest.current.values,
      getEdited: () => [...edited.current],
      setValues,
      setField,
      refuse,
      showOthers,
      hasErrors,
    },
    builders,
  ];
}

function isAlike(one: object, other: object) {
  const fields = Object.entries(one);
  return (
    fields.length === Object.keys(other).length &&
    fields.every(([key, value]) => Object.is(value, (other as Record<string, unknown>)[key]))
  );
}
