import { sellerInWords, sellerNamed, supplierNamed } from './namedSuppliers';

const SUPPLIERS = [
  'Kibaha Tyre Centre',
  'Gurudumu Tyres',
  'Nuru Petroleum Tunduma',
  'Nuru Petroleum Isaka',
  'Fundi Truck Spares',
].map((supplier_name, id) => ({ id: String(id), supplier_name }));

test.each([
  ['Kibaha tyres', 'Kibaha Tyre Centre'],
  ['Nuru TDM', 'Nuru Petroleum Tunduma'],
  ['Nuru Petroleum', undefined],
  ['Fundi Seif', undefined],
  ['Fundi tairi', undefined],
  ['Fundi', 'Fundi Truck Spares'],
  ['TYR', undefined],
  ['Moshi Tyres', undefined],
])('"%s" is %s', (name, known) => {
  const { supplierId, supplierLabel } = supplierNamed(SUPPLIERS, name);
  expect(supplierId && supplierLabel).toBe(known);
});

test.each([
  ['Kibaha', 'tyres', undefined],
  ['Kibaha Tyre', 'tyres', 'Kibaha Tyre Centre'],
  ['Tunduma', null, undefined],
  ['Tunduma', 'fuel', 'Nuru Petroleum Tunduma'],
  ['Mpemba Tunduma', null, 'Mpemba Tunduma'],
] as const)('a place alone is nobody, but where fuel is sold: "%s" for %s', (name, kind, known) => {
  expect(sellerNamed(SUPPLIERS, name, kind).supplierLabel).toBe(known);
});

test('stations of one company are told apart wherever they are named', () => {
  expect(sellerInWords(SUPPLIERS, 'nuru petroleum isaka', 'fuel').supplierLabel).toBe('Nuru Petroleum Isaka');
});
