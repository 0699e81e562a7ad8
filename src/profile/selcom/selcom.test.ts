import { readPemUpload, SELCOM_PEM_MAX_CHARS } from './pemUpload';
import { readSelcomStatus } from './selcomStatus';
import { allowedSelcomSteps, buildSelcomStepBody, EMPTY_CREDENTIAL_DRAFT, selcomStepMessage } from './selcomSteps';

const KEY = '-----BEGIN PRIVATE KEY-----\r\nMIIE\r\n-----END PRIVATE KEY-----';
const NEW = { apiKey: 'new', pem: KEY };

it.each([
  ['nothing without the password', '', NEW, EMPTY_CREDENTIAL_DRAFT, ''],
  ['an untested pair is saved or tested, but never goes live', 'p', NEW, EMPTY_CREDENTIAL_DRAFT, 'candidate test'],
  ['the tested pair goes live', 'p', NEW, { apiKey: 'new ', pem: KEY }, 'candidate test activate'],
  ['a key alone can only be a mistake', 'p', { apiKey: 'new', pem: '' }, EMPTY_CREDENTIAL_DRAFT, 'test'],
  ['the saved candidate needs nothing typed', 'p', EMPTY_CREDENTIAL_DRAFT, EMPTY_CREDENTIAL_DRAFT, 'test activate'],
])('%s', (_, password, typed, tested, steps) => {
  const status = readSelcomStatus({ candidateSavedAt: '2026-03-21', candidateCanActivate: true });
  expect([...allowedSelcomSteps({ password, typed, tested, status })].join(' ')).toBe(steps);
});

it('sends only the secrets that were entered, and tells what came of it', () => {
  expect(Object.keys(buildSelcomStepBody(' p ', EMPTY_CREDENTIAL_DRAFT))).toEqual([
    'current_password',
    'credential_name',
  ]);
  expect(buildSelcomStepBody(' p ', NEW)).toMatchObject({ current_password: ' p ', api_key: 'new', pem: KEY });
  expect(
    selcomStepMessage('test', { kind: 'ok', can_activate: true, available_balance: 0, disbursement_account: 7 }),
  ).toBe('Saved.\nResult: ok · Safe to activate after this balance-only test · Balance 0 · Disbursement 7');
});

it.each([
  ['a key of any reported type', KEY, ''],
  ['the longest key', KEY.padEnd(SELCOM_PEM_MAX_CHARS), ''],
  ['a longer one', KEY.padEnd(SELCOM_PEM_MAX_CHARS + 1), 'The PEM is larger than 16000 characters and was not kept.'],
  ['a certificate', '-----BEGIN CERTIFICATE-----', 'Upload a matching PEM private key. An API key file is not a PEM.'],
])('judges %s by its text', async (_, text, error) => {
  const kept = error ? '' : text;
  expect(await readPemUpload({ text: async () => text })).toEqual({ text: kept, error });
});
