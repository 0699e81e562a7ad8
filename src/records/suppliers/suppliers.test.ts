import type { JsonRecord } from '@/core/json/jsonRecord';

import { type Answer, answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { mergeSupplierCatalogHits, normalizeSupplierSearchQuery, searchSupplierCatalog } from './supplierCatalog';
import {
  rememberAuthorisedSupplierName,
  rememberedAuthorisedSupplierName,
  resolveAuthorisedSupplierNames,
} from './supplierNameMemory';
import { isAuthorisedSupplierDisplayName, pickAuthorisedSupplierName, unwrapSupplierRecord } from './supplierNames';

const UUID = '3f2a9c1e-1111-4222-8333-444455556666';

/** Answers by the end of the address, and otherwise with 404. */
function serve(answers: Readonly<Record<string, unknown>>): void {
  answerRequests(({ url }): Answer => {
    const path = Object.keys(answers).find((known) => url.endsWith(known));
    return path ? { data: answers[path] } : { status: 404, data: { message: 'Not found.' } };
  });
}

const sentPaths = () => sentRequests.map(({ url }) => url.slice(url.indexOf('/supplier')));

it.each([
  ['Supplier Co', true],
  ['Supplier 12 Ltd', true],
  ['Baraka Tyres', true],
  ['  ', false],
  ['Suppliers', false],
  ['N/A', false],
  ['—', false],
  [UUID, false],
  [`Pwani ${UUID}`, false],
  ['supplier   deadbeef', false],
  [null, false],
])('may show %j as a name: %j', (name, may) => {
  expect(isAuthorisedSupplierDisplayName(name)).toBe(may);
});

it('finds the name and the record behind placeholders and wrappings', () => {
  expect(pickAuthorisedSupplierName({ supplier_name: UUID, company_name: ' Kilimo Traders ' })).toBe('Kilimo Traders');
  const supplier = { supplier_name: 'Pwani Fuel' };
  expect(pickAuthorisedSupplierName({ name: 'Unknown', supplier: { data: supplier } })).toBe('Pwani Fuel');
  expect(unwrapSupplierRecord({ data: { data: [{ supplier }] } })).toBe(supplier);
  expect(unwrapSupplierRecord({ result: { payload: [null, { id: 7 }] } })).toEqual({ id: 7 });
  const wrapped = (levels: number): JsonRecord => (levels === 0 ? { id: 7 } : { item: wrapped(levels - 1) });
  expect([unwrapSupplierRecord(wrapped(6)), unwrapSupplierRecord(wrapped(7))]).toEqual([{ id: 7 }, null]);
});

it('merges lists into one hit for each supplier, by the letters of the names', () => {
  const hits = mergeSupplierCatalogHits(
    [{ id: 1, name: 'Beta' }, { supplier_id: 2, name: 'N/A' }, { name: 'No id' }],
    null,
    [
      { uuid: '2', name: 'acme', phone: '0712', location: ' Mbeya ' },
      { id: 1, name: 'Other' },
    ],
  );
  expect(hits.map(({ id, name, subtitle }) => [id, name, subtitle])).toEqual([
    ['2', 'acme', '0712 · Mbeya'],
    ['1', 'Beta', ''],
  ]);
});

it('searches the catalogue, keeps its order and looks up the names that it lacks', async () => {
  const query = normalizeSupplierSearchQuery('  baraka   & sons ');
  serve({
    '/suppliers?q=baraka+%26+sons&limit=40': {
      data: [{ id: 'z', name: 'Zuri' }, { id: 'a/b', name: UUID }, { id: 'gone', name: 'N/A' }, { name: 'No id' }],
    },
    '/supplier-balances/a%2Fb?lite=1': { data: { supplier: { name: 'Baraka & Sons' } } },
  });
  const hits = await searchSupplierCatalog('token', query, new AbortController().signal);
  expect(hits.map(({ id, name }) => [id, name])).toEqual([
    ['z', 'Zuri'],
    ['a/b', 'Baraka & Sons'],
  ]);
  expect(sentPaths()).toContain('/suppliers/a%2Fb');
  expect(['z', 'a/b', 'gone'].map(rememberedAuthorisedSupplierName)).toEqual(['Zuri', 'Baraka & Sons', '']);
});

it('asks for names four at a time, and once for all who want the same', async () => {
  let open = 0;
  let most = 0;
  answerRequests(async ({ url }) => {
    open += 1;
    most = Math.max(most, open);
    await new Promise((resolve) => setTimeout(resolve, 5));
    open -= 1;
    return { data: { id: url.split('/').at(-1), name: `Firm ${url.split('/').at(-1)}` } };
  });
  const ids = Array.from({ length: 9 }, (_, index) => `n${index}`);
  const [names] = await Promise.all([
    resolveAuthorisedSupplierNames('token', [...ids, ' n0 ', '']),
    resolveAuthorisedSupplierNames('token', ['n1']),
  ]);
  expect([names.size, names.get('n8'), most]).toEqual([9, 'Firm n8', 4]);
  expect(sentRequests).toHaveLength(9);

  rememberAuthorisedSupplierName('n1', 'n/a');
  rememberAuthorisedSupplierName('n2', 'Renamed');
  expect(['n1', 'n2'].map(rememberedAuthorisedSupplierName)).toEqual(['Firm n1', 'Renamed']);
});
