import { fastForward } from '../../../test/fastForward';
import { answerRequests } from '../../../test/platform/httpTransport';
import { lookupInvoicesForStatementNumbers } from './invoiceSearch';

beforeAll(() => {
  jest.useFakeTimers();
});

const IN_BOOKS = ['KP-101', '0KP-102', 'KP-1040'];
const ASKED = ['KP-101', 'KP-102', 'KP-103', 'QX-7'];

test.each([
  ['finds parts of numbers', (number: string, text: string) => number.includes(text), 2],
  // If this server finds nothing for "KP-10", longer numbers may still exist.
  ['finds whole numbers', (number: string, text: string) => number.replace(/^0/, '') === text, 5],
])('a server that %s', async (_, finds, count) => {
  const searched: string[] = [];
  answerRequests(async ({ url }) => {
    const text = new URL(url, 'http://a.host').searchParams.get('search') ?? '';
    searched.push(text);
    const found = IN_BOOKS.filter((number) => finds(number, text));
    return { status: 200, data: { data: found.map((number) => ({ id: number, invoice_number: number })) } };
  });
  const { rows, notChecked } = await fastForward(lookupInvoicesForStatementNumbers('a.token', ASKED));
  expect(rows.map(({ id }) => id)).toEqual(expect.arrayContaining(['KP-101', '0KP-102']));
  expect([notChecked, searched.length]).toEqual([[], count]);
});
