/*
 * Checks the similarity score of two company names and the search for a route's company.
 */
import { nameMatchScore, resolveInvoicePersonForRoute } from './invoicePersons';

// A contained name scores 72 plus a quarter of the shorter length: "abc" gives 72.75. One shared
// word gives 38 when the first name has two words, but 0 when it has three.
it.each([
  ['abc', 'ABC ', 100],
  ['abc', 'abc logistics', 72.75],
  ['abc logistics ltd', 'abc logistics ltd tz', 76.25],
  ['abc transport', 'abc logistics', 38],
  ['abc transport ltd', 'abc logistics', 0],
  ['north abc transport', 'transport abc', 72],
  ['abc', '', 0],
])('holds %j against %j', (a, b, score) => {
  expect(nameMatchScore(a, b)).toBe(score);
});

const ID = 'c3616679-dfdd-5e86-a0ab-e2c4c923369b';
const PERSONS = [
  { id: 'a', name: 'Abc' },
  { id: 'b', name: 'Abc Zaidi', company: 'Zaidi Hauliers' },
  { id: ID, name: 'Other' },
];

// In order: the id beats the label despite its case, a key that is no UUID leaves it to the label,
// which may match the company field, and an exact name beats a longer one.
it.each([
  [{ truck: { registration_name_id: ID.toUpperCase(), registration_name: 'Abc' } }, ID],
  [{ truck: { registration_name_id: '77', registration_name: ' zaidi  hauliers' } }, 'b'],
  [{ registration_name: 'abc zaidi limited' }, 'b'],
  [{ registration_name: 'abc' }, 'a'],
  [{ registration_name: 'Nobody' }, undefined],
  [{}, undefined],
])('finds the company of %j', (route, id) => {
  expect(resolveInvoicePersonForRoute(route, PERSONS)?.id).toBe(id);
});
