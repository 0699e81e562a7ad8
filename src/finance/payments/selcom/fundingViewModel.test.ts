/*
 * Runs the funding view model against a simulated server, mainly to check which transfers share an
 * id. A helper replays several tries, with a new view model for each, while the device's storage
 * and the server's bookings carry over. The last two tests have servers of their own, because one
 * types during a request and the other has two tabs open at once. Timers are fake, so work that
 * waits has to be driven by `fastForward`.
 */
import { fastForward } from '../../../../test/fastForward';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { type Answer, answerRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import { storedTexts } from '../../../../test/platform/keyValueStore';
import type { SelcomFundingDraft } from './fundingDraft';
import { createFundingViewModel } from './fundingViewModel';

/**
 * No answer arrives at all, so the client can't tell whether the transfer was saved.
 */
const LOST = new TransportFailure('ERR_NETWORK', 'Network Error');
const TRANSFER = { amount: '12,000', date: '2026-03-05', reference: 'SLIP-1' };

/** With "booked and lost", the server saves the transfer, but its answer gets lost. */
type Reply = 'pending' | 'confirmed' | 'duplicate' | 'lost' | 'booked and lost' | 'refused';
type Try = readonly [change: Partial<SelcomFundingDraft>, reply: Reply];

beforeAll(() => jest.useFakeTimers());
// Without clearing the storage, a draft kept by one test would be restored in the next.
beforeEach(() => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  storedTexts.clear();
});

/** For each try, opens the app, changes the draft and records it. Returns what was sent, without duplicates. */
async function recordAll(tries: readonly Try[]) {
  // The server's saved transfers by id. They outlive a single try, so a later one can find them in
  // the records.
  const booked = new Map<string, object>();
  // The key is the whole body as text, so an identical request that is sent again counts once. The
  // map keeps the order of first sending.
  const bodies = new Map<string, { id: string; amount: number }>();
  const states = [];
  for (const [change, reply] of tries) {
    answerRequests(({ method, url, body }): Answer => {
      if (url.includes('funding-sources'))
        return { data: { banks: [{ id: 7, name: 'Operations', available: 90_000 }] } };
      if (method === 'GET') return { data: [...booked.values()] };
      const sent = JSON.parse(JSON.stringify(body));
      // Noted before the reply is chosen, so refused and lost requests count as well.
      bodies.set(JSON.stringify(sent), sent);
      if (reply === 'refused') return { status: 422, data: { message: 'Not today.' } };
      if (reply === 'lost') return LOST;
      if (reply === 'duplicate') return { data: { duplicate: true } };
      const record = { ...sent, status: reply === 'confirmed' ? 'confirmed' : 'pending' };
      // Saved before the answer gets lost. That is the difference from "lost", where the records
      // stay without the transfer.
      booked.set(sent.id, record);
      return reply === 'booked and lost' ? LOST : { data: record };
    });
    // A new view model stands for a restart: it gets its draft back through `restore`.
    const viewModel = createFundingViewModel('token');
    await fastForward(Promise.all([viewModel.restore(), viewModel.load()]));
    viewModel.chooseSource('7', 'Operations');
    viewModel.change(change);
    await fastForward(viewModel.record(reply === 'confirmed'));
    states.push(viewModel.store.getState());
  }
  const ids = [...bodies.values()].map(({ id }) => id);
  // Random ids are replaced by the position of their first appearance, so the ids a, a, b become
  // 0, 0, 1.
  return { ids: ids.map((id) => [...new Set(ids)].indexOf(id)), bodies: [...bodies.values()], states };
}

