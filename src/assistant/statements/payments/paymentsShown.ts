import { moneyRefusal } from '@/assistant/money/booking/moneyRights';
import { PAYMENT_TEXTS } from '@/assistant/money/invoice-payment/invoicePayment';
import { checkAgain } from '@/assistant/statements/customerStatementCheck';
import {
  type CustomerStatementDraft,
  isSettled,
  lacksOnlyPayments,
  openStatement,
} from '@/assistant/statements/statementDraft';
import { nextSteps } from '@/assistant/statements/statementTurn';
import { askToConfirm } from '@/assistant/turn/draftSlots';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { mayChangeLine } from '@/assistant/uploads/line-orders/unheard';
import { claimedText } from './claimedPayments';
import { missingPayments, paymentsText, withPayments as withLinesOf } from './paidByCustomer';
import { onAccountText } from './paymentsAlone';
import { paymentsNamed } from './paymentsNamed';
import { sumUpPayments } from './paymentsPlan';
import { postPayments } from './paymentsPost';
import { paymentsTold, withPaidLater } from './paymentsTold';

/** What the customer has paid, summed up below what was said before. */
export async function showPayments(draft: CustomerStatementDraft, turn: Turn, said = ''): Promise<AssistantTurnResult> {
  const { message, draft: asked, suggestions } = await sumUpPayments(turn.options.token ?? '', draft);
  const session = { ...turn.session, customerInvoiceStatementDraft: asked };
  return {
    message: [said, message].filter(Boolean).join('\n\n'),
    session: askToConfirm(session, 'customerInvoiceStatementDraft'),
    suggestions,
  };
}

/** The payments that it names wait until it is cleared up. Where more was said, a yes only brings the list back before that. */
export async function showUnheard(
  said: string,
  draft: CustomerStatementDraft,
  turn: Turn,
): Promise<AssistantTurnResult> {
  const named = paymentsNamed(said, draft)?.payments.map(({ number }) => number) ?? [];
  const shown = await showPayments(
    withLinesOf(draft, ({ number }) => (named.includes(number) ? { unheard: said } : {})),
    turn,
    `❔ Sikuelewa "${said}": sijabadilisha wala kuweka kitu.`,
  );
  if (named.length > 0 && said === turn.words) return shown;
  const { message, session } = shown;
  return {
    message: `${message
      .split('\n')
      .filter((line) => !line.startsWith('Jibu **ndio**'))
      .join(
        '\n',
      )}\nSema mfano "ya pili ni 2,500", "ya pili iache" au "za dola ziliingia akaunti ya dola". Kuona orodha tena, sema ndio.`,
    session: {
      ...session,
      customerInvoiceStatementDraft: { ...(openStatement(session) ?? draft), awaitingConfirmation: false },
    },
    // Whoever then orders all of them is asked first what it meant.
    unheard: [said, turn.words].find(mayChangeLine),
  };
}

/** Until it is said again, the money that its customer tells of stays his word. */
export async function showUnheardClaim(said: string, draft: CustomerStatementDraft, turn: Turn) {
  if (missingPayments(draft).length > 0) return showUnheard(said, draft, turn);
  const message = `❔ Sikuelewa "${said}": sijabadilisha wala kuweka kitu.\n\n${claimedText(draft)}`;
  return { message, session: turn.session };
}

/** Where only payments are missing, a yes to the report books them: it sums them up, with what was said beside the list. */
export async function proposePayments(draft: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  if (!lacksOnlyPayments(draft) || moneyRefusal(turn, ['invoices'], PAYMENT_TEXTS)) return null;
  const told = await paymentsTold(turn.words, draft, turn.options.token ?? '');
  if (told?.unheard) return showUnheard(told.unheard, draft, turn);
  return showPayments(told?.draft ?? draft, turn, onAccountText(draft));
}

/** Once the invoices are there, or none can be created, what was paid on the others follows. */
export async function withPayments(result: AssistantTurnResult, turn: Turn): Promise<AssistantTurnResult> {
  const draft = openStatement(result.session);
  if (!draft || draft.askedRate !== undefined || missingPayments(draft).length === 0) return result;
  if (moneyRefusal(turn, ['invoices'], PAYMENT_TEXTS)) return result;
  return showPayments(draft, { ...turn, session: result.session }, result.message);
}

export async function payAll(draft: CustomerStatementDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { message, draft: posted } = await postPayments(turn.options.token ?? '', draft);
  const now = posted.awaitingConfirmation ? posted : withPaidLater(posted);
  // What is asked next may still be about it.
  const session = { ...turn.session, customerInvoiceStatementDraft: now };
  return { message, session, suggestions: nextSteps(now) };
}

/** The next of the invoices that the customer has paid. */
export async function afterPayment(
  draft: CustomerStatementDraft,
  { session, options }: Turn,
): Promise<AssistantTurnResult> {
  const now = (await checkAgain(options.token ?? '', draft)).draft;
  const held = { ...session, customerInvoiceStatementDraft: now };
  return { message: paymentsText(now), session: held, suggestions: isSettled(now) ? undefined : nextSteps(now) };
}
