/** Two regional indicator letters, which devices draw as a flag. */
export const flagOf = (code: string) =>
  String.fromCodePoint(...[...code].map((letter) => letter.charCodeAt(0) + 127397));