// The numbers tell which requests share an id. After a lost or refused request the server holds
// nothing, so a changed draft keeps its id. Once the server holds the transfer, a change needs a
// new id, while confirming it unchanged doesn't. After a confirmation, even the same details are a
// new transfer.
it.each<[string, readonly Try[], readonly number[]]>([
  [
    'lost, then changed',
    [
      [TRANSFER, 'lost'],
      [{ amount: '13,000' }, 'pending'],
    ],
    [0, 0],
  ],
  [
    'refused, then changed',
    [
      [TRANSFER, 'refused'],
      [{ reference: 'SLIP-2' }, 'pending'],
    ],
    [0, 0],
  ],
  [
    'pending, then confirmed, then the next',
    [
      [TRANSFER, 'pending'],
      [{}, 'confirmed'],
      [TRANSFER, 'pending'],
    ],
    [0, 0, 1],
  ],
  [
    'pending, then another amount',
    [
      [TRANSFER, 'pending'],
      [{ amount: '13,000' }, 'pending'],
    ],
    [0, 1],
  ],
  [
    'a duplicate, then another reference',
    [
      [TRANSFER, 'duplicate'],
      [{ reference: 'SLIP-2' }, 'pending'],
    ],
    [0, 1],
  ],
  [
    'booked without an answer, then another day',
    [
      [TRANSFER, 'booked and lost'],
      [{ date: '2026-03-06' }, 'pending'],
    ],
    [0, 1],
  ],
])('gives each transfer one id, also after restarts: %s', async (_case, tries, ids) => {
  expect((await recordAll(tries)).ids).toEqual(ids);
});

// The typed "12,000" is sent as the number 12000. The draft still has its text afterwards, because
// a pending transfer doesn't empty the form.
it('sends twelve thousand, and finds in the records what got no answer', async () => {
  const { bodies, states } = await recordAll([[TRANSFER, 'booked and lost']]);
  expect(bodies).toMatchObject([{ source_id: '7', currency: 'TZS', amount: 12_000, confirm: false }]);
  expect(states).toMatchObject([{ error: '', result: expect.stringMatching(/^Pending\./), draft: TRANSFER }]);
});

it('keeps what was typed while a transfer was confirmed', async () => {
  const viewModel = createFundingViewModel('token');
  answerRequests(({ method, url }) => {
    if (url.includes('funding-sources')) return { data: { banks: [{ id: 7, available: 90_000 }] } };
    // Typing inside the server's handler puts the change between sending and the answer.
    if (method === 'POST') viewModel.change({ reference: 'SLIP-2' });
    return { data: { status: 'confirmed' } };
  });
  await fastForward(Promise.all([viewModel.restore(), viewModel.load()]));
  viewModel.chooseSource('7', 'Operations');
  viewModel.change(TRANSFER);
  const { submissionId } = viewModel.store.getState().draft;
  await fastForward(viewModel.record(true));
  const { draft } = viewModel.store.getState();
  // Only the reference was changed meanwhile, so the amount stays as the start of the next
  // transfer.
  expect(draft).toMatchObject({ amount: '12,000', reference: 'SLIP-2', reviewing: false });
  expect(draft.submissionId).not.toBe(submissionId);
});

it('tells two slips apart that two tabs have typed into one restored draft', async () => {
  const booked = new Map<string, object>();
  answerRequests(({ method, url, body }) => {
    if (url.includes('funding-sources')) return { data: { banks: [{ id: 7, available: 90_000 }] } };
    if (method === 'GET') return { data: [...booked.values()] };
    const sent = JSON.parse(JSON.stringify(body));
    // For a known id this server returns the first record and ignores the new contents. The second
    // tab is thus answered with SLIP-1.
    const record = booked.get(sent.id) ?? { ...sent, status: 'confirmed' };
    booked.set(sent.id, record);
    return { data: record };
  });
  const open = async () => {
    const viewModel = createFundingViewModel('token');
    await fastForward(Promise.all([viewModel.restore(), viewModel.load()]));
    viewModel.chooseSource('7', 'Operations');
    return viewModel;
  };
  // This first opening leaves a draft on the device, so the two tabs below restore the same id.
  await open();
  const [first, second] = [await open(), await open()];
  first.change(TRANSFER);
  await fastForward(first.record(true));
  second.change({ ...TRANSFER, reference: 'SLIP-2' });
  await fastForward(second.record(true));
  expect(second.store.getState().result).toContain(
    'An earlier transfer is already recorded: TZS 12,000 · 2026-03-05 · SLIP-1',
  );
  // The second attempt has an id of its own, so SLIP-2 is booked beside SLIP-1.
  await fastForward(second.record(true));
  expect([...booked.values()]).toMatchObject([{ reference: 'SLIP-1' }, { reference: 'SLIP-2' }]);
});
