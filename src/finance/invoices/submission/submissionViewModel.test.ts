import { type Answer, answerRequests, sentRequests } from '../../../../test/platform/httpTransport';

import { createSubmissionViewModel } from './submissionViewModel';

const SUBMITTED = { invoiceSubmittedOn: '2026-03-05', recipient: 'Asha', followUpOn: '2026-03-12' };

function openViewModel(writes: Answer) {
  answerRequests(({ method }) => (method === 'GET' ? { data: { data: SUBMITTED } } : writes));
  const patches: unknown[] = [];
  return { patches, viewModel: createSubmissionViewModel('t', 'i1', (patch) => patches.push(patch)) };
}

it('keeps typed fields through the save of a follow-up, and sends them afterwards', async () => {
  const { viewModel, patches } = openViewModel({ data: { data: { ...SUBMITTED, followUpOn: '2026-03-19' } } });
  await viewModel.load();
  viewModel.change({ recipient: 'Asha Juma' });
  viewModel.plan({ note: 'Called' });
  viewModel.suggest(14);
  await viewModel.saveFollowUp();
  const { fields, followUp, success } = viewModel.store.getState();
  expect([fields.recipient, followUp, success]).toEqual([
    'Asha Juma',
    { note: '', nextFollowUpOn: '2026-03-19', contactedOn: '' },
    'Follow-up saved. Next date 2026-03-19. The customer was not emailed.',
  ]);
  expect(patches).toMatchObject([{ follow_up_on: '2026-03-19' }]);
  await viewModel.saveSubmission();
  expect(sentRequests.slice(1).map(({ body }) => body)).toMatchObject([
    { note: 'Called', next_follow_up_on: '2026-03-19', contacted_on: null },
    { recipient: 'Asha Juma', follow_up_on: '2026-03-19', documents_submitted_on: null },
  ]);
});

it('says why a save failed, and loses nothing', async () => {
  const { viewModel, patches } = openViewModel({ status: 422, data: { message: 'The day is in the future.' } });
  await viewModel.load();
  viewModel.change({ invoice_submitted_on: '2030-01-01' });
  await Promise.all([viewModel.saveSubmission(), viewModel.saveDocument('d1', '2026-03-05')]);
  expect(viewModel.store.getState()).toMatchObject({
    error: 'The day is in the future.',
    fields: { invoice_submitted_on: '2030-01-01' },
    isSaving: false,
  });
  expect([sentRequests.length, patches]).toEqual([2, []]);
});
