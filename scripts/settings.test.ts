import { readFileSync } from 'node:fs';
import { join } from 'node:path';

import { missingSettings } from './missingSettings';

const textOf = (file: string) => readFileSync(join(__dirname, '..', file), 'utf8');
const namesIn = (text: string, name: RegExp) => [...new Set([...text.matchAll(name)].map((found) => found[1]))].sort();

test('the README names each setting that a build reads, and no other', () => {
  const [, settings = ''] = textOf('README.md').split('## Put it to work');
  expect(namesIn(settings, /`([A-Z]+(?:_[A-Z]+)+)(?:=\S+)?`/g)).toEqual(
    namesIn(textOf('app.config.js'), /\benv\.(?!EXPO_)([A-Z_]+)/g),
  );
});

const SERVED = { DEFAULT_API_BASE: 'https://harbo.test/api', WEB_ORIGIN: 'https://harbo.test' };

test.each([
  ['web', SERVED, []],
  ['ios', { ...SERVED, PUSH_PROJECT_ID: 'p' }, []],
  ['android', { ...SERVED, PUSH_PROJECT_ID: 'p' }, ['GOOGLE_SERVICES_FILE is not']],
  [
    undefined,
    { GOOGLE_SERVICES_FILE: 'g.json' },
    ['DEFAULT_API_BASE is not', 'WEB_ORIGIN is not', 'PUSH_PROJECT_ID is not'],
  ],
])('a build for %s with %p says what is missing', (platform, settings, said) => {
  const lines = missingSettings(platform, settings);
  expect(lines).toEqual(said.map((part) => expect.stringContaining(part)));
});
