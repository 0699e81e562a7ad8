/*
 * Checks that usable account ids come out in lower case and unusable ones, such as a short last
 * group, as empty text.
 */
import { coerceBankAccountIdForApi } from './identifiers';

it.each([
  ['8D7C2E10-5A4B-4C3D-9E8F-0123456789AB', '8d7c2e10-5a4b-4c3d-9e8f-0123456789ab'],
  ['8d7c2e10-5a4b-4c3d-9e8f-0123-4567-89AB', '8d7c2e10-5a4b-4c3d-9e8f-0123456789ab'],
  ['8d7c2e10-5a4b-4c3d-9e8f-01234567', ''],
  [null, ''],
])('sends the account id %s as "%s"', (value, id) => {
  expect(coerceBankAccountIdForApi(value)).toBe(id);
});
