import { type Answer, answerRequests, sentRequests } from '../../../../test/platform/httpTransport';

import { createSubmissionDesk } from './submissionDesk';

const SUBMITTED = { invoiceSubmittedOn: '2026-03-05', recipient: 'Asha', followUpOn: '2026-03-12' };

function openDesk(writes: Answer) {
  answerRequests(({ method }) => (method === 'GET' ? { data: { data: SUBMITTED } } : writes));
  const patches: unknown[] = [];
  return { patches, desk: createSubmissionDesk('t', 'i1', (patch) => patches.push(patch)) };
}

it('keeps typed fields through the save of a follow-up, and sends them afterwards', async () => {
  const { desk, patches } = openDesk({ data: { data: { ...SUBMITTED, followUpOn: '2026-03-19' } } });
  await desk.load();
  desk.change({ recipient: 'Asha Juma' });
  desk.plan({ note: 'Called' });
  desk.suggest(14);
  await desk.saveFollowUp();
  const { fields, followUp, success } = desk.store.getState();
  expect([fields.recipient, followUp, success]).toEqual([
    'Asha Juma',
    { note: '', nextFollowUpOn: '2026-03-19', contactedOn: '' },
    'Follow-up saved. Next date 2026-03-19. The customer was not emailed.',
  ]);
  expect(patches).toMatchObject([{ follow_up_on: '2026-03-19' }]);
  await desk.saveSubmission();
  expect(sentRequests.slice(1).map(({ body }) => body)).toMatchObject([
    { note: 'Called', next_follow_up_on: '2026-03-19', contacted_on: null },
    { recipient: 'Asha Juma', follow_up_on: '2026-03-19', documents_submitted_on: null },
  ]);
});

it('says why a save failed, and loses nothing', async () => {
  const { desk, patches } = openDesk({ status: 422, data: { message: 'The day is in the future.' } });
  await desk.load();
  desk.change({ invoice_submitted_on: '2030-01-01' });
  await Promise.all([desk.saveSubmission(), desk.saveDocument('d1', '2026-03-05')]);
  expect(desk.store.getState()).toMatchObject({
    error: 'The day is in the future.',
    fields: { invoice_submitted_on: '2030-01-01' },
    isSaving: false,
  });
  expect([sentRequests.length, patches]).toEqual([2, []]);
});
