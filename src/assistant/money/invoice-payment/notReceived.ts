import { withoutSameAgain } from '@/assistant/money/talk/changes-nothing/asItIs';
import { explainsAmount } from '@/assistant/money/talk/changes-nothing/otherSum';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { joinFilled } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import type { AssistantSession } from '../../turn/session';
import { type AssistantTurnResult, createTurn, type Turn } from '../../turn/turn';
import type { MoneyConversation } from '../moneyConversation';
import { readSlipsOfDraft } from '../slips/slipsOfDraft';
import type { InvoicePaymentDraft } from './paymentDraft';
import { currencyPaid } from './paymentResolution';
import { amountBankKept, closesInvoice, leavesOwed } from './paymentWords';

/** "Kiasi iwe 25", "lipa 25 tu": that much shall be booked. */
const ORDERS_AMOUNT =
  /(?<!\p{L})(?:kiasi|amount|iwe|wek[ae]|andik[ae]|rekodi|lipa|badili\p{L}*|make|change|put|tarehe|date)(?!\p{L})/iu;
/** "Tunabeba sisi", "iko juu yetu", "we'll absorb it", but not "benki yetu" */
const WE_BEAR = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      sisi|(?<!(?:benki?|bank|akaunti)\s)(?:[yzlw]etu|kwetu)|tu(?:na|ta|me)?(?:i|ya|zi)?(?:beb|lip|gharami|funik)\p{L}+|
      kampuni|company|on us|ours|we(?:['’]ll| will| can| shall)?\s+(?:bear|absorb|cover|pay|carry|take|eat|swallow)
    )(?!\p{L})
  `,
  'iu',
);
/** "Iandike kama bank charge": what is a cost of its own, the company bears. */
const AS_CHARGE =
  /(?<!\p{L})(?:(?:tu)?i?(?:wek[ae]|andik[ae]|rekodi|ingiz[ae])|record|book|put|write|enter)\s[^\d,.;]*(?:kama|as|to|kwenye|under)\s[^\d,.;]*(?:charges?|fees?|makato|ada|tozo|gharama|expenses?)(?!\p{L})/iu;
const isBorneByUs = (clause: string) => WE_BEAR.test(clause) || AS_CHARGE.test(clause);
const NAMES_INVOICE = /(?<!\p{L})(?:invoice|ankara)(?!\p{L})/iu;

/** What the invoice owes beyond the open payment, and what the slips say was kept of that */
function missingIn(session: AssistantSession, { amount = 0, amountUsd = 0, invoiceLabel = '' }: InvoicePaymentDraft) {
  const owed = amountValue(/ · salio \D*([\d,]+)$/.exec(invoiceLabel)?.[1]);
  const paid = amountUsd || amount;
  const slips = readSlipsOfDraft(session.invoicePaymentDraft?.papers)?.items ?? [];
  return {
    paid,
    rest: amount > 0 ? Math.round((owed / amount - 1) * paid) : 0,
    kept: slips.flatMap(({ hints }) => hints.charges ?? []),
  };
}

/** Whatever is told of the very sum that is missing ("25 wamekula benki", "hiyo 25 tunabeba sisi"), it is no amount to be paid. */
function tellsOfMissing(clause: string, draft: InvoicePaymentDraft, session: AssistantSession): boolean {
  const [sum, another] = readNamedAmounts(clause, currencyPaid(draft));
  const { paid, rest, kept } = missingIn(session, draft);
  const isMissing = Boolean(sum?.value && sum.value < paid && [rest, ...kept].includes(sum.value));
  const said = clause.replace(/(?<!\p{L})(?:usd|tzs|dola|dollars?)(?!\p{L})/giu, '');
  return isMissing && !another && /\p{L}{2}/u.test(said) && !ORDERS_AMOUNT.test(clause);
}

const PAID_IN_FULL = 'Invoice inalipwa yote: makato ni gharama ya peke yake.';
const staysOwed = (kept: string) => `${kept} haikuingia kwenye akaunti, na inabaki kudaiwa kwenye invoice.`;
const OR_CLOSE = 'Kama kampuni inaibeba, sema "funga invoice".';

/**
 * What a bank or the tax office has kept is no amount of the payment, unless the company bears it: then the invoice is closed,
 * and that is a cost of its own. Whatever else the message says is heard as any reply.
 */
export async function tellNotReceived(
  { words, session, options }: Turn,
  talk: MoneyConversation<InvoicePaymentDraft>,
): Promise<AssistantTurnResult | null> {
  const draft = talk.openIn(session);
  if (!draft) return null;
  const { paid, rest } = missingIn(session, draft);
  const { says, rest: said } = readOpening(words);
  const clauses = (says === 'yes' ? said : words).split(/[,;.]\s+/);
  const ofMissing = clauses.filter(
    (clause) =>
      tellsOfMissing(clause, draft, session) || amountBankKept(clause) !== null || explainsAmount(clause, draft),
  );
  const closes = (clause: string) => closesInvoice(clause) && (ofMissing.length > 0 || NAMES_INVOICE.test(clause));
  const isClosed = clauses.some(closes);
  if (ofMissing.length === 0 && !(isClosed && rest > 0)) return null;

  const papers = readSlipsOfDraft(session.invoicePaymentDraft?.papers);
  const others = clauses.filter(
    (clause) =>
      !ofMissing.includes(clause) &&
      !closes(clause) &&
      !leavesOwed(clause) &&
      !isBorneByUs(clause) &&
      withoutSameAgain(clause, { draft, papers }) !== '',
  );
  const currency = currencyPaid(draft);
  const [kept = rest] = ofMissing.flatMap((clause) => readNamedAmounts(clause, currency)[0]?.value ?? []);
  const isBorne = rest > 0 && !clauses.some(leavesOwed) && clauses.some(isBorneByUs);
  const whole = isClosed || (isBorne && kept >= rest) ? 'yote' : isBorne ? `kiasi ${currency} ${paid + kept}` : '';
  const reply = [whole, ...others].filter(Boolean).join(', ');
  const shown = await talk.answer(createTurn(reply || (says === 'yes' ? 'ndio' : ''), session, options));

  if (!shown) return null;
  const sum = formatMoneyWithCents(kept, currency);
  if (shown.ended) return { ...shown, message: `${shown.message}\n\n${staysOwed(sum)}` };
  const account = draft.accountLabel?.split(' · ').at(-1) ?? '';
  const order = `toa ${currency} ${kept} ${account} maelezo makato ya benki`;
  const closed = whole ? (isClosed || kept >= rest) && 'Invoice inafungwa yote.' : PAID_IN_FULL;
  const told =
    rest > 0 && !whole
      ? `${staysOwed(sum)} ${OR_CLOSE}`
      : joinFilled([closed, `Makato ya ${sum} yaandike baada ya hii: "${order}".`], ' ');
  return { ...shown, message: `${told}\n\n${shown.message}` };
}
