import { isCancelText } from '@/assistant/reading/yes-no/replyWords';
import { claimedText, namesList } from '@/assistant/statements/payments/claimedPayments';
import { claimedPayments, paymentChips, paymentsText } from '@/assistant/statements/payments/paidByCustomer';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { hasQuestionWord } from '../language/questionTests';
import { askToConfirm } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult } from '../turn/turn';
import {
  allPostedText,
  createCommand,
  postMissingForCustomerSuggestions,
  unnumberedText,
} from './customerStatementReport';
import { asksForNext } from './meantForOthers';
import { textAsksToPost } from './postRequest';
import { isCustomerStatementAgreeCommand } from './statementCommands';
import {
  type CustomerStatementDraft,
  isSettled,
  lacksOnlyNumbers,
  numbersThatAre,
  ofOthersText,
  openStatement,
} from './statementDraft';

export const CHECK_AGAIN = 'Kagua tena';
const AFTER_ALL = ['Kuna invoice ngapi hazijalipwa?'];
const AGREE = ['Tumekubaliana', 'Ghairi'];
const DISAGREES =
  /\b(?:(?:haja|hatuja|hawaja|haku(?!na\b))\w+|amekataa|wamekataa|hataki|bado|sio|siyo|not|isipokuwa|kasoro|except|tu|only)\b/i;

function allPosted(draft: CustomerStatementDraft): string {
  return ofOthersText(draft) || `Invoice zote kwenye statement ya ${draft.customerLabel} zimepost kwenye mfumo.`;
}

/** What another customer has in the books may be a slip of this one: nobody is offered to create it. */
function chipsToCreate({ customerLabel, result, lines }: CustomerStatementDraft, missing: readonly string[]) {
  const ofOthers = result.rows.flatMap(({ query, customerMismatch }) => (customerMismatch ? query : []));
  const unknown = missing.filter((number) => !ofOthers.includes(number));
  return postMissingForCustomerSuggestions(customerLabel, unknown, lines);
}

/** What can be done with a statement as it stands. */
export function nextSteps(draft: CustomerStatementDraft): readonly string[] {
  const { agreedToPost, unanswered, askedRate } = draft;
  if (askedRate !== undefined) return [...(askedRate > 0 ? ['ndio'] : []), 'Ghairi'];
  const missing = numbersThatAre(draft, 'not_posted');
  if (isSettled(draft)) return AFTER_ALL;
  const hasToPost = missing.length > 0 || unanswered.length > 0;
  return [
    ...(hasToPost ? [agreedToPost ? 'Post zisizokuwa' : 'Tumekubaliana'] : []),
    ...(numbersThatAre(draft, 'not_checked').length > unanswered.length ? [CHECK_AGAIN] : []),
    ...chipsToCreate(draft, missing).slice(0, 2),
    ...paymentChips(draft),
    'Ghairi',
  ];
}

