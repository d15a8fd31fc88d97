/*
 * Fixed choices for forms and lists. `optionsOf` turns short pairs into options, so each table
 * reads as value first, label second. The values are what a form stores or sends, so a change to
 * one affects more than the text on screen.
 */
import { nigeriaStates } from '@/core/tables/nigeria-states';
import type { SelectOption } from '@/records/option';

const optionsOf = (options: [value: string, label: string][]): SelectOption[] =>
  options.map(([value, label]) => ({ label, value }));

export const month = [
  'January',
  'February',
  'March',
  'April',
  'May',
  'June',
  'July',
  'August',
  'September',
  'October',
  'November',
  'December',
];
export const shortMonth = month.map((name) => name.slice(0, 3));

/**
 * Thursday is "thur" while the others have three letters, so cutting the names short would not
 * give these values.
 */
export const weekDays = optionsOf([
  ['sun', 'Sunday'],
  ['mon', 'Monday'],
  ['tue', 'Tuesday'],
  ['wed', 'Wednesday'],
  ['thur', 'Thursday'],
  ['fri', 'Friday'],
  ['sat', 'Saturday'],
]);

/**
 * "Akwa Ibom" gets the value "akwa-ibom". FCT is added by hand at the end.
 */
export const states = optionsOf([
  ...nigeriaStates.map(({ state }): [string, string] => [state.toLowerCase().replaceAll(' ', '-'), state]),
  ['fct', 'FCT'],
]);

export const roles = optionsOf([
  ['customer', 'Customer'],
  ['student', 'Student'],
  ['instructor', 'Instructor'],
  ['admin', 'Admin'],
]);

/**
 * Label and value are numbers here, so `optionsOf`, which takes texts, does not fit.
 */
export const rowsOptions = [10, 25, 50, 100].map((size) => ({ label: size, value: size }));

/**
 * Most values end in a direction, but "featured" and "best-selling" have none, so a value can't
 * simply be split at its dash.
 */
export const sortOptions = optionsOf([
  ['', 'None'],
  ['created-desc', 'Latest'],
  ['created-asc', 'Oldest'],
  ['featured', 'Featured'],
  ['best-selling', 'Best Selling'],
  ['title-asc', 'Name, A-Z'],
  ['title-desc', 'Name, Z-A'],
  ['price-asc', 'Price, Low to high'],
  ['price-desc', 'Price, High to low'],
  ['rprice-asc', 'Repay Price, Asc'],
  ['rprice-desc', 'Repay Price, Desc'],
]);

export const productCategories: SelectOption[] = [];

/** The theme colours of a message, by its tone. */
export const colorStyles = {
  primary: { color: 'primary', backgroundColor: 'primaryContainer' },
  error: { color: 'error', backgroundColor: 'errorContainer' },
  warning: { color: 'warning', backgroundColor: 'warningContainer' },
  success: { color: 'success', backgroundColor: 'successContainer' },
} as const;
