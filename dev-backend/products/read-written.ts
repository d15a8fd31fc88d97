/**
 * A number as people write it, with a point before its decimals: "1,250.50" and "1.250,50" both become "1250.50". Three
 * digits after a single sign are decimals, unless the sign is one of those that group thousands.
 */
export function readWritten(text: string, grouping = ','): string {
  const sign = /[.,](?=\d*$)/.exec(text)?.[0];
  if (!sign) return text;
  const [whole = '', ...rest] = text.split(sign);
  const digits = whole.replace(/[.,]/g, '');
  const mayGroup = /^-?([1-9]\d*)?$/.test(whole) && (rest.length > 1 || grouping.includes(sign));
  return mayGroup && rest.at(-1)?.length === 3 ? digits + rest.join('') : `${digits}.${rest.join('')}`;
}
