import { normalizeApiListResponse, stripLaravelSuccessEnvelopeChain, toArray, unwrapLaravelApiData } from './envelope';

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
