import { setBundledFile } from '../../../test/platform/bundledFile';
import { loadHarboLogoDataUri } from './companyLogo';

it('reads the logo once for all callers, and again after a failure', async () => {
  setBundledFile(() => Promise.reject(new Error('Not there')));
  expect(await loadHarboLogoDataUri()).toBeNull();

  let reads = 0;
  setBundledFile(async () => {
    reads += 1;
    return new Uint8Array([1, 2, 3]);
  });
  const [one, other] = await Promise.all([loadHarboLogoDataUri(), loadHarboLogoDataUri()]);
  expect([one, other, await loadHarboLogoDataUri(), reads]).toEqual([
    'data:image/png;base64,AQID',
    'data:image/png;base64,AQID',
    'data:image/png;base64,AQID',
    1,
  ]);

  setBundledFile(() => Promise.reject(new Error('Not there')));
  expect(await loadHarboLogoDataUri(true)).toBeNull();
  expect(await loadHarboLogoDataUri()).toBe(one);
});
