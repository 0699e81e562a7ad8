/*
 * Checks that a town or a single shared word doesn't identify a payer, and that two texts conflict
 * only if each names a customer.
 */
import { createCustomerIdFinder, resolveDepositCustomerName } from './depositCustomer';

/**
 * Arusha is both a location and the first word of a name, so it must not be enough by itself.
 */
const CUSTOMERS = [
  { id: '1', customer_name: 'Jengo Cement Works', location: 'Dar es Salaam' },
  { id: '2', customer_name: 'Kopel Mining Ltd', location: 'Arusha' },
  { id: '3', customer_name: 'Arusha Coffee Traders', location: 'Arusha' },
];

test.each([
  ['CASH DEPOSIT DAR ES SALAAM', undefined],
  ['CASH DEPOSIT ARUSHA', undefined],
  ['DEPOSIT BY JOHN CEMENT', undefined],
  ['DEPOSIT JENGO CEMENT', '1'],
  ['ARUSHA COFFEE DEPOSIT', '3'],
  ['IB FT FROM KOPEL TO HARBO', '2'],
])('"%s" is paid by customer %s', (narration, customerId) => {
  // Gives a result even where no customer is found, so that a missing id is what the test sees.
  const generic = { amount: 5000 };
  expect(resolveDepositCustomerName(narration, CUSTOMERS, generic)?.customerId).toBe(customerId);
});

test.each([
  ['RTGS JENGO CEMENT', 'Kopel Mining Ltd', true],
  ['RTGS KOPEL', 'Kopel Mining Ltd', false],
  ['CASH DEPOSIT BY JUMA', 'Kopel Mining Ltd', false],
])('"%s" beside "%s" in the books: another customer has paid: %s', (said, booked, isOther) => {
  const [one, other] = [said, booked].map(createCustomerIdFinder(CUSTOMERS));
  expect(Boolean(one && other && one !== other)).toBe(isOther);
});
