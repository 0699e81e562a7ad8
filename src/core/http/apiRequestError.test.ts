import { inspect } from 'node:util';

import type { ApiRequest } from './apiRequest';
import { ApiRequestError } from './apiRequestError';

it('prints no token', () => {
  const request: ApiRequest = {
    method: 'GET',
    url: '/user',
    baseURL: 'https://api.test/api',
    headers: { Authorization: 'Bearer secret-token' },
    timeoutMs: 1000,
  };
  const error = new ApiRequestError('Request failed with status code 500', {
    request,
    response: { status: 500, statusText: '', headers: {}, data: null, request },
  });

  expect(error.request?.headers.Authorization).toBe('Bearer secret-token');
  expect(error.status).toBe(500);
  expect([inspect(error, { depth: 9 }), JSON.stringify(error), String(error), error.stack].join()).not.toContain(
    'secret',
  );
});
