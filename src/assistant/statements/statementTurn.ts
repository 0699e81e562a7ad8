import { findCurrencies } from '@/core/money/currencyMentions';
import { normalizeInvoiceNumberKey } from '@/records/invoices/numbers/invoiceNumberMatch';
import { findInvoiceNumbers } from '@/records/invoices/numbers/invoiceReferences';

import { isQuestionMessage } from '../language/questionChecks';
import { canChangeMeaning } from '../reading/findUnexplainedWords';
import { platesIn } from '../reading/readReplyPlate';
import { isCancelText } from '../reading/replyWords';
import { clearOtherConfirmations } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult } from '../turn/turn';
import { buildCreateInvoiceCommand, postMissingForCustomerSuggestions } from './customerStatementReport';
import { isNextInvoiceRequest } from './invoiceListReplies';
import { missingPaymentsMessage, suggestPaymentCommands } from './missingPayments';
import { isPostInvoicesText, isPostSomeInvoicesText } from './postRequest';
import { isCustomerStatementAgreeCommand, mentionsAgreement } from './statementCommands';
import {
  type CustomerStatementDraft,
  countStatementRows,
  customerStatementMissingQueries,
  findInvoiceNumbersByStatus,
  isStatementSettled,
  readCustomerStatementDraft,
} from './statementDraft';

export const CHECK_AGAIN = 'Kagua tena';
export const SETTLED_SUGGESTIONS = ['Kuna invoice ngapi hazijalipwa?'];
const AGREE = ['Tumekubaliana', 'Ghairi'];
const DISAGREES =
  /\b(?:(?:haja|hatuja|hawaja|haku(?!na\b))\w+|amekataa|wamekataa|hataki|bado|sio|siyo|not|isipokuwa|kasoro|except|tu|only)\b/i;

function allPosted(customer: string): string {
  return `Invoice zote kwenye statement ya ${customer} zimepost kwenye mfumo.`;
}

export function statementSuggestions(draft: CustomerStatementDraft): readonly string[] {
  const { customerLabel, agreedToPost, lines, unanswered, askedRate } = draft;
  if (askedRate !== undefined) return [...(askedRate > 0 ? ['ndio'] : []), 'Ghairi'];
  const missing = findInvoiceNumbersByStatus(draft, 'not_posted');
  if (isStatementSettled(draft)) return SETTLED_SUGGESTIONS;
  const hasToPost = missing.length > 0 || unanswered.length > 0;
  // If another customer has this number, it may be a mistake. So no new invoice is suggested.
  const isOfOther = (number: string) =>
    draft.result.rows.some(({ query, customerMismatch }) => query === number && customerMismatch);
  const unknown = missing.filter((number) => !isOfOther(number));
  return [
    ...(hasToPost ? [agreedToPost ? 'Post zisizokuwa' : 'Tumekubaliana'] : []),
    ...(findInvoiceNumbersByStatus(draft, 'not_checked').length > unanswered.length ? [CHECK_AGAIN] : []),
    ...postMissingForCustomerSuggestions(customerLabel, unknown.slice(0, 2), lines),
    ...suggestPaymentCommands(draft),
    'Ghairi',
  ];
}

/** For replies about a single invoice: a yes below them must not create all of them. */
function withNothingAsked(draft: CustomerStatementDraft): CustomerStatementDraft {
  return { ...draft, asks: undefined, awaitingConfirmation: undefined, askedRate: undefined };
}

