import { act, renderHook } from '@testing-library/react-native';

import { type Answer, answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { useSupplierCatalogSearch } from './useSupplierCatalogSearch';

const answers = new Map<string, (answer: Answer) => void>();
const queryOf = (url: string) => new URL(url, 'http://server').searchParams.get('q') ?? '';
const queries = () => sentRequests.map(({ url }) => queryOf(url));

beforeEach(() => {
  jest.useFakeTimers();
  answers.clear();
  answerRequests(({ url }) => new Promise((resolve) => answers.set(queryOf(url), resolve)));
});

const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

function answer(query: string, ...names: readonly string[]) {
  answers.get(query)?.({ data: names.map((name) => ({ id: name, name })) });
  return pass(0);
}

function search(first: string) {
  const hook = renderHook(({ text }: { text: string }) => useSupplierCatalogSearch('token', text), {
    initialProps: { text: first },
  });
  const shown = () => [hook.result.current.status, ...hook.result.current.hits.map(({ name }) => name)];
  return { ...hook, type: (text: string) => hook.rerender({ text }), shown };
}

it('sends only text that stands still, and lets no late answer in', async () => {
  const { type, shown } = search('b');
  await pass(200);
  expect([sentRequests.length, shown()]).toEqual([0, ['idle']]);
  type('ba');
  await pass(100);
  type('bar');
  await pass(200);
  expect(queries()).toEqual(['bar']);
  await answer('bar', 'Baraka', 'Barafu');
  expect(shown()).toEqual(['ready', 'Baraka', 'Barafu']);
  type(' bar ');
  await pass(200);
  expect(queries()).toEqual(['bar']);

  type('bara');
  await pass(200);
  type('barak');
  expect(shown()).toEqual(['searching', 'Baraka', 'Barafu']);
  await pass(200);
  await answer('barak', 'Baraka');
  await answer('bara', 'Late');
  expect(shown()).toEqual(['ready', 'Baraka']);
  type('b');
  expect(shown()).toEqual(['idle']);
});

it('says why a search failed, and searches again on request', async () => {
  const { result, shown } = search('pwani');
  await pass(200);
  answers.get('pwani')?.({ status: 422, data: { message: 'The name is too short.' } });
  await pass(0);
  expect([shown(), result.current.error]).toEqual([['error'], 'The name is too short.']);
  act(() => result.current.retry());
  await pass(200);
  await answer('pwani');
  expect([queries(), shown()]).toEqual([['pwani', 'pwani'], ['empty']]);
});
