/*
 * Checks the slugs of whole texts and of a text typed key by key.
 */
import { kebabCase, kebabCaseTyped } from './kebab-case';

test.each([
  ["Mama's Kitchen & Bar", 'mamas-kitchen-bar'],
  ['myShop', 'my-shop'],
  ['shop24Hours', 'shop-24-hours'],
  ['Café Ōsaka', 'cafe-osaka'],
  ['  XMLHttp -- request ', 'xml-http-request'],
  ['Продукты', 'продукты'],
  ['&', ''],
])('%j becomes %j', (text, handle) => {
  expect(kebabCase(text)).toBe(handle);
});

test('a slug with hyphens can be typed letter by letter', () => {
  // Each result is the input for the next key, so the hyphen after "my" must survive, or "s" would
  // make it "mys".
  const typed = [...'My-shop 24'].reduce((text, key) => kebabCaseTyped(text + key), '');
  expect(typed).toBe('my-shop-24');
});