function showNext(draft: CustomerStatementDraft, session: AssistantSession): AssistantTurnResult {
  const { customerLabel, lines } = draft;
  const missing = customerStatementMissingQueries(draft.result);
  const vuzazo = draft.missingVuzazo < missing.length ? draft.missingVuzazo : 0;
  const number = missing[vuzazo] ?? '';
  const command = buildCreateInvoiceCommand(customerLabel, number, lines);
  const hasMore = missing.length - vuzazo > 1;
  const next = withNothingAsked({ ...draft, missingVuzazo: Math.min(vuzazo + 1, missing.length - 1) });
  return {
    message: [
      `📌 ${customerLabel} · invoice ${vuzazo + 1}/${missing.length} haijapost: ${number}`,
      '',
      'Chaguo:',
      `• Pakia picha ya invoice ${number} (kitufe 📄)`,
      `• Andika "${command}" (+ route ikiwa unajua)`,
      '',
      hasMore ? 'Baada ya kuipost, sema "endelea" kwa invoice inayofuata.' : 'Hii ndiyo ya mwisho kwenye statement.',
    ].join('\n'),
    session: { ...session, customerInvoiceStatementDraft: next },
    suggestions: [command, 'Pakia invoice', ...(hasMore ? ['endelea'] : [])],
  };
}

export function markStatementAgreed(draft: CustomerStatementDraft, session: AssistantSession): AssistantTurnResult {
  const { customerLabel: customer, result } = draft;
  const held = {
    ...draft,
    agreedToPost: true,
    asks: 'invoices' as const,
    awaitingConfirmation: !isStatementSettled(draft),
  };
  const agreed = clearOtherConfirmations(
    { ...session, customerInvoiceStatementDraft: held },
    'customerInvoiceStatementDraft',
  );
  if (isStatementSettled(draft)) {
    const message = `Tumekubaliana na ${customer}. Invoice zote kwenye statement zimepost tayari.`;
    return { message, session: agreed };
  }
  return {
    message: [
      `✓ Tumekubaliana na ${customer}.`,
      '',
      `Invoice ${result.notPosted} hazijapost — nitazilinganisha na route (lori + tarehe + mteja ${customer}).`,
      'Sema "Post zisizokuwa" kuweka zote kwa mara moja, au "endelea" moja moja.',
    ].join('\n'),
    session: agreed,
    suggestions: ['Post zisizokuwa', 'endelea', 'Ghairi'],
  };
}

function cancel({ customerLabel, unanswered }: CustomerStatementDraft, session: AssistantSession): AssistantTurnResult {
  const silent = unanswered.map(({ number }) => number).join(', ');
  const doubt = silent && `\n\nHatuna uhakika kama invoice hizi zimerekodiwa: ${silent}. Angalia kwenye Invoices.`;
  return {
    message: `Statement ya invoice ya ${customerLabel} imeghairiwa.${doubt}`,
    session: { ...session, customerInvoiceStatementDraft: null },
  };
}

/** "Tumekubaliana KP-101 tu" (we've agreed on KP-101 only) doesn't accept the whole statement. */
function agreesToAll(text: string): boolean {
  const isOther = DISAGREES.test(text) || isQuestionMessage(text) || findInvoiceNumbers(text).length > 0;
  return isCustomerStatementAgreeCommand(text) && !isOther;
}

const EXCEPT = /\b(?:isipokuwa|kasoro|ila|except|but not|bila)\b(.*)$/i;

/** "HC-0982 bado hawajakubali" (they haven't agreed to HC-0982 yet) leaves this invoice out. */
const DISPUTES =
  /\b(?:haja|hawaja|hatuja|wamekataa|amekataa|hawataki|iache|acha|usiweke|usipost|iondoe|ondoa|toa|puuza|ruka|leave out|skip)/i;

/** The exceptions in "wamekubali zote isipokuwa HC-0822" (they've agreed to all except HC-0822). */
export function readExcludedInvoiceNumbers(text: string, { lines }: CustomerStatementDraft): readonly string[] {
  const [start = '', rest = ''] = [text.replace(EXCEPT, ''), EXCEPT.exec(text)?.[1]];
  const isExcepted = rest !== '' && mentionsAgreement(start);
  if (!isExcepted && !(DISPUTES.test(text) && !isQuestionMessage(text))) return [];
  const said = findInvoiceNumbers(isExcepted ? rest : text).map(normalizeInvoiceNumberKey);
  return lines.flatMap(({ invoiceNumber }) =>
    said.includes(normalizeInvoiceNumberKey(invoiceNumber)) ? invoiceNumber : [],
  );
}

