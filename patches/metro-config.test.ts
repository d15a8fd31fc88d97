import { transformSync } from '@babel/core';
import { inlineRequiresPlugin } from '@expo/metro/metro-transform-plugins';
import { importExportLiveBindingsPlugin } from '@expo/metro-config/build/transform-plugins/index';

/** Runs a module as the bundler translates it, and notes which others it runs. */
function run(code: string) {
  const plugins = [[importExportLiveBindingsPlugin, { inlineRequires: true }], inlineRequiresPlugin];
  const translated = transformSync(code, { plugins, babelrc: false, configFile: false })?.code ?? '';
  const others: Record<string, unknown> = {
    translated: { __esModule: true, default: 'a', name: 'b' },
    plain: Object.assign(() => 'c', { member: 'd' }),
  };
  const ran = new Set<string>();
  const exports: Record<string, unknown> = {};
  new Function('require', 'exports', translated)((name: string) => {
    ran.add(name);
    return others[name];
  }, exports);
  return { ran, exports: exports as Record<string, () => unknown> };
}

test.each([
  ['import one from "translated"; export const read = () => one;', 'a'],
  ['import one, { name } from "translated"; export const read = () => one + name;', 'ab'],
  ['import * as all from "translated"; export const read = () => all.name;', 'b'],
  ['import one from "plain"; export const read = () => one();', 'c'],
  ['import * as all from "plain"; export const read = () => all.member;', 'd'],
])('a module runs when it is first used: %s', (code, value) => {
  const { ran, exports } = run(code);
  expect(ran.size).toBe(0);
  expect(exports.read?.()).toBe(value);
});

test('a re-exported module runs when it is first used', () => {
  const { ran, exports } = run('export { default as one } from "plain"; export { default } from "translated";');
  expect(ran.size).toBe(0);
  expect(exports.default).toBe('a');
  expect([...ran]).toEqual(['translated']);
});

test('a namespace that is used as a whole is one, also that of a plain module', () => {
  const { exports } = run('import * as all from "plain"; export const read = () => [all.default(), all];');
  expect(exports.read?.()).toEqual(['c', { default: expect.any(Function), member: 'd' }]);
});
