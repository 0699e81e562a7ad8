import { answerRequests, sentRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { sendStepOnce } from './sendStepOnce';
import { getUnconfirmedSubmissions } from './submissionMemory';

const LOST = new TransportFailure('ERR_NETWORK', 'Network Error');
const approve = (id: string, standing: () => Promise<string>) =>
  sendStepOnce(
    'token',
    { record: `diesel-request:${id}`, path: `/requests/${id}/decide`, title: 'The approval' },
    standing,
  );
const reject = (id: string, standing: () => Promise<string>) =>
  sendStepOnce(
    'token',
    { record: `diesel-request:${id}`, path: `/requests/${id}/reject`, title: 'The rejection' },
    standing,
  );

it('sends nothing more after a lost answer before the record was read again', async () => {
  answerRequests(() => LOST);
  const unreadable = () => Promise.reject(new Error('offline'));
  await expect(approve('1', unreadable)).rejects.toThrow("couldn't check whether it was saved");
  answerRequests(() => ({ data: { success: true, data: 'done' } }));
  await expect(reject('1', unreadable)).rejects.toThrow(/^The approval wasn't confirmed/);
  const told = await reject('1', async () => 'approved');
  expect([told, sentRequests]).toMatchObject([
    { status: 'unclear', title: 'The approval', currentState: 'approved' },
    [],
  ]);
  expect(await reject('1', unreadable)).toEqual({ status: 'taken', answer: 'done' });
});

it('is over once it was refused', async () => {
  answerRequests(() => ({ status: 422, data: { success: false, message: 'Decided already.' } }));
  await expect(approve('2', async () => 'rejected')).rejects.toThrow();
  answerRequests(() => ({ data: { success: true, data: 'done' } }));
  expect(await approve('2', async () => 'rejected')).toMatchObject({ status: 'taken' });
});

describe('what moves money', () => {
  beforeEach(() => jest.useFakeTimers());
  afterEach(() => jest.useRealTimers());

  it('is not done again while a slow server may still do it, and is over once the record shows it', async () => {
    let status = 'authorised';
    const settle = (id: string) =>
      sendStepOnce(
        'token',
        { record: `request:${id}`, path: `/requests/${id}/settle`, title: 'The settlement' },
        async () => status,
        (now) => now === 'paid',
      ).then(
        (end) => end.status,
        (error: Error) => error.message.slice(0, 42),
      );
    const WAITS = "The settlement isn't confirmed yet, but ma";

    answerRequests(() => LOST);
    expect(await settle('3')).toBe(WAITS);
    await jest.advanceTimersByTimeAsync(45_000);
    expect([await settle('3'), sentRequests]).toEqual([WAITS, [expect.anything()]]);
    status = 'paid';
    await jest.advanceTimersByTimeAsync(10_000);
    expect(getUnconfirmedSubmissions()).toEqual([]);

    status = 'authorised';
    expect(await settle('4')).toBe(WAITS);
    await jest.advanceTimersByTimeAsync(121_000);
    expect(await settle('4')).toBe('unclear');
    answerRequests(() => ({ data: { success: true, data: 'done' } }));
    expect(await settle('4')).toBe('taken');
  });
});
