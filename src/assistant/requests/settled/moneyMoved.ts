import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import type { Meaning } from '../meanings';
import { ASKS, type Settling, saysAny, saysOnly } from './settling';

const OF_MONEY: readonly Meaning[] = ['money', 'cash', 'banks', 'that', ...ASKS];

/** "Cash in today", and no "cash in the bank". */
const movedBy = (way: string) =>
  new RegExp(
    String.raw`\b(?:cash|money)\s+${way}(?=\W*$|\s+(?:so far|today|yesterday|this|last|for|from|since|on|leo|jana|wiki|mwezi)\b)`,
    'i',
  );

/** "Which routes bring in the most?", "which destination earns us most?", "safari za wapi zinalipa zaidi?" */
const WAYS = /\b(?:routes?|destinations?|safari za wapi)\b/i;
const EARNED: readonly Meaning[] = ['income', 'received', 'pay'];

/** Money that came in, went out, or moved between accounts. */
export const OF_MONEY_MOVED: readonly Settling[] = [
  // "Agent gani anachukua hela nyingi?": money lasts for no days, it is paid to him.
  { written: /chuku/i, isSo: (says) => says.has('lasts') && says.has('money'), drops: 'lasts', adds: 'paidOut' },
  // "Agent gani anachukua zaidi?": nor does he.
  { written: /chuku/i, isSo: (says) => says.has('lasts') && says.has('suppliers'), drops: 'lasts', adds: 'took' },
  // "Nani alipewa topup jana?"
  { written: /./, isSo: (says) => says.has('topUps'), drops: 'took' },
  // "Route gani inalipa vizuri?"
  {
    written: /\b(?:i|li|ya|zi)\p{L}*lipa\s+(?:vizuri|sana)\b|\bpays?\s+(?:us\s+)?well\b/iu,
    isSo: (says) => saysAny(says, ['trips', 'ways', 'trucks']) && saysAny(says, EARNED),
    adds: 'most',
  },
  // "Gari gani inalipa vizuri?": what it costs counts, too.
  {
    written: /\b(?:i|li|ya|zi)\p{L}*lipa\s+vizuri\b/iu,
    isSo: (says) => says.has('trucks') && says.has('income'),
    drops: 'income',
    adds: 'profit',
  },
  // What is earned on the same way is one sum, and none of each trip.
  {
    written: WAYS,
    isSo: (says) => saysAny(says, [...EARNED, 'expenses']) && saysAny(says, ['most', 'least', 'each']),
    adds: 'ways',
  },
  ...(['trips', 'goingTo', 'where', 'received', 'pay'] as const).map(
    (drops): Settling => ({ written: WAYS, isSo: (says) => says.has('ways'), drops }),
  ),
  {
    written: WAYS,
    isSo: (says) => says.has('ways') && !saysAny(says, ['expenses', ...COST_TYPES]),
    adds: 'income',
  },
  // "Tumepata ngapi, tumetumia ngapi?"
  {
    written: /\btu(?:li|me)pata\s+(?:\w*ngapi|kiasi|shilingi|dola|pesa|hela)\b/i,
    isSo: (says) => !saysAny(says, ['invoices', 'trips', 'orders', 'customers', 'trucks', 'profit']),
    adds: 'received',
  },
  // "Nani ameingiza expense hii?": he has written it down, and earned nothing, unless "nani ameingiza zaidi?"
  {
    written: /(?<!\p{L})(?:ka|a(?:li|me)(?:ye)?)\p{L}{0,2}ingiza(?!\p{L})/iu,
    isSo: (says) =>
      says.has('income') &&
      (saysAny(says, ['expenses', 'invoices', 'orders', 'trips', 'payments']) ||
        (says.has('who') && !says.has('most'))),
    drops: 'income',
  },
  // "Jana tumeitolea hela ngapi?": what was spent on it, and no paper that was made.
  {
    written: /\b(?:tu|ni)(?:me|li)(?:i|zi|ya)to(?:a|lea)\b/i,
    isSo: (says) => says.has('made') && says.has('money'),
    drops: 'made',
    adds: 'expenses',
  },
  // "Biggest one in?", "the last payment out?"
  ...(['in', 'out'] as const).map(
    (way): Settling => ({
      written: new RegExp(String.raw`\b(?:ones?|amounts?|payments?|sums?)\s+${way}\W*$`, 'i'),
      isSo: (says) => saysAny(says, ['most', 'least', 'last']),
      adds: way === 'in' ? 'received' : 'wentOut',
    }),
  ),
  ...(['cash', 'money'] as const).flatMap((drops): readonly Settling[] => [
    { written: movedBy('in'), isSo: (says) => says.has(drops), drops, adds: 'received' },
    { written: movedBy('out'), isSo: (says) => says.has(drops), drops, adds: 'wentOut' },
    // "Money in QIM collections this month" came in then.
    {
      written:
        /^\W*(?:cash|money) in (?!(?:the|our|all|my|each|hand|banks?)\b).*\b(?:today|yesterday|this|last) ?(?:week|month|year)?\W*$/i,
      isSo: (says) => saysOnly(says, [drops, 'banks']),
      drops,
      adds: 'received',
    },
  ]),
  // "Tuliwatolea wamiliki shilingi ngapi?", "tumetoa kiasi gani kwa wenye magari?", but "tuliwatolea invoice"
  {
    written:
      /\btu(?:li|me(?:sha)?)(?:(?:m|wa)tole(?:a|sha)|toa\b.*\bkwa\s+(?:wenye|wamiliki|owners?|madereva|drivers?))\b/i,
    isSo: (says) => says.has('made') && !saysAny(says, ['invoices', 'orders', 'noInvoice']),
    drops: 'made',
    adds: 'paidOut',
  },
  // "Bili tulizowapa Safina"
  {
    written: /\btu(?:li|me)\p{L}*(?:wa|m)(?:pa|pelekea|letea|tumia)\b|\bwe (?:gave|sent|handed)\b/iu,
    isSo: (says) => says.has('invoices') && !says.has('suppliers') && !says.has('money'),
    drops: 'paidOut',
    adds: 'made',
  },
  // "Gari ilikusanya invoice za shilingi ngapi?": what was billed for it, paid or not
  {
    written: /\b(?:i|zi|li|ya)(?:me(?:sha)?|li|na)(?:kusanya|ingiza|leta|zalisha)\s+(?:invoice|ankara|bili)/i,
    isSo: (says) => says.has('received'),
    drops: 'received',
  },
  // "Leo tumetoa shilingi ngapi?" is money that went out, and "tulipokea na kulipa ngapi?" asks for both ways.
  {
    written: /\btu(?:me|li)toa\s+(?:(?:shilingi|pesa|hela|fedha|dola)\b|\w*ngapi\b|kiasi\b)/i,
    isSo: (says) => saysOnly(says, ['made', 'received', ...OF_MONEY]),
    drops: 'made',
    adds: 'wentOut',
  },
  // "Tulipowalipa Gurudumu mara ya mwisho tulitoa ngapi?"
  { written: /\btu(?:me|li)toa\b/i, isSo: (says) => says.has('made') && says.has('paidOut'), drops: 'made' },
  {
    written: /./,
    isSo: (says) => says.has('received') && says.has('paidOut') && saysOnly(says, ['received', 'paidOut', ...OF_MONEY]),
    drops: 'paidOut',
    adds: 'wentOut',
  },
  // "Hela ya invoice haijaingia", "hela ambazo hatujapata": no truck is awaited.
  {
    written: /\bha\p{L}+ja(?:ingia|(?:i|zi)?pata)\b/iu,
    isSo: (says) => says.has('notArrived') && saysAny(says, ['money', 'payments', 'cash']),
    drops: 'notArrived',
    adds: 'owed',
  },
  // "Mishahara ya Desemba imetoka?"
  { written: /./, isSo: (says) => says.has('salaries') && says.has('wentOut'), drops: 'wentOut', adds: 'paid' },
  // "Hela ya tairi ilifika benki?": money that arrives comes in.
  {
    written:
      /\b(?:pesa|hela|fedha|malipo|money|payments?)\b.*(?:\b(?:i|zi|ya)(?:li|me(?:sha)?)(?:[yz]o)?fika\b|\barrived?\b)/i,
    isSo: (says) => says.has('arrived') && saysAny(says, ['money', 'payments']) && !saysAny(says, ['trucks', 'trips']),
    drops: 'arrived',
    adds: 'received',
  },
  // "Pesa ya tairi inawekwa benki. Ile ya mwisho ilikuwa ngapi?": the last of what the message itself speaks of.
  {
    written: /\bile\s+ya\s+mwisho\b|\bthe last one\b/i,
    isSo: (says) => says.has('money') && saysAny(says, ['received', 'income', 'paidOut', 'wentOut']),
    drops: 'that',
  },
  // "Tumeingiza malipo ya invoice ngapi?" asks for payments, and "transfers made today" for transfers.
  {
    written: /./,
    isSo: (says) =>
      says.has('payments') && says.has('invoices') && !saysAny(says, ['open', 'unpaid', 'owing', 'paidOut', 'owed']),
    drops: 'made',
    adds: 'received',
  },
  { written: /./, isSo: (says) => says.has('transfers') && says.has('made'), drops: 'made' },
  // "What did Mariam withdraw?"
  { written: /\bdid\b.*\bwithdraw\b/i, isSo: (says) => says.has('withdrawals'), drops: 'withdrawals', adds: 'took' },
  // "Tulihamisha dola ngapi kwenda shilingi?" lay in our own accounts: suppliers have shillings only.
  {
    written: /\b(?:dola|dollars?|usd)\b.*\b(?:shilingi|shillings|tzs|tsh)\b/i,
    isSo: (says) => says.has('transfers'),
    drops: 'goingTo',
    adds: 'banks',
  },
  // "Tumeongeza gari ngapi?": nobody's funds were filled.
  {
    written: /\btu(?:li|me)\w*ongez/i,
    isSo: (says) =>
      says.has('topUps') && saysAny(says, ['customers', 'trucks', 'trailers', 'drivers', 'staff', 'owners']),
    drops: 'topUps',
    adds: 'other',
  },
  // "Tulipo-top up mara ya mwisho tuliweka ngapi?"
  { written: /./, isSo: (says) => says.has('topUps') && says.has('received'), drops: 'received' },
  // "The number of our dollar account"
  {
    written: /\bnumber of (?:the |our |your )?[^,.;?]*\baccount\b/i,
    isSo: (says) => says.has('banks') && saysOnly(says, ['banks', 'count', 'that']),
    drops: 'count',
    adds: 'contact',
  },
  // "Topup za Gurudumu", but "topup Gurudumu"
  { written: /\btop-?\s?ups?\s+(?:za|zote)\b/i, isSo: (says) => says.has('topUps'), adds: 'which' },
  // "Ilitoa ngapi, na zilienda wapi?": each line tells for whom it was.
  {
    written: /\bz?i(?:li|me)(?:kw)?enda wapi\b/i,
    isSo: (says) => says.has('where') && saysAny(says, ['wentOut', 'paidOut', 'withdrawals', 'money', 'payments']),
    drops: 'where',
    adds: 'which',
  },
  // "Tuliwaongezea lini?" asks for the last time.
  {
    written: /\btu(?:li|me)\w+ lini\b/i,
    isSo: (says) => says.has('when') && saysAny(says, ['topUps', 'paidOut']),
    adds: 'last',
  },
  // "How much went to Mkuki this month?", "how much has gone from operations to the truck owners?"
  {
    written:
      /\b(?:how much|what|sum|total|amount|money)\b[^,.?]*\b(?:went|gone|goes)\s+(?:(?:out|from)\b[^,.?]*\s)?to\b/i,
    isSo: (says) => saysOnly(says, ['amount', 'which', 'money', 'owners', 'suppliers', 'goingTo']),
    adds: 'paidOut',
  },
  // "How much did we get from Kopa Ridge today?"
  {
    written: /\bwe (?:get|got|gotten)\b[^,.?]*\bfrom\b/i,
    isSo: (says) =>
      saysOnly(says, ['money', 'invoices', 'customers', 'banks', ...ASKS]) && saysAny(says, ['amount', 'money']),
    adds: 'received',
  },
  { written: /\bwill\b.*\bpay\b/i, isSo: (says) => says.has('pay'), drops: 'pay', adds: 'willPay' },
  // "Ile 18m ya truck owners imepita?" asks how it stands at the bank.
  {
    written: /\b(?:i|zi)me(?:sha)?pita\W*$/i,
    isSo: (says) => saysOnly(says, ['owners', 'suppliers', 'customers', 'that', 'money', 'banks', 'payments']),
    adds: 'movements',
  },
];
