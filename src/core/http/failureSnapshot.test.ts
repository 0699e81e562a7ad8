import { setBuildConfig } from '../../../test/platform/buildConfig';
import { buildCopyDebugInfoText, recordApiFailureSnapshot } from './failureSnapshot';

it('writes what support needs, with the last failure only', () => {
  setBuildConfig({ version: '1.2.0', androidVersionCode: '77' });
  expect(buildCopyDebugInfoText().split('\n').slice(2)).toEqual([
    'App version: 1.2.0',
    'Build number: 77',
    'API base (last successful request): ',
    'Device / platform: android 14',
    'Last API error (user-facing): (none)',
    'Last API error (technical):',
    '(none)',
  ]);

  recordApiFailureSnapshot('Older', 'older');
  recordApiFailureSnapshot('x'.repeat(1000), 'status=500', 'GET', 'https://api.test/api/user');
  expect(buildCopyDebugInfoText().split('\n').slice(6)).toEqual([
    `Last API error (user-facing): ${'x'.repeat(800)}`,
    'Last API error (technical):',
    'status=500',
    'Last HTTP method: GET',
    'Last request URL: https://api.test/api/user',
  ]);
});
