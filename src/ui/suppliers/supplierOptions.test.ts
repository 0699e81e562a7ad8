import { supplierOptions } from './supplierOptions';

it('offers the matching suppliers of the form, then the hits, each supplier once and only under a name', () => {
  const held = [
    { id: 7, label: 'Baraka (old name)', subtitle: 'Mbeya' },
    { id: 8, label: 'Pwani Fuel', subtitle: 'Near  Baraka' },
    { id: 9, label: 'Kilimo' },
    { id: 10, label: 'unknown', subtitle: 'baraka' },
    { id: '', label: 'Baraka without id' },
  ];
  const hits = [
    { id: '3', name: 'Zuri Baraka', subtitle: '', raw: {} },
    { id: '7', name: 'Baraka Tyres', subtitle: '0712', raw: {} },
  ];
  expect(supplierOptions(' BARAKA ', held, hits)).toEqual([
    { id: '7', label: 'Baraka Tyres', subtitle: '0712' },
    { id: 8, label: 'Pwani Fuel', subtitle: 'Near  Baraka' },
    { id: '3', label: 'Zuri Baraka' },
  ]);
});
