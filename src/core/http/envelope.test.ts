import {
  findRefusal,
  normalizeApiListResponse,
  readLaravelEnvelopeFailureMessage,
  stripLaravelSuccessEnvelopeChain,
  toArray,
  unwrapLaravelApiData,
} from './envelope';

const rows = [{ id: 1 }];

it.each<readonly [string, unknown, unknown]>([
  ['blank data', { data: ' ', id: 1 }, { data: ' ', id: 1 }],
  ['zero', { data: 0 }, 0],
  ['a list', rows, rows],
])('takes off the envelope, but keeps %s', (_case, body, inner) => {
  expect(unwrapLaravelApiData(body)).toEqual(inner);
});

it.each<readonly [string, unknown, unknown]>([
  ['among other things', { data: { items: [...rows, 5, null] } }, rows],
  ['behind an empty object', { data: {}, rows }, rows],
  ['only under the names of lists', { payload: { Rows: rows }, result: rows }, []],
  ['seven levels down', { data: { data: { data: { data: { data: { data: { data: { rows } } } } } } } }, []],
])('looks for rows %s', (_case, body, found) => {
  expect(normalizeApiListResponse(body)).toEqual(found);
});

it('reads the rows of a list of records also under less common names', () => {
  expect([{ payload: { Rows: rows } }, { result: rows }].map((body) => toArray(body))).toEqual([rows, rows]);
});

it('reads a payload that comes as JSON in a text', () => {
  expect(stripLaravelSuccessEnvelopeChain({ success: true, data: '{"Code":200,"Data":{"rows":[]}}' })).toEqual({
    rows: [],
  });
});

it.each<readonly [object, string | null]>([
  [{ success: 'False', message: 'No funds.' }, 'No funds.'],
  [{ error: 'No funds.' }, 'No funds.'],
  [{ error: { message: 'No funds.' }, data: [] }, 'No funds.'],
  [{ status: 'error', message: 'No funds.', data: null }, 'No funds.'],
  [{ status: 'failed', message: 'No funds.', request_id: 'a1' }, 'No funds.'],
  // Some of several payments may have been made.
  [{ status: 'failed', data: { results: [{ id: 1, paid: true }] } }, null],
  [{ errors: { amount: ['Too low.'] } }, 'Request failed\n\nAmount: Too low.'],
  [{ message: 'Saved.', error: false, errors: [] }, null],
  [{ success: true, message: 'Saved.', errors: ['Row 3 was left out.'] }, null],
  [{ id: 7, status: 'error', message: 'A record about an error.' }, null],
])('recognises whether %j refuses', (body, message) => {
  expect(readLaravelEnvelopeFailureMessage(body)).toBe(message);
});

const refusal = { success: false, message: 'No funds.' };

it.each<readonly [object, object | null]>([
  [{ success: true, data: refusal }, refusal],
  [{ data: JSON.stringify(refusal) }, refusal],
  [{ data: { ...refusal, results: [{ id: 1, paid: true }] } }, null],
  [{ data: { status: 'failed', message: 'The bank has returned the payment.' } }, null],
  [{ data: { message: 'Saved.', errors: ['Row 3 was left out.'] } }, null],
])('finds the refusal inside %j', (body, found) => {
  expect(findRefusal(body)).toEqual(found);
});
