import { resolveDepositCustomerName } from './depositCustomer';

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
  const generic = { amount: 5000 };
  expect(resolveDepositCustomerName(narration, CUSTOMERS, generic)?.customerId).toBe(customerId);
});
