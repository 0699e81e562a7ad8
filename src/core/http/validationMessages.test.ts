import type { ApiRequest } from './apiRequest';
import { ApiRequestError } from './apiRequestError';
import { flattenLaravelValidationPayload, parseApiValidationFieldMap } from './validationMessages';

it.each<readonly [string, unknown, string]>([
  [
    'lists and texts under fields',
    { errors: { phone: ['Taken.', 'Taken.'], name: 'Missing.' } },
    'Phone: Taken.\nName: Missing.',
  ],
  [
    'form and field errors',
    { formErrors: [' Closed month. '], fieldErrors: { due_date: ['Too early.'] } },
    'Closed month.\nDue date: Too early.',
  ],
  [
    'records with a message and its place',
    [{ message: 'is too low', path: ['items', 2, 'price'], type: 'min' }],
    'Items — 2 — price: is too low',
  ],
  [
    'records within records',
    { items: [{ qty: ['Missing.'], trace: 'x' }, 'Too many.'] },
    'Items — qty: Missing.\nItems: Too many.',
  ],
])('reads %s', (_case, payload, lines) => {
  expect(flattenLaravelValidationPayload(payload)).toBe(lines);
});

it('gives forms the first message of each field', () => {
  const request: ApiRequest = { method: 'POST', url: '', baseURL: '', headers: {}, timeoutMs: 0 };
  const data = {
    errors: { phone: ['Taken.', 'Too short.'] },
    details: { fieldErrors: { due_date: ['Too early.'], phone: ['Other.'] } },
  };
  const error = new ApiRequestError('', { response: { status: 422, statusText: '', headers: {}, data, request } });
  expect(parseApiValidationFieldMap(error)).toEqual({ phone: 'Taken.', due_date: 'Too early.' });
});
