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

/** For values that are not typed: files, lists, choices. (A text box would call `onChange` with an event.) */
export interface RawFieldBinding<Value> extends FormFieldBinding<Value> {
  onChange: (value: Value) => void;
}

/** "name" or "address.city". */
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

/** Turns typed text into the field's value. */
type TextReader = (typed: string) => string;

const asTyped: TextReader = (typed) => typed;
const withoutSeparators: TextReader = (typed) => readWritten(typed).replace(/\s/g, '');
const onlyDigits: TextReader = (typed) => typed.replace(/\D/g, '');

const asText = (stored: unknown) => (stored === undefined || stored === null ? '' : String(stored));

type FieldHandlers = { onChangeText: (text: string) => void; onBlur: () => void; onChange: (value: unknown) => void };

export interface AppFormState<Values extends object> {
  formProps: AppFormProps;
  /** Shows the errors of the fields on the screen. True if there are none. */
  check: () => boolean;
  /** Calls `onSubmit` and returns its result, or false if a field is invalid. */
  submit: () => Promise<unknown>;
  values: Values;
  /** The current values, which may be newer than those of the last render. */
  getValues: () => Values;
  setValues: (next: Values | ((current: Values) => Values)) => void;
  setField: (path: string, value: unknown) => void;
  /** Shows the backend's errors at their fields, until these are changed or sent again. */
  refuse: (problems: Record<string, string>) => void;
  /** Whether a field on the screen shows an error. */
  hasErrors: boolean;
}

interface AppFormOptions<Values extends object> {
  onSubmit?: (values: Values) => unknown;
  /** Called after the user changed a field. It may correct the values with `setValues`. */
  onChange?: (values: Values) => void;
  scrollViewRef?: RefObject<ScrollView | null>;
  locale?: FormLocale;
}

interface FormContent<Values> {
  values: Values;
  /** Paths of the fields whose errors show: the user has left them, or a submit has found them invalid. */
  touched: ReadonlySet<string>;
  /** The backend's errors by field, each with the refused value. */
  refusals: Record<string, { value: unknown; message: string }>;
}

/**
 * Values, checks and submission of one form. Each render binds the fields again, since a rule may read other values.
 * Only rendered fields are checked.
 */
