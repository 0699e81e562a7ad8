import { isJsonRecord } from '@/core/json/jsonRecord';

import { type Answer, answerRequests, sentRequests } from '../../../../test/platform/httpTransport';
import { createInvoiceSubmissionViewModel } from './invoiceSubmissionViewModel';

const SUBMITTED = { invoiceSubmittedOn: '2026-03-05', recipient: 'Asha', followUpOn: '2026-03-12' };

/** `onServer` is the submission that the server has. Writes get the answer of `write`. */
async function openViewModel(write: (body: unknown) => Answer) {
  const onServer: Record<string, string> = { ...SUBMITTED };
  answerRequests(({ method, body }) => (method === 'GET' ? { data: { data: { ...onServer } } } : write(body)));
  const patches: unknown[] = [];
  const viewModel = createInvoiceSubmissionViewModel('t', 'i1', (patch) => patches.push(patch));
  await viewModel.load();
  const writes = () => sentRequests.filter(({ method }) => method !== 'GET').map(({ body }) => body);
  return { onServer, patches, viewModel, writes };
}

it('keeps typed fields through the save of a follow-up, and sends them afterwards', async () => {
  const { viewModel, patches, writes, onServer } = await openViewModel(() => {
    onServer.followUpOn = '2026-03-19';
    return { data: { data: { ...onServer } } };
  });
  viewModel.change({ recipient: 'Asha Juma', note: 'Called' });
  viewModel.suggest(14);
  await viewModel.saveFollowUp();
  expect(viewModel.store.getState()).toMatchObject({
    form: { recipient: 'Asha Juma', note: '', nextFollowUpOn: '2026-03-19', contactedOn: '' },
    success: 'Follow-up saved. Next date 2026-03-19. The customer was not emailed.',
  });
  expect(patches).toMatchObject([{ follow_up_on: '2026-03-19' }]);
  await viewModel.saveSubmission();
  expect(writes()).toMatchObject([
    { note: 'Called', next_follow_up_on: '2026-03-19', contacted_on: null },
    { recipient: 'Asha Juma', follow_up_on: '2026-03-19', documents_submitted_on: null },
  ]);
});

it("sends a colleague's new follow-up date with the user's changes, and asks before it replaces their recipient", async () => {
  const { onServer, viewModel, writes } = await openViewModel((body) => ({
    data: { data: { ...onServer, recipient: isJsonRecord(body) ? body.recipient : '' } },
  }));
  viewModel.change({ recipient: 'Juma', note: 'Call again' });
  Object.assign(onServer, { followUpOn: '2026-04-02', recipient: 'Neema' });
  await viewModel.saveSubmission();
  expect([writes(), viewModel.store.getState().error]).toEqual([[], expect.stringContaining('Recipient (Neema)')]);
  await viewModel.saveSubmission();
  expect(writes()).toMatchObject([{ recipient: 'Juma', follow_up_on: '2026-04-02' }]);
  expect(viewModel.store.getState()).toMatchObject({
    form: { recipient: 'Juma', note: 'Call again', nextFollowUpOn: '2026-04-02' },
    error: '',
  });
  onServer.followUpOn = '2026-04-09';
  await viewModel.saveFollowUp();
  expect(writes().at(-1)).toMatchObject({ note: 'Call again', next_follow_up_on: '2026-04-09' });
});

it('says why a save failed, and loses nothing', async () => {
  const { viewModel, patches, writes } = await openViewModel(() => ({
    status: 422,
    data: { message: 'The day is in the future.' },
  }));
  viewModel.change({ invoice_submitted_on: '2030-01-01' });
  await Promise.all([viewModel.saveSubmission(), viewModel.saveDocument('d1', '2026-03-05')]);
  expect(viewModel.store.getState()).toMatchObject({
    error: 'The day is in the future.',
    form: { invoice_submitted_on: '2030-01-01' },
    isSaving: false,
  });
  expect([writes().length, patches]).toEqual([1, []]);
});
