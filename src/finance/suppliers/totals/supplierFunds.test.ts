import { calculateDepositNeeds } from './supplierFunds';

it('covers no supplier’s bills with the money of another', () => {
  const owes = (unpaid: number) => ({ total: unpaid, paid: 0, unpaid });
  const suppliers = [
    { id: 'short', available_amount: '100' },
    { id: 'rich', available_amount: '9,000' },
    { id: 'unknown' },
  ];
  const rollups = new Map([
    ['short', owes(700)],
    ['rich', owes(1000)],
    ['unknown', owes(50)],
  ]);
  expect(calculateDepositNeeds(suppliers)(rollups)).toEqual({ missing: 600, tooMuch: 8000 });
});
