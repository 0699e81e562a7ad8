/*
 * Checks the points and picks of the three name lookups on small lists in which names share words.
 * Each case gives the request, the points of each row in list order, and the index of the row to
 * pick, or null if no row is clearly ahead. The tests at the end cover lookups by id, the
 * company's own account and the suggested names.
 */
import { customerMatchHints, pickBestCustomer, scoreCustomerMatch } from './customers';
import { findQimSupplier, pickBestSupplier, scoreSupplierMatch, supplierMatchHints } from './suppliers';
import { findTruckOwnerById, pickBestTruckOwner, scoreTruckOwnerMatch } from './truckOwners';

const suppliers = [{ supplier_name: 'Alpha Diesel Ltd' }, { supplier_name: 'Alpha Tyres' }, { name: 'Beta Freight' }];
const customers = [{ customer_name: 'Gamma Stores' }, { name: 'Gamma Traders' }, { name: 'Delta', location: 'Moshi' }];
const owners = [
  { id: 1, full_name: 'Kappa bin Lambda' },
  { id: 2, user_id: 'u2', full_name: 'Kappa Sigma' },
  { first_name: 'Omega', middle_name: 'Tau', last_name: 'Rho' },
];

/**
 * "alpha diesel" gives the first supplier 24 for two words, 20 because both are found, 16 for both
 * in the name and 25 for the phrase: 85. "al zzz" gives nothing, since its only long word is
 * missing.
 */
const supplierCases = [
  ['alpha', [65, 65, 0], null],
  ['alpha diesel', [85, 20, 0], 0],
  ['Alpha Diesel Ltd', [115, 20, 0], 0],
  ['supplier beta', [0, 0, 65], 2],
  ['al', [40, 40, 0], null],
  ['al zzz', [0, 0, 0], null],
  ['kutoka alpha diesel kwenda beta', [40, 20, 20], 0],
  ['alpha tyres, please', [20, 85, 0], 1],
  ['alpha of somewhere else', [20, 20, 0], null],
  ['  ', [0, 0, 0], null],
] as const;

it.each(supplierCases)('looks %j up among the suppliers', (query, scores, picked) => {
  expect(suppliers.map((row) => scoreSupplierMatch(row, query))).toEqual(scores);
  expect(pickBestSupplier(suppliers, query)).toBe(picked === null ? null : suppliers[picked]);
});

// "mteja" is a filler, so Gamma Traders gets 24 for two words and 25 for the phrase. "moshi" is
// found in a location only, which earns 12.
it.each([
  ['gamma', [37, 37, 0], null],
  ['mteja gamma traders', [12, 49, 0], 1],
  ['moshi', [0, 0, 12], 2],
] as const)('looks %j up among the customers', (query, scores, picked) => {
  expect(customers.map((row) => scoreCustomerMatch(row, query))).toEqual(scores);
  expect(pickBestCustomer(customers, query)).toBe(picked === null ? null : customers[picked]);
});

// "tau sigma" gives two owners 20 points each, so neither is picked.
it.each([
  ['kappa', [65, 65, 0], null],
  ['Kappa Lambda', [60, 20, 0], 0],
  ['kappa bin lambda', [135, 20, 0], 0],
  ['kappa ibn sigma', [20, 40, 0], 1],
  ['owner omega tau rho report', [0, 0, 105], 2],
  ['tau sigma', [0, 20, 20], null],
] as const)('looks %j up among the truck owners', (query, scores, picked) => {
  expect(owners.map((row) => scoreTruckOwnerMatch(row, query))).toEqual(scores);
  expect(pickBestTruckOwner(owners, query)).toBe(picked === null ? null : owners[picked]);
});

it('finds an owner by any of the ids', () => {
  // Blanks around an id don't matter, and the text "1" finds the numeric id 1.
  expect([' u2 ', '1', '', 'u3'].map((id) => findTruckOwnerById(owners, id)?.full_name)).toEqual([
    'Kappa Sigma',
    'Kappa bin Lambda',
    undefined,
    undefined,
  ]);
});

it("takes the company's own supplier account only when there is one", () => {
  const own = { id: 7, name: 'Supplier  QIM' };
  // The same id twice counts as one account. The id comes back as text, and the name keeps its
  // double blank.
  expect(findQimSupplier([...suppliers, own, own])).toEqual({ id: '7', name: 'Supplier  QIM' });
  expect(findQimSupplier([own, { supplier_id: 8, name: 'Qim' }])).toBeNull();
});

it('offers the first names, without those that have none', () => {
  // The limit counts rows before nameless ones are dropped: the empty row takes one of three
  // places, which leaves two names.
  expect(supplierMatchHints([{}, ...suppliers], 3)).toBe('Alpha Diesel Ltd, Alpha Tyres');
  expect(customerMatchHints(customers)).toBe('Gamma Stores, Gamma Traders, Delta');
});