export function useAppForm<Values extends object>(
  initialValues: Values,
  { onSubmit, onChange, scrollViewRef, locale = 'en' }: AppFormOptions<Values> = {},
): [AppFormState<Values>, FieldBuilders<Values>] {
  // Each render must call the builders, which note the fields on the screen.
  'use no memo';
  const [content, setContent] = useState<FormContent<Values>>({
    values: initialValues,
    touched: new Set(),
    refusals: {},
  });
  const [hasErrors, setHasErrors] = useState(false);
  const [anchors] = useState<ErrorAnchors>(() => new Set());
  // The newest content: several changes may come before the next render.
  const latest = useRef(content);
  const edited = useRef(new Set<string>());
  /** True while `onChange` runs: `setValues` then corrects the open record and loads no new one. */
  const isInOnChange = useRef(false);
  const scrollsToError = useRef(false);
  // Handlers and unchanged bindings keep their identity, so that a key press renders only its own field.
  const [handlers] = useState(() => new Map<string, FieldHandlers>());
  const [lastBindings] = useState(() => new Map<string, object>());
  const actions = useRef({ changeByUser, touch });

  const checks = new Map<string, (values: Values) => string | undefined>();
  const renderedChecks = useRef<typeof checks>(new Map());

  useLayoutEffect(() => {
    renderedChecks.current = checks;
    actions.current = { changeByUser, touch };
    setHasErrors([...checks].some(([path, check]) => content.touched.has(path) && check(content.values)));
    if (scrollsToError.current) {
      scrollsToError.current = false;
      scrollToFirst(anchors, scrollViewRef?.current);
    }
  });

  function change(patch: Partial<FormContent<Values>>) {
    latest.current = { ...latest.current, ...patch };
    setContent(latest.current);
  }

  function touch(paths: string[]) {
    change({ touched: new Set([...latest.current.touched, ...paths]) });
  }

  function setValues(next: Values | ((current: Values) => Values)) {
    if (typeof next === 'function') {
      change({ values: next(latest.current.values) });
    } else if (isInOnChange.current) {
      change({ values: next });
    } else {
      // Another record: forget the errors of the last one.
      edited.current.clear();
      change({ values: next, touched: new Set(), refusals: {} });
    }
  }

  function setField(path: string, value: unknown) {
    edited.current.add(path);
    change({ values: withValueAt(latest.current.values, path, value) });
  }

  function changeByUser(path: string, value: unknown) {
    setField(path, value);
    isInOnChange.current = true;
    onChange?.(latest.current.values);
    isInOnChange.current = false;
  }

  function check() {
    const { values } = latest.current;
    change({ refusals: {} });
    const invalid = [...renderedChecks.current].filter(([, problemIn]) => problemIn(values)).map(([path]) => path);
    if (invalid.length === 0) return true;
    scrollsToError.current = true;
    touch(invalid);
    return false;
  }

  async function submit() {
    return check() ? onSubmit?.(latest.current.values) : false;
  }

  /** The field that shows this value: "address" for "address.city", if there is no field for the city. */
  function fieldOf(path: string): string {
    const isRendered = renderedChecks.current.has(path) || !path.includes('.');
    return isRendered ? path : fieldOf(path.slice(0, path.lastIndexOf('.')));
  }

  function refuse(problems: Record<string, string>) {
    const { values } = latest.current;
    const refusals: FormContent<Values>['refusals'] = {};
    for (const [part, message] of Object.entries(problems)) {
      const path = fieldOf(part);
      const others = refusals[path] ? `${refusals[path].message} ` : '';
      refusals[path] = { value: valueAt(values, path), message: others + message };
    }
    scrollsToError.current = true;
    change({ refusals });
  }

  function refusalOf(path: string): string | undefined {
    const refusal = content.refusals[path];
    return refusal && readsAlike(refusal.value, valueAt(content.values, path)) ? refusal.message : undefined;
  }

  function handlersOf(path: string, read = asTyped): FieldHandlers {
    // A field that is bound by `number` and by `raw` has handlers for each.
    const key = read === asTyped ? path : `${path} read`;
    const known = handlers.get(key);
    if (known) return known;
    const made: FieldHandlers = {
      onChangeText: (typed) => actions.current.changeByUser(path, read(typed)),
      onBlur: () => {
        if (edited.current.has(path)) actions.current.touch([path]);
      },
      onChange: (value) => {
        actions.current.changeByUser(path, value);
        // A picked value is complete at once, a typed one when the user leaves the field.
        actions.current.touch([path]);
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
    const errorMessage = (content.touched.has(path) ? check(content.values) : undefined) ?? refusalOf(path);
    const { onChangeText, onBlur } = handlersOf(path, reader);
    return {
      value: read(valueAt(content.values, path)),
      error: errorMessage !== undefined,
      errorMessage,
      onChangeText,
      onBlur,
      // Left out if not given, so that the field's own props hold.
      ...(options.label && { label: options.label }),
      ...(options.required && { required: true }),
    };
  }

  function reuseIfEqual<Binding extends object>(path: string, binding: Binding): Binding {
    const known = lastBindings.get(path);
    if (known && isShallowEqual(known, binding)) return known as Binding;
    lastBindings.set(path, binding);
    return binding;
  }

  function textBuilder(hints: InputHints, kind: FieldKind = 'text', reader?: TextReader) {
    return (path: string, options: FieldOptions<string, Values> = {}) =>
      reuseIfEqual(path, { ...hints, ...bind(path, options, kind, asText, reader) });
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
    number: textBuilder({ keyboardType: 'numeric' }, 'number', withoutSeparators),
    decimal: textBuilder({ keyboardType: 'decimal-pad' }, 'number', withoutSeparators),
    decimalText: textBuilder({ keyboardType: 'decimal-pad' }, 'number', withoutSeparators),
    numberText: textBuilder({ keyboardType: 'number-pad' }, 'text', onlyDigits),
    day: textBuilder({}, 'day'),
    raw: <Value,>(path: string, options: FieldOptions<Value, Values> = {}) =>
      reuseIfEqual(path, {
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
      setValues,
      setField,
      refuse,
      hasErrors,
    },
    builders,
  ];
}

function isShallowEqual(one: object, other: object) {
  const fields = Object.entries(one);
  return (
    fields.length === Object.keys(other).length &&
    fields.every(([key, value]) => Object.is(value, (other as Record<string, unknown>)[key]))
  );
}
