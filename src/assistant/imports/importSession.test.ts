import { supplierNamed } from './importSession';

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
  ['Moshi Tyres', undefined],
])('"%s" is %s', (name, known) => {
  const { supplierId, supplierLabel } = supplierNamed(SUPPLIERS, name);
  expect(supplierId && supplierLabel).toBe(known);
});
