import vm from 'node:vm';

/** The methods of these objects in the phone's engine. Other engines have newer ones, which the app must not use. */
const KNOWN = {
  Array: 'from isArray of',
  'Array.prototype':
    'at concat copyWithin entries every fill filter find findIndex findLast findLastIndex flat flatMap forEach includes ' +
    'indexOf join keys lastIndexOf map pop push reduce reduceRight reverse shift slice some sort splice toLocaleString ' +
    'toReversed toSpliced unshift values with',
  'ArrayBuffer.prototype': 'byteLength slice',
  Intl: 'Collator DateTimeFormat NumberFormat getCanonicalLocales',
  'Iterator.prototype': '',
  JSON: 'parse stringify',
  Map: '',
  'Map.prototype': 'clear delete entries forEach get has keys set size values',
  Object:
    'assign create defineProperties defineProperty entries freeze fromEntries getOwnPropertyDescriptor ' +
    'getOwnPropertyDescriptors getOwnPropertyNames getOwnPropertySymbols getPrototypeOf hasOwn is isExtensible isFrozen ' +
    'isSealed keys preventExtensions seal setPrototypeOf values',
  Promise: 'all allSettled any race reject resolve try withResolvers',
  'Set.prototype':
    'add clear delete difference entries forEach has intersection isDisjointFrom isSubsetOf isSupersetOf keys size ' +
    'symmetricDifference union values',
  'String.prototype':
    'at charAt charCodeAt codePointAt concat endsWith includes indexOf isWellFormed lastIndexOf localeCompare match ' +
    'matchAll normalize padEnd padStart repeat replace replaceAll search slice split startsWith substr substring ' +
    'toLocaleLowerCase toLocaleUpperCase toLowerCase toUpperCase toWellFormed trim trimEnd trimLeft trimRight trimStart',
};
const UNKNOWN = ['Iterator', 'FinalizationRegistry', 'Atomics', 'SharedArrayBuffer', 'WebAssembly'];
const ALWAYS = ['length', 'name', 'prototype', 'constructor', 'toString', 'valueOf'];

type Globals = Record<string, unknown>;

/** An empty global object with its own clock, like the one that the phone's engine gives to an app. */
export function createEngine(now: () => number) {
  const context = vm.createContext({});
  const globals = vm.runInContext('globalThis', context) as Globals;

  for (const [path, names] of Object.entries(KNOWN)) {
    const found = path.split('.').reduce<unknown>((object, name) => (object as Globals | undefined)?.[name], globals);
    const known = [...names.split(' '), ...ALWAYS];
    for (const name of Object.getOwnPropertyNames(found ?? {})) {
      if (!known.includes(name)) delete (found as Globals)[name];
    }
  }
  for (const name of UNKNOWN) delete globals[name];

  const SystemDate = globals.Date as DateConstructor;
  SystemDate.now = now;
  globals.Date = new Proxy(SystemDate, {
    construct: (date, given, target) => Reflect.construct(date, given.length ? given : [now()], target),
  });
  const { Object: AppObject } = globals as { Object: ObjectConstructor };
  /** Values from outside must have the app's own prototypes, since some libraries check them. */
  function adopt<Value>(value: Value): Value {
    const isRecord = typeof value === 'object' && value && Object.getPrototypeOf(value) === Object.prototype;
    if (isRecord) Object.setPrototypeOf(value, AppObject.prototype);
    if (isRecord || Array.isArray(value)) for (const part of Object.values(value)) adopt(part);
    return value;
  }
  return { globals, adopt, run: (script: vm.Script) => script.runInContext(context) as unknown };
}
