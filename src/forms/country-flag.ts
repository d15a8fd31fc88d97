/** From the letter A to the flag letter A. Devices draw two flag letters as the flag of that country. */
const TO_FLAG_LETTER = 0x1f1e6 - 'A'.charCodeAt(0);

export const flagOf = (code: string) =>
  String.fromCodePoint(...[...code].map((letter) => letter.charCodeAt(0) + TO_FLAG_LETTER));