function showNext(draft: CustomerStatementDraft, session: AssistantSession): AssistantTurnResult {
  const { customerLabel, lines } = draft;
  const missing = numbersThatAre(draft, 'not_posted');
  const vuzazo = draft.missingVuzazo < missing.length ? draft.missingVuzazo : 0;
  const number = missing[vuzazo] ?? '';
  const command = createCommand(customerLabel, number, lines);
  const hasMore = missing.length - vuzazo > 1;
  const next = { ...draft, missingVuzazo: Math.min(vuzazo + 1, missing.length - 1) };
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

export function agree(draft: CustomerStatementDraft, session: AssistantSession): AssistantTurnResult {
  const { customerLabel: customer } = draft;
  const held = { ...draft, agreedToPost: true, asks: 'invoices' as const, awaitingConfirmation: !isSettled(draft) };
  const agreed = askToConfirm({ ...session, customerInvoiceStatementDraft: held }, 'customerInvoiceStatementDraft');
  if (isSettled(draft)) {
    const message = `Tumekubaliana na ${customer}. ${allPostedText(draft)}`;
    return { message, session: agreed };
  }
  if (lacksOnlyNumbers(draft)) {
    const message = `✓ Tumekubaliana na ${customer}.\n\n${unnumberedText(draft.lines)}`;
    return { message, session: agreed, suggestions: ['Post zote', 'Ghairi'] };
  }
  return {
    message: [
      `✓ Tumekubaliana na ${customer}.`,
      '',
      `Invoice ${numbersThatAre(draft, 'not_posted').length} hazijapost — nitazilinganisha na route (lori + tarehe + mteja ${customer}).`,
      'Sema "Post zisizokuwa" kuweka zote kwa mara moja, au "endelea" moja moja.',
    ].join('\n'),
    session: agreed,
    suggestions: ['Post zisizokuwa', 'endelea', 'Ghairi'],
  };
}

function cancel({ customerLabel, unanswered }: CustomerStatementDraft, session: AssistantSession): AssistantTurnResult {
  const silent = unanswered.map(({ number }) => number).join(', ');
  const doubt = silent && `\n\nHaijulikani kama hizi zimerekodiwa: ${silent}. Angalia kwenye Invoices.`;
  return {
    message: `Statement ya invoice ya ${customerLabel} imeghairiwa.${doubt}`,
    session: { ...session, customerInvoiceStatementDraft: null },
  };
}

/** "Tumeongea, hajakubali" and "tumekubaliana KP-101 tu" don't hold for the whole statement. */
export function agreesToAll(text: string): boolean {
  const isOther = DISAGREES.test(text) || hasQuestionWord(text) || invoiceNumbersIn(text).length > 0;
  return isCustomerStatementAgreeCommand(text) && !isOther;
}

/** A reply while a statement lies open. It posts nothing itself. */
export function handleCustomerInvoiceStatementTurn(
  text: string,
  session: AssistantSession,
): AssistantTurnResult | null {
  const draft = openStatement(session);
  if (!draft) return null;
  const { customerLabel: customer, agreedToPost } = draft;
  const reply = (lines: readonly string[], suggestions: readonly string[]) => ({
    message: lines.join('\n'),
    session,
    suggestions,
  });
  // Whoever names an invoice of the list means that one.
  const namesOne = invoiceNumbersIn(text).length > 0;
  if (isCancelText(text) && !namesOne) return cancel(draft, session);
  const areOnlyClaimed = isSettled(draft) && claimedPayments(draft).length > 0;
  if (!agreedToPost && !areOnlyClaimed && agreesToAll(text)) return agree(draft, session);
  // Whether that money came is still to be told, and what says more than whose list it is, is for others.
  if (areOnlyClaimed) return namesList(text, draft) ? reply([claimedText(draft)], nextSteps(draft)) : null;
  if (isSettled(draft)) {
    const closed = { ...session, customerInvoiceStatementDraft: null };
    return { message: allPosted(draft), session: closed, suggestions: AFTER_ALL };
  }
  const missing = numbersThatAre(draft, 'not_posted');
  const payments = paymentsText(draft);
  if (missing.length === 0 && payments) return reply([payments], nextSteps(draft));
  if (missing.length === 0) {
    const open = numbersThatAre(draft, 'not_checked').length;
    return reply(
      [`Statement ya ${customer}: invoice ${open} hazijakaguliwa. Sema "${CHECK_AGAIN}".`],
      nextSteps(draft),
    );
  }
  const wantsNext = asksForNext(text) || textAsksToPost(text, session);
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
      ['Tumekubaliana', ...chipsToCreate(draft, missing).slice(0, 2)],
    );
  }
  if (wantsNext) return showNext(draft, session);
  return reply(
    [
      `Bado invoice ${missing.length} za ${customer} hazijapost.`,
      'Sema "Post zisizokuwa" kuanza, au "Unda invoice INV-xxx" kwa moja.',
    ],
    chipsToCreate(draft, missing),
  );
}

/** The statement after one of its invoices was created by itself. */
export function afterCreated(draft: CustomerStatementDraft, session: AssistantSession): AssistantTurnResult {
  const { customerLabel: customer, agreedToPost } = draft;
  if (isSettled(draft)) {
    const closed = { ...session, customerInvoiceStatementDraft: null };
    return { message: allPosted(draft), session: closed, suggestions: AFTER_ALL };
  }
  return {
    message: `Bado invoice ${numbersThatAre(draft, 'not_posted').length} za ${customer} hazijapost.`,
    session: { ...session, customerInvoiceStatementDraft: draft },
    suggestions:
      agreedToPost && numbersThatAre(draft, 'not_posted').length > 0
        ? ['endelea', 'Post zisizokuwa', 'Ghairi']
        : nextSteps(draft),
  };
}
