import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { currentDialog } from '@/platform/dialogs';
import { UNFINISHED_DESTINATION } from '@/records/payouts/receiveDestination';

import { accessTokenWith } from '../../../test/accessTokens';
import { answerRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { createMyHrViewModel } from './myHrViewModel';

const t = (_: string, en: string) => en;
const LOST = new TransportFailure('ERR_NETWORK', 'Network Error');

/** The requests on the server, which lists those of all users and ignores idempotency keys. */
let held: readonly JsonRecord[];
let line: 'up' | 'loses answers' | 'loses requests' | 'down';
let user = '';
let users = 0;
/** What the user does while the request is being sent. */
let meanwhile: () => void;

beforeEach(() => {
  users += 1;
  [held, line, user, meanwhile] = [[], 'up', `employee ${users}`, () => {}];
  answerRequests(({ method, url, body }) => {
    if (url.endsWith('/workspace')) return { data: { data: { employee: { id: 'e1', full_name: 'Juma' } } } };
    if (method === 'GET') return line === 'up' ? { data: { data: held } } : { status: 422 };
    meanwhile();
    if (line === 'down' || line === 'loses requests') return LOST;
    const { kind, amount, reason } = isJsonRecord(body) ? body : {};
    const request = { id: `r${held.length}`, kind, amount, reason, requested_by: user, status: 'requested' };
    held = [...held, request];
    return line === 'up' ? { data: { success: true, data: request } } : LOST;
  });
});

/** Simulates a restart of the app, with another user signed in before it. */
async function open(who = user) {
  createMyHrViewModel(accessTokenWith({ sub: 'somebody else' }), false);
  const viewModel = createMyHrViewModel(accessTokenWith({ sub: who }), false);
  await viewModel.load();
  const told = () => viewModel.request.store.getState().message.words[1];
  return {
    viewModel,
    told,
    type: (amount: string) => viewModel.request.updateDraft({ amount }),
    typed: () => viewModel.request.store.getState().draft.amount,
    async ask(amount: string, answer?: string) {
      viewModel.request.updateDraft({ amount, reason: 'School fees' });
      const sending = viewModel.submit(t);
      while (answer && !currentDialog()) await new Promise((resolve) => setTimeout(resolve, 10));
      const dialog = currentDialog();
      dialog?.choices.filter(({ label }) => label === answer).forEach(dialog.answer);
      await sending;
      return told();
    },
  };
}

const amounts = () => held.map(({ amount }) => amount);

it.each([
  ['loses answers', 'Yes, send it', [60_000, 65_000], /^Request sent/],
  ['loses answers', "No, don't send it", [60_000], /^The office has received: advance · TZS 60,000 · School fees/],
  ['loses requests', undefined, [65_000], /^Request sent/],
] as const)(
  'a corrected request never stands beside the first by itself: the line %s, %s',
  async (fault, answer, kept, end) => {
    const viewModel = await open();
    line = fault;
    expect(await viewModel.ask('60,000')).toMatch(/^We're not sure/);
    // The list of requests can't be loaded yet, so nothing more is sent.
    expect(await viewModel.ask('65,000')).toMatch(/^Nothing was sent just now/);
    line = 'up';
    expect(await viewModel.ask('65,000', answer)).toMatch(end);
    expect([amounts(), viewModel.typed()]).toEqual([kept, '']);
  },
);

it('says that a request was sent only of what went out now, and stands in the form', async () => {
  const viewModel = await open();
  line = 'loses answers';
  await viewModel.ask('10,000');
  line = 'up';
  expect(await viewModel.ask('10,000')).toMatch(/^The office has received: advance · TZS 10,000/);
  meanwhile = () => viewModel.type('25,000');
  expect(await viewModel.ask('20,000')).toMatch(/^The office has received: advance · TZS 20,000/);
  expect([amounts(), viewModel.typed()]).toEqual([[10_000, 20_000], '25,000']);
});

it('finds what has arrived after a start of the app, for who typed it; the same asked for later is another one', async () => {
  const first = await open();
  line = 'loses answers';
  await first.ask('50,000');
  expect((await open('the next')).typed()).toBe('');
  line = 'up';
  const viewModel = await open();
  expect([viewModel.told(), viewModel.typed()]).toEqual([expect.stringMatching(/^The office has received/), '']);
  await viewModel.ask('50,000');
  expect(amounts()).toEqual([50_000, 50_000]);
});

it('has nothing to ask about the next request if the lost one was found in two lists at once', async () => {
  const { viewModel, ask } = await open();
  line = 'loses answers';
  await ask('50,000');
  const rows = [{ id: 'r0', content: { kind: 'advance', amount: 50_000, reason: 'School fees' } }];
  const check = () => viewModel.request.checkLoadedRequests(rows, () => '');
  await Promise.all([check(), check()]);
  expect(viewModel.request.store.getState().message).toMatchObject({ isWarning: false });
});

it('takes nobody else’s request for the lost one', async () => {
  const viewModel = await open();
  line = 'loses requests';
  await viewModel.ask('50,000');
  held = [{ id: 'x', kind: 'advance', amount: 50_000, reason: 'School fees', requested_by: 'asha' }];
  line = 'up';
  await viewModel.ask('50,000');
  expect(held.map(({ requested_by: who }) => who)).toEqual(['asha', user]);
});

it('sends no request for salary while the user types a new account for it', async () => {
  const viewModel = createMyHrViewModel(accessTokenWith({ sub: user }), true);
  await viewModel.load();
  const typed = { kind: 'salary', amount: '20,000', reason: 'School fees' } as const;
  viewModel.request.updateDraft({ ...typed, destination: UNFINISHED_DESTINATION });
  await viewModel.submit(t);
  expect(held).toEqual([]);
  viewModel.request.updateDraft({ destination: null });
  await viewModel.submit(t);
  expect(held).toHaveLength(1);
});
