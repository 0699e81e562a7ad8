import { fastForward } from '../../../test/fastForward';
import { answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { getRecordedEmployeeIds, recordSalaries, salaryRecordingStore, salaryRecordNames } from './recordSalaries';
import type { SalaryBatch } from './salaryBatch';

const place = { period_start: '2027-03-01', installment: '15th' } as const;
const records = salaryRecordNames({ ...place, payouts: [{ employee_id: 'a' }, { employee_id: 'b' }] });
const recording = { title: '', records, end: null, said: '' };

it.each([
  ['one of them', ['b', 'c'], place, ['a', 'b']],
  ['nobody any more, for all are paid', [], place, ['a', 'b']],
  ['somebody else', ['c'], place, []],
  ['one of them for another installment', ['b'], { ...place, installment: 'Month end' }, []],
] as const)('tells of the last batch where the user has chosen %s', (_, chosen, where, people) => {
  const rows = chosen.map((employeeId) => ({ employeeId }));
  expect(getRecordedEmployeeIds(recording, where, rows)).toEqual(people);
});

describe('a server that takes 45 seconds over a batch', () => {
  beforeEach(() => jest.useFakeTimers());
  afterEach(() => jest.useRealTimers());

  it('has the same people wait and lets others be paid, until the books show it', async () => {
    const start = Date.now();
    const seconds = () => (Date.now() - start) / 1000;
    const posted = () => sentRequests.filter(({ method }) => method === 'POST').length;
    answerRequests(({ method, url, body }) => {
      const isOfAsha = JSON.stringify(body ?? '').includes('asha');
      if (method === 'POST') {
        return isOfAsha ? new TransportFailure('ECONNABORTED', 'timeout') : ok({ wrote: true, items: [] });
      }
      const isBooked = seconds() >= 45;
      if (url.includes('by-reference')) {
        return ok({ stored: isBooked, payments: [{ employeeName: 'Asha', amount: 500 }] });
      }
      const employees = [{ employeeId: 'asha', employeeName: 'Asha', remaining: isBooked ? 0 : 500 }];
      return ok({ installments: [{ label: '15th', employees }] });
    });
    const record = async (id: string) => {
      const recording = recordSalaries('token', { batch: batchOf(id), title: id, wordsOf: ({ status }) => status });
      const end = await fastForward(recording);
      return [end?.status, end && 'message' in end ? end.message.split('.')[0] : ''];
    };

    const WAITS = "asha: we don't know yet whether this was recorded";
    expect(await record('asha')).toEqual(['unclear', WAITS]);
    await jest.advanceTimersByTimeAsync(31_000);
    expect([await record('asha'), posted()]).toEqual([['refused', WAITS], 1]);
    expect(await record('baraka')).toEqual(['recorded', '']);
    expect(await record('asha')).toEqual(['refused', WAITS]);
    await jest.advanceTimersByTimeAsync(20_000);
    expect(salaryRecordingStore.getState().latest).toMatchObject({ title: 'asha', said: 'found' });
    expect(posted()).toBe(2);
  });
});

function ok(data: object) {
  return { data: { success: true, data } };
}

function batchOf(id: string): SalaryBatch {
  return {
    ...place,
    confirm: false,
    period_end: '2027-03-31',
    paid_on: '2027-03-15',
    receipt: null,
    payouts: [{ employee_id: id }],
    amounts: [{ employee_id: id, amount: 500, expected_remaining: 500 }],
    batch_reference: id,
  };
}
