/** The flag of a country as the two letters that every device draws as one. */
export const flagOf = (code: string) =>
  String.fromCodePoint(...[...code].map((letter) => letter.charCodeAt(0) + 127397));
