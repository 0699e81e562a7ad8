import { buildSubmissionListPatch, readInvoiceSubmission, submissionSavedMessage } from './invoiceSubmission';

it('reads the submission of the server, and says what was saved', () => {
  const saved = readInvoiceSubmission({ invoiceSubmittedOn: '2026-03-05', method: 'courier', label: 'Submitted' });
  if (!saved) throw new Error('Nothing was read.');
  expect(submissionSavedMessage(saved)).toBe(
    'Saved. Status Submitted. Submitted 2026-03-05 · Courier. Submitted does not mean Paid.',
  );
  expect(buildSubmissionListPatch({ ...saved, label: null })).toMatchObject({
    invoice_submitted_on: '2026-03-05',
    documents_submitted_on: null,
    submission_label: null,
  });
  expect(readInvoiceSubmission([])).toBeNull();
});
