/*
 * Answers the assistant's calls with what the records hold: a personal brief of unpaid expenses,
 * text taken from an uploaded file, and reports on truck owners. Replies about e-mails name the
 * company mailbox as the recipient and take no address from the caller. Both owner report
 * endpoints share ownerReport and differ only in how much of the report they return.
 */
import { businessDay } from '@/core/time/businessTime';

import { type Call, endpoints, readBody, refuse, refuseFields, reply } from '../call';
import { orElse, readFields, text } from '../fields';
import { countedExpenses } from '../records/expenses';
import { truckOwnerReport } from '../reports/truckOwnerReport';

/** E-mails always go to this address, whoever sends them. */
const COMPANY_MAILBOX = 'support@harbo.example';

/** The server's part of the assistant: answers, briefs, reports and e-mails. */
export const assistantEndpoints = endpoints()
  // The first two answers are always empty: invented ones would look like the company's real figures.
  .post('/assistant/ask', async (call) => {
    await readFields(call, { question: text });
    return reply(call, { answer: '', source: 'records' });
  })
  .get('/gps/ask', (call) => reply(call, { answer: '' }))
  .get('/assistant/personal-brief', (call) => {
    const { records } = call.var.side;
    const { date = businessDay(), focus } = call.req.query();
    // Takes at most five unpaid expenses, in the order countedExpenses returns them.
    const unpaid = countedExpenses(records)
      .filter(({ status }) => status === 'unpaid')
      .slice(0, 5);
    // Missing names are dropped before joining, so no separator is left hanging. An unpaid amount
    // of 1250000 reads "TZS 1,250,000".
    const due = unpaid.map(({ supplier_name, expense_name, unpaid_amount }) => ({
      label: [supplier_name, expense_name].filter(Boolean).join(' · '),
      detail: `TZS ${unpaid_amount.toLocaleString('en-US')}`,
    }));
    return reply(call, {
      date,
      timezone: 'Africa/Dar_es_Salaam',
      summary_line: `${due.length} payments wait.`,
      pay_now: focus === 'activity' ? [] : due,
      question_payments: [],
      can_view_activity: call.var.account.role_name === 'CEO',
      activity_event_count: records.activityLogs.filter(({ created_at }) => created_at.startsWith(date)).length,
      flags: [],
    });
  })
  // This doesn't really read PDFs. It finds text in the file's comments, such as "%TEXT Diesel 200 L".
  .post('/assistant/parse-expense-pdf', async (call) => {
    const { content_base64 } = await readFields(call, { file_name: text, content_base64: text });
    // Latin-1 turns every byte into one character, so binary parts of the file can't break the
    // decoding. The g flag finds all matching lines and m lets ^ and $ work on each line. Two
    // matches are joined by a line break, and a file without any gives an empty text.
    const written = Buffer.from(content_base64, 'base64')
      .toString('latin1')
      .matchAll(/^%TEXT (.+)$/gm);
    return reply(call, { text: [...written].map(([, line]) => line).join('\n') });
  })
  .post('/assistant/audit', async (call) => {
    const { entries } = await readBody(call);
    // The array check comes first, because every exists only on arrays. An empty list passes,
    // since every is true when there is nothing to test.
    const isComplete =
      Array.isArray(entries) && entries.every(({ client_ref, query, outcome }) => client_ref && query && outcome);
    return isComplete ? reply(call, null) : refuseFields(call, { entries: 'Every entry needs a text and an outcome.' });
  })
  .post('/assistant/send-email', async (call) => {
    await readFields(call, { subject: text });
    return reply(call, { to: COMPANY_MAILBOX }, 'Sent.');
  })
  .post('/assistant/email-truck-owner-report', async (call) => {
    const report = await ownerReport(call);
    if (!report) return refuse(call, 404, 'No truck owner has this name.');
    // Picks out only the facts about the report, so its content stays out of this reply. The
    // export below returns the whole report.
    const { owner_name, filename, missing_route_expense_count } = report;
    return reply(call, { to: COMPANY_MAILBOX, owner_name, filename, missing_route_expense_count }, 'Sent.');
  })
  .post('/assistant/export-truck-owner-report', async (call) => {
    const report = await ownerReport(call);
    return report ? reply(call, report) : refuse(call, 404, 'No truck owner has this name.');
  });

/**
 * Gives a falsy result when no owner matches, which both callers turn into a 404.
 */
async function ownerReport(call: Call) {
  const { owner_name, format } = await readFields(call, { owner_name: text, format: orElse(text, '') });
  return truckOwnerReport(call.var.side.records, owner_name, format);
}
