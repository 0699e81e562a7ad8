import { readdirSync } from 'node:fs';
import { join } from 'node:path';

test('no two modules differ only in case: Macs and Windows take one for the other', () => {
  const files = readdirSync(join(__dirname, '../src'), { recursive: true, encoding: 'utf8' });
  const modules = files.filter((file) => /\.tsx?$/.test(file) && !file.includes('.test.'));
  const names = modules.map((file) => file.replace(/\..*/, ''));
  const byLowerCase = new Map(names.map((name) => [name.toLowerCase(), name]));
  expect(names.filter((name) => byLowerCase.get(name.toLowerCase()) !== name)).toEqual([]);
});
