import { setBuildConfig } from '../../../test/platform/buildConfig';
import { storedTexts } from '../../../test/platform/keyValueStore';
import {
  getApiEnvironment,
  getAppDisplayName,
  hydrateApiEnvironment,
  scopedDocumentsDir,
  scopedStorageKey,
  setApiEnvironment,
  storageKeyBelongsToCurrentEnvironment,
  subscribeApiEnvironment,
} from './apiEnvironment';

const services = { defaultApiBase: 'https://live.example/api', reviewApiBase: 'https://Review.example/api' };

beforeEach(() => {
  storedTexts.clear();
  setBuildConfig({ settings: services });
});

it.each([
  [' synthetic ', {}, 'synthetic'],
  ['Synthetic', {}, 'live'],
  [undefined, {}, 'live'],
  ['live', { forceAppReview: ' 1 ' }, 'synthetic'],
  ['live', { apiUrl: 'https://REVIEW.example/api' }, 'synthetic'],
  ['live', { apiUrl: 'https://other.example/api', reviewApiBase: '' }, 'live'],
])('restores %j in a build with %j as %s', async (stored, settings, expected) => {
  if (stored) storedTexts.set('qim_api_environment', stored);
  setBuildConfig({ settings: { ...services, ...settings } });
  await expect(hydrateApiEnvironment()).resolves.toBe(expected);
  expect([getApiEnvironment(), storedTexts.get('qim_api_environment')]).toEqual([expected, stored]);
});

it('tells its followers, and keeps what the two services store apart', async () => {
  const seen: string[] = [];
  const stop = subscribeApiEnvironment(() => seen.push(getApiEnvironment()));
  const places = () => [
    scopedStorageKey('drafts'),
    storageKeyBelongsToCurrentEnvironment('drafts'),
    storageKeyBelongsToCurrentEnvironment('drafts.review'),
    scopedDocumentsDir('files'),
    scopedDocumentsDir('files/'),
  ];

  await setApiEnvironment('synthetic');
  expect(places()).toEqual(['drafts.review', false, true, 'files/review/', 'files/review/']);
  await setApiEnvironment('review');
  expect(places()).toEqual(['drafts', true, false, 'files/', 'files/']);
  stop();
  await setApiEnvironment('synthetic');
  expect(seen).toEqual(['synthetic', 'live']);
});

it('has a display name in every build', () => {
  expect(getAppDisplayName()).toBe('QIM HARBO');
});
