import { setBuildConfig } from '../../../test/platform/buildConfig';

const shipped = {
  defaultApiBase: 'https://api.harbo.test/api',
  reviewApiBase: 'https://review.harbo.test/api/',
  webOrigin: 'https://app.harbo.test',
};

/** Loads the module again, because it reads the build's settings only when it loads. */
async function loadWith(settings: Record<string, string>) {
  jest.resetModules();
  const { setBuildConfig: configure } = await import('../../../test/platform/buildConfig');
  configure({ settings: { ...shipped, ...settings } });
  return { ...(await import('./apiBase')), ...(await import('@/core/environment/apiEnvironment')) };
}

afterEach(() => setBuildConfig({}));

it.each([
  ['no address', '', shipped.defaultApiBase],
  ['an address with slashes at its end', ' https://other.test/api// ', 'https://other.test/api'],
  ["the web app's host", 'https://APP.harbo.test/api', shipped.defaultApiBase],
  ["the web app's older host", 'ceo.harbo.test/api', shipped.defaultApiBase],
  ['an address that cannot be read', 'https://a b/api', shipped.defaultApiBase],
])('takes the live base from a build with %s', async (_case, apiUrl, base) => {
  const { getApiBaseUrl } = await loadWith({ apiUrl });
  expect(getApiBaseUrl()).toBe(base);
});

it('falls back to further bases in the live environment only', async () => {
  const { getApiBaseCandidates, setApiEnvironment } = await loadWith({
    apiUrl: 'https://one.test/api',
    furtherApiBases: 'https://one.test/api/, , https://two.test/api',
  });
  expect(getApiBaseCandidates()).toEqual(['https://one.test/api', 'https://two.test/api', shipped.defaultApiBase]);
  await setApiEnvironment('synthetic');
  expect(getApiBaseCandidates()).toEqual(['https://review.harbo.test/api']);
});

it('rewrites a known path and keeps its whole query', async () => {
  const { rewriteNodeApiPath } = await loadWith({});
  const rewrites = new Map([['/old', '/new']]);
  const urls = ['/old/?a=1?b', '/older?a=1', 'HTTPS://x.test/old', ''];
  expect(urls.map((url) => rewriteNodeApiPath(url, rewrites))).toEqual(['/new?a=1?b', ...urls.slice(1)]);
});
