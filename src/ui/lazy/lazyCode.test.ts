import { lazyCode } from './lazyCode';

it.each([
  ['is missing', 'AsyncRequireError', 'Loading module /_expo/static/js/web/TrucksScreen.js failed.'],
  ['is answered with the page of the new version', 'Error', 'Requiring unknown module "644".'],
])('proposes to reload the page if the code of this version %s', async (_case, name, message) => {
  const code = lazyCode(() => Promise.reject(Object.assign(new Error(message), { name })));
  await expect(code.load()).rejects.toThrow('reload the page');
});
