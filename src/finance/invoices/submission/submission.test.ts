import {
  emptyInvoiceSubmissionDraft,
  keepUnsavedFields,
  readInvoiceSubmission,
  submissionListPatch,
  submissionSavedText,
} from './submission';

it('keeps what is typed and not saved yet when another save answers', () => {
  const before = { ...emptyInvoiceSubmissionDraft, recipient: 'Asha', reference: 'R1' };
  const typed = { ...before, recipient: 'Asha Juma' };
  const after = { ...before, recipient: 'Neema', reference: 'R2' };
  expect(keepUnsavedFields(typed, before, after)).toEqual({ ...after, recipient: 'Asha Juma' });
});

it('reads the submission of the server, and says what was saved', () => {
  const saved = readInvoiceSubmission({ invoiceSubmittedOn: '2026-03-05', method: 'courier', label: 'Submitted' });
  if (!saved) throw new Error('Nothing was read.');
  expect(submissionSavedText(saved)).toBe(
    'Saved. Status Submitted. Submitted 2026-03-05 · Courier. Submitted does not mean Paid.',
  );
  expect(submissionListPatch({ ...saved, label: null })).toMatchObject({
    invoice_submitted_on: '2026-03-05',
    documents_submitted_on: null,
    submission_label: null,
  });
  expect(readInvoiceSubmission([])).toBeNull();
});