const CORRECTED = /(?:\bni|\biwe|=)\s*(.*?)(?:\s+(?:si|sio|siyo|not|badala)\b.*)?$/i;

/** Corrects an amount, as in "HC-0922 ni dola 800 si 850" (HC-0922 is 800 dollars, not 850). */
export function withCorrectedAmount(text: string, draft: CustomerStatementDraft): CustomerStatementDraft | null {
  const [number, another] = findInvoiceNumbers(text);
  const key = normalizeInvoiceNumberKey(number);
  const isMeant = (each: string) => normalizeInvoiceNumberKey(each) === key;
  const line = draft.lines.find(({ invoiceNumber }) => isMeant(invoiceNumber));
  if (!number || another || !line || isQuestionMessage(text)) return null;
  const said = CORRECTED.exec(text.slice(text.toLowerCase().indexOf(number.toLowerCase()) + number.length))?.[1] ?? '';
  const value = Number(/\d[\d,]*(?:\.\d+)?/.exec(said)?.[0].replaceAll(',', ''));
  if (!(value > 0) || platesIn(said).length > 0) return null;
  const isInDollars = (findCurrencies(said)[0] ?? (line.amountUsd ? 'USD' : 'TZS')) === 'USD';
  const money = isInDollars ? { amountUsd: value, amount: undefined } : { amount: value, amountUsd: undefined };
  // If the line was paid, the corrected amount is what reached the account.
  const paid = line.paid === undefined ? {} : { paid: value };
  const lines = draft.lines.map((each) =>
    each === line ? { ...each, ...money, ...paid, lacksCurrency: undefined } : each,
  );
  const rows = draft.result.rows.map((row) =>
    isMeant(row.query) ? { ...row, statementAmount: money.amount, statementAmountUsd: money.amountUsd } : row,
  );
  return { ...draft, lines, result: countStatementRows(rows) };
}

function withoutNumbers(draft: CustomerStatementDraft, numbers: readonly string[]): CustomerStatementDraft {
  return {
    ...draft,
    lines: draft.lines.filter(({ invoiceNumber }) => !numbers.includes(invoiceNumber)),
    result: countStatementRows(draft.result.rows.filter(({ query }) => !numbers.includes(query))),
  };
}

