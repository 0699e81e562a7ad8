import { apiPath } from './apiPath';

it.each([
  ['a plain id', '42', '/suppliers/42/plans'],
  ['a number', 7, '/suppliers/7/plans'],
  ['an id that would name another path', ' a/b?c#d ', '/suppliers/a%2Fb%3Fc%23d/plans'],
  ['an id that would climb out of the path', '..', '/suppliers/%2E%2E/plans'],
])('writes %s as one segment', (_case, id, path) => {
  expect(apiPath`/suppliers/${id}/plans`).toBe(path);
});
