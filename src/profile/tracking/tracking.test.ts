import { ApiRequestError } from '@/core/http/apiRequestError';

import { fastForward } from '../../../test/fastForward';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { autofixSwappedTrackingUrls, buildPayload, emptyForm, validateTrackingForm } from './trackingForm';
import { createTrackingProvidersViewModel } from './trackingProvidersViewModel';
import { parseTrackingSaveError } from './trackingSaveError';

const API = 'https://api.navirec.example/';
const LOGIN = 'https://app.navirec.example/login/';
const NOTE = `Navirec uses the API address ${API} and the login page ${LOGIN}.`;
const SETTINGS = {
  navirecDomain: 'navirec.example',
  navirecApiAddress: API,
  navirecLoginPageAddress: LOGIN,
  removedProviderAddressMarkers: 'wialon.example, tramigo.example',
  trackingMigrationCommand: 'php artisan migrate',
  serverPackageFileName: 'api.zip',
};

const filled = (changes: object) => ({ ...emptyForm(), name: 'GPS', slug: 'gps', username: 'harbo', ...changes });

beforeEach(() => setBuildConfig({ settings: SETTINGS }));

it.each([
  ['swapped', LOGIN, API, API, LOGIN, NOTE],
  ['only a login page', LOGIN, '', API, LOGIN, NOTE],
  ['too many slashes', `${API}//`, LOGIN, API, LOGIN, NOTE],
  ['right', API, LOGIN, API, LOGIN, ''],
  ['another provider', 'https://gps.example', '', 'https://gps.example', '', ''],
])('corrects the addresses of Navirec: %s', (_, baseUrl, loginPageUrl, base, login, note) => {
  const corrected = autofixSwappedTrackingUrls(filled({ baseUrl, loginPageUrl }));
  expect(corrected).toMatchObject({ form: { baseUrl: base, loginPageUrl: login }, note });
});

it.each([
  [{ baseUrl: 'https://hosting.WIALON.example' }, /^Wialon has been removed/],
  [{ baseUrl: 'https://gps.example', name: 'My Wialon' }, /^Wialon has been removed/],
  [{ baseUrl: 'https://gps.example', name: 'Wialonia' }, null],
  [{ baseUrl: API, username: '' }, /^Navirec needs the username/],
  [{ baseUrl: API, username: '', apiToken: 'token' }, null],
  [{}, 'Enter the provider API address.'],
])('says what is wrong with %j', (changes, problem) => {
  const said = validateTrackingForm(filled(changes));
  if (problem === null) expect(said).toBeNull();
  else expect(said).toMatch(problem);
});

it('takes no supplier for another one while the settings are missing', () => {
  setBuildConfig({ settings: {} });
  const form = filled({ baseUrl: 'https://gps.example' });
  expect([validateTrackingForm(form), autofixSwappedTrackingUrls(form).changed]).toEqual([null, false]);
});

it('sends no secret that was left blank, and the others as they were typed', () => {
  expect(buildPayload(filled({ password: ' siri ', apiToken: ' ' }), true)).toEqual({
    name: 'GPS',
    slug: 'gps',
    wialon_base_url: '',
    wialon_login_page_url: '',
    wialon_oauth_client_id: '',
    wialon_username: 'harbo',
    wialon_password: ' siri ',
    is_default: true,
  });
});

const HINT = '\n\nOn the server, run:\nphp artisan migrate\n\nThen deploy api.zip and retry.';

it.each([
  [422, { message: 'Name taken.' }, 'Name taken.'],
  [500, { message: 'No table tracking_provider_profiles' }, `No table tracking_provider_profiles${HINT}`],
  [500, { message: 'Server Error' }, expect.stringMatching(/^Couldn't save the GPS suppliers.*api\.zip/s)],
])('tells an operator what the server lacks after a %s', (status, data, sentence) => {
  const request = { method: 'POST', url: '', baseURL: '', headers: {}, timeoutMs: 0 } as const;
  const response = { status, statusText: '', data, headers: {}, request };
  expect(parseTrackingSaveError(new ApiRequestError('', { response }))).toEqual(sentence);
});

it("changes a user name without undoing a colleague's correction of the address", async () => {
  jest.useFakeTimers();
  const stored = { id: 'g', name: 'GPS', wialon_base_url: 'https://new.example', wialon_username: 'harbo' };
  answerRequests(() => ({ data: { success: true, data: stored } }));
  const opened = filled({ slug: '', baseUrl: 'https://old.example' });
  const onLatest = jest.fn();
  const save = (typed: object) =>
    fastForward(
      createTrackingProvidersViewModel('token').save({
        id: 'g',
        opened,
        typed: { ...opened, ...typed },
        isDefault: false,
        note: '',
        onLatest,
      }),
    );
  const writes = () => sentRequests.flatMap(({ method, body }) => (method === 'PUT' ? [body] : []));
  expect(await save({ baseUrl: 'https://other.example' })).toBe(false);
  expect(onLatest).toHaveBeenCalledWith(expect.objectContaining({ baseUrl: 'https://new.example' }));
  expect(writes()).toEqual([]);
  await save({ username: 'asha' });
  expect(writes()).toMatchObject([{ wialon_base_url: 'https://new.example', wialon_username: 'asha' }]);
});
