import { readFileSync } from 'node:fs';
import { join } from 'node:path';

import { missingSettings } from './missingSettings';

const textOf = (file: string) => readFileSync(join(__dirname, '..', file), 'utf8');
const namesIn = (text: string, name: RegExp) => [...new Set([...text.matchAll(name)].map((found) => found[1]))].sort();

test('the README names each setting that a build reads, and no other', () => {
  const [, settings = ''] = textOf('README.md').split('## Put it to work');
  expect(namesIn(settings, /`([A-Z]+(?:_[A-Z]+)+)(?:=\S+)?`/g)).toEqual(
    namesIn(textOf('app.config.js'), /\benv\.([A-Z_]+)/g),
  );
});

test.each([
  ['android', { DEFAULT_API_BASE: 'https://harbo.test/api' }, []],
  ['android', { API_URL: 'https://harbo.test/api', PUSH_PROJECT_ID: 'p' }, ['GOOGLE_SERVICES_FILE is not']],
  ['ios', { API_URL: 'https://harbo.test/api', PUSH_PROJECT_ID: 'p' }, []],
  [undefined, { GOOGLE_SERVICES_FILE: 'g.json' }, ['DEFAULT_API_BASE is not', 'PUSH_PROJECT_ID is not']],
])('a build for %s with %p says what is missing', (platform, settings, said) => {
  const lines = missingSettings(platform, settings);
  expect(lines).toEqual(said.map((part) => expect.stringContaining(part)));
});