/** Answers a message while a statement is open. Posts nothing. */
export function handleCustomerInvoiceStatementTurn(
  text: string,
  session: AssistantSession,
): AssistantTurnResult | null {
  const draft = readCustomerStatementDraft(session);
  if (!draft) return null;
  const { customerLabel: customer, agreedToPost, result } = draft;
  const reply = (lines: readonly string[], suggestions: readonly string[]) => ({
    message: lines.join('\n'),
    session,
    suggestions,
  });
  const corrected = withCorrectedAmount(text, draft);
  if (corrected) {
    const isAgreed = agreedToPost || mentionsAgreement(text);
    const told = `✓ Kiasi kimebadilishwa.`;
    const held = { ...session, customerInvoiceStatementDraft: corrected };
    const next = isAgreed ? markStatementAgreed(corrected, session) : null;
    return {
      message: [told, next?.message].filter(Boolean).join('\n\n'),
      session: next?.session ?? held,
      suggestions: statementSuggestions({ ...corrected, agreedToPost: isAgreed }),
    };
  }
  const holding = (left: CustomerStatementDraft) => ({ ...session, customerInvoiceStatementDraft: left });
  // A message with an invoice number isn't about the whole statement.
  const namesOne = findInvoiceNumbers(text).length > 0;
  if (isCancelText(text) && !namesOne) return cancel(draft, session);
  if (!agreedToPost && agreesToAll(text)) return markStatementAgreed(draft, session);
  const others = readExcludedInvoiceNumbers(text, draft);
  if (others.length > 0) {
    const left = withoutNumbers(draft, others);
    const isAgreed = agreedToPost || mentionsAgreement(text.replace(EXCEPT, ''));
    const next = isAgreed ? markStatementAgreed(left, session) : handleCustomerInvoiceStatementTurn('', holding(left));
    return next && { ...next, message: `${others.join(', ')} zimeachwa nje.\n\n${next.message}` };
  }
  if (isStatementSettled(draft)) {
    const closed = { ...session, customerInvoiceStatementDraft: null };
    return { message: allPosted(customer), session: closed, suggestions: SETTLED_SUGGESTIONS };
  }
  const missing = customerStatementMissingQueries(result);
  const payments = missingPaymentsMessage(draft);
  if (missing.length === 0 && payments) return reply([payments], statementSuggestions(draft));
  if (missing.length === 0) {
    const open = findInvoiceNumbersByStatus(draft, 'not_checked').length;
    return reply(
      [`Statement ya ${customer}: invoice ${open} hazijakaguliwa. Sema "${CHECK_AGAIN}".`],
      statementSuggestions(draft),
    );
  }
  if (isPostSomeInvoicesText(text, session)) {
    const named = canChangeMeaning(text) ? findInvoiceNumbers(text).map(normalizeInvoiceNumberKey) : [];
    const others = missing.filter((number) => !named.includes(normalizeInvoiceNumberKey(number)));
    return reply(
      [
        `Sijaweka invoice yoyote: "Post zisizokuwa" na "Post zote" huweka zote ${missing.length} za ${customer}, bila kuacha hata moja.`,
        'Ukitaka kuacha baadhi, weka unazotaka moja moja: andika "Unda invoice" na namba yake.',
      ],
      postMissingForCustomerSuggestions(customer, others, draft.lines),
    );
  }
  const wantsNext = isNextInvoiceRequest(text) || isPostInvoicesText(text, session);
  if (!agreedToPost) {
    if (wantsNext) {
      return reply(
        [
          `Kabla ya kuweka invoice, thibitisha makubaliano na ${customer}.`,
          'Sema "Tumekubaliana" au "Ame kubali" baada ya kuzungumza na mteja.',
        ],
        AGREE,
      );
    }
    return reply(
      [
        `Statement ya ${customer}: invoice ${missing.length} hazijapost.`,
        'Thibitisha na mteja kwanza — sema "Tumekubaliana", kisha "Post zisizokuwa".',
      ],
      ['Tumekubaliana', ...postMissingForCustomerSuggestions(customer, missing.slice(0, 2), draft.lines)],
    );
  }
  if (wantsNext) return showNext(draft, session);
  return reply(
    [
      `Bado invoice ${missing.length} za ${customer} hazijapost.`,
      'Sema "Post zisizokuwa" kuanza, au "Unda invoice INV-xxx" kwa moja.',
    ],
    postMissingForCustomerSuggestions(customer, missing, draft.lines),
  );
}

/** The reply after one of the missing invoices was created by itself. */
export function buildInvoiceCreatedReply(
  draft: CustomerStatementDraft,
  session: AssistantSession,
): AssistantTurnResult {
  const { customerLabel: customer, result, agreedToPost } = draft;
  if (isStatementSettled(draft)) {
    const closed = { ...session, customerInvoiceStatementDraft: null };
    return { message: allPosted(customer), session: closed, suggestions: SETTLED_SUGGESTIONS };
  }
  return {
    message: `Bado invoice ${result.notPosted} za ${customer} hazijapost.`,
    session: { ...session, customerInvoiceStatementDraft: withNothingAsked(draft) },
    suggestions:
      agreedToPost && result.notPosted > 0 ? ['endelea', 'Post zisizokuwa', 'Ghairi'] : statementSuggestions(draft),
  };
}
