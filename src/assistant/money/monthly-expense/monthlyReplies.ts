import { yesTakesPlate } from '@/assistant/money/names/trucks';
import { deniesMoney } from '@/assistant/money/talk/names-notes/wrongFields';
import { monthIn, withoutMonth } from '@/assistant/reading/amounts-days/months';
import { readShillings } from '@/assistant/reading/amounts-days/readReplyAmount';
import { readReplyDate } from '@/assistant/reading/amounts-days/readReplyDate';
import { leavesOneOut } from '@/assistant/reading/left-out/leavesOut';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import type { Turn } from '../../turn/turn';
import type { OwnReply } from '../moneyKind';
import { asMuchAsIn } from './asMuchAsIn';
import { namesItsFunds, payerIn } from './costPayers';
import { withCostsOfTrucks, withOwnPayment, withoutCosts } from './fewerCosts';
import { mergeMonthlyExpenseFromText } from './fillMonthly';
import { type MonthlyExpenseDraft, paymentsTotal, paysSeveral } from './monthlyDraft';
import { sharesTold, splitChanged, totalTold } from './splitReplies';
import { oneTruckChanged, trucksJoined, trucksReplaced, trucksTold } from './truckReplies';

type Draft = MonthlyExpenseDraft;
/** Null where a reply says nothing of the kind. */
type ReadsReply = (draft: Draft, turn: Turn) => OwnReply<Draft> | null | Promise<OwnReply<Draft> | null>;

/** "Ni kwa miezi miwili", "for 3 months" */
const SEVERAL_MONTHS =
  /\bmiezi\s+(?:\d|yote|miwili|mitatu|minne|mitano|sita)|\b(?:\d+|two|three|four|five|six)\s+months\b/i;
const oneMonth = ({ month }: Draft) =>
  `Gharama hurekodiwa mwezi mmoja mmoja: hii ni ya mwezi ${month} tu, sijabadilisha kitu. Ya mwezi mwingine iandike baada ya hii.`;

/** Nobody knows how much of it is for which truck. */
const whichPayment = ({ payments = [] }: Draft) =>
  `Hapa zinalipwa gharama ${payments.length}: kiasi hicho ni cha ipi? Andika na lori lake, mfano "ya ${payments[0]?.plate} iwe …". Andika ndio kuona muhtasari tena.`;

const whichOut = ({ payments = [] }: Draft) =>
  `Ipi iachwe? Andika lori lake, mfano "toa ${payments[0]?.plate}". Andika ndio kuona muhtasari tena.`;

const PAYS_ALL =
  /^(?:(?:basi|sawa|ok|ndio)\s+)*(?:(?:tu)?lip[ae]\s+|pay\s+)?(?:zote(?: (?:mbili|tatu))?|both(?: of them)?|them (?:all|both)|all of them)\W*$/i;
const WHICH_OTHERS =
  'Hapa kuna gharama moja tu. Taja magari ya nyingine, mfano "na T 125 DEF pia". Andika ndio kuona muhtasari tena.';

/** "Bado hatujalipa" asks nobody to wait: the cost is booked as it is owed. */
const NOT_PAID =
  /^(?:bado\s+)?(?:ha\p{L}*ja\p{L}*lip\p{L}+|(?:it['’]?s\s+|it is\s+)?not (?:yet )?paid|unpaid)(?:\s+(?:bado|yet))?\W*$/iu;

/** "Ya oktoba", "no, the September one": another cost than the one that is paid, and no note of it. */
const namesOtherMonth = (words: string, paid: number) =>
  ![null, paid].includes(monthIn(words)) &&
  readReplyDate(words) === null &&
  /^(?:(?:hapana|no|ni|ile|hiyo|iwe|[yz]a|for|of|the|it['’]?s|one|kwanza|tu)(?:[\s,.;]+|$)|[\s,.;]+)*$/i.test(
    withoutMonth(words),
  );

/** A yes takes the plate that was proposed. */
const plateTaken: ReadsReply = (draft, { words }) =>
  yesTakesPlate(draft) && readAnswer(words) === 'yes' ? { draft: mergeMonthlyExpenseFromText(draft, '1') } : null;

const paidFromFunds: ReadsReply = (draft, { words }) =>
  namesItsFunds(draft, words)
    ? { draft: { ...draft, accountLabel: undefined, accountId: undefined, isFromFunds: true } }
    : null;

const leftOwed: ReadsReply = (draft, { words }) => {
  if (draft.mode !== 'create' || !NOT_PAID.test(words)) return null;
  const owed = { ...draft, accountLabel: undefined, accountId: undefined, isFromFunds: undefined };
  return { draft: owed, note: 'Sawa, itaandikwa kama deni.' };
};

const paidFromAccount: ReadsReply = async (draft, turn) => {
  const account = draft.mode === 'edit' || deniesMoney(turn.words) ? '' : await payerIn(draft, turn);
  if (!account) return null;
  const said = draft.mode === 'pay' ? mergeMonthlyExpenseFromText(draft, turn.words) : draft;
  const { supplierLabel, supplierId } = draft;
  return { draft: { ...said, supplierLabel, supplierId, accountLabel: account, accountId: undefined } };
};

const otherMonthPaid: ReadsReply = (draft, { words }) =>
  draft.mode === 'pay' && draft.expense && namesOtherMonth(words, draft.expense.month)
    ? { draft: mergeMonthlyExpenseFromText(draft, words) }
    : null;

const severalMonths: ReadsReply = (draft, { words }) =>
  draft.mode === 'create' && SEVERAL_MONTHS.test(readNote(words).rest) ? { draft, note: oneMonth(draft) } : null;

/** "Lipa zote" below others that were asked about */
const othersPaid: ReadsReply = (draft, { words, session }) =>
  draft.expense && session.isSummaryPast && PAYS_ALL.test(words) ? { draft, message: WHICH_OTHERS } : null;

/** What a reply changes where several costs are paid. */
const onePaymentChanged: ReadsReply = (draft, { words }) => {
  const changed = paysSeveral(draft) ? withOwnPayment(draft, words) : null;
  return changed && { draft: changed };
};

const paymentsChanged: ReadsReply = async (draft, turn) => {
  if (!paysSeveral(draft)) return null;
  const { amount } = readShillings(readNote(turn.words).rest);
  if (amount && amount !== paymentsTotal(draft.payments ?? []) && platesIn(turn.words).length === 0) {
    return { draft, message: whichPayment(draft) };
  }
  const fewer = await withoutCosts(draft, turn);
  return fewer ?? (leavesOneOut(turn.words) ? { draft, message: whichOut(draft) } : null);
};

/** The first that finds its own takes the reply: a truck that replaces another is looked for before one that joins. */
const READERS: readonly ReadsReply[] = [
  ...[plateTaken, paidFromFunds, leftOwed, paidFromAccount, otherMonthPaid, asMuchAsIn, severalMonths],
  ...[trucksReplaced, sharesTold, trucksJoined],
  ...[othersPaid, onePaymentChanged, withCostsOfTrucks],
  ...[trucksTold, totalTold, paymentsChanged, oneTruckChanged, splitChanged],
];

/** What a reply says in words that only such costs know: who carries them, who pays, which of them are paid. */
export async function ownReply(draft: Draft, turn: Turn): Promise<OwnReply<Draft> | null> {
  for (const read of READERS) {
    const reply = await read(draft, turn);
    if (reply) return reply;
  }
  return null;
}
