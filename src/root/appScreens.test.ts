import { readdirSync, readFileSync } from 'node:fs';

it('has no screen that nothing opens', () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) =>
    /(?<!\.test)\.tsx?$/.test(file),
  );
  const code = files.map((file) => readFileSync(`src/${file}`, 'utf8')).join('\n');
  const opened = new Set(code.match(/(?<=(['"]))[A-Z]\w+(?=\1)/g));
  const screens = readFileSync('src/root/appScreens.ts', 'utf8').match(/(?<=^ {2})\w+(?=: )/gm) ?? [];
  expect(screens.length).toBeGreaterThan(0);
  expect(screens.filter((name) => !opened.has(name))).toEqual([]);
});
