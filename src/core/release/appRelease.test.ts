import { appReleaseParts } from './appRelease';

test.each([
  [{ version: '2.1', nativeBuild: ' 45 ', iosBuild: '1', platform: 'ios' }, 'Version 2.1 · Build 45'],
  [{ version: ' null ', platform: 'android' }, 'Version unknown'],
  [
    { version: '2.1', nativeBuild: '—', iosBuild: '7', androidBuild: '8', platform: 'android' },
    'Version 2.1 · Build 8',
  ],
  [{ version: '2.1', androidBuild: '8', platform: 'ios' }, 'Version 2.1 · Build 8'],
  [{ version: '2.1', nativeBuild: '45', platform: 'web' }, 'HARBO website'],
] as const)('%j reads %s', (facts, label) => {
  expect(appReleaseParts(facts).label).toBe(label);
});
