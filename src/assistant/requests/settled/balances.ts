import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { ASKS, type Settling, saysAny, saysOnly } from './settling';

export const LIES_WITH_THEM = /\bsalio\b[^,.;?]*\bkwa(?:o|ke)\b|\bbalance\b[^,.;?]*\bwith (?:them|him|her)\b/i;

/** What lies in accounts, what is left, and what banks take for it. */
export const OF_BALANCES: readonly Settling[] = [
  // "Orodha ya garage na maduka ya spea": they are those who sell and mend.
  {
    written: /\b(?:orodha|list|majina|names?)\b.*\b(?:ma?duka|garages?|gereji|shops?|vituo)\b/i,
    isSo: (says) => saysAny(says, COST_TYPES) && saysOnly(says, ['stock', ...COST_TYPES, ...ASKS]),
    adds: 'suppliers',
  },
  // "Hali ya akaunti zote", "how are the accounts doing?": what lies there
  ...([{ drops: 'report' }, { adds: 'balance' }] as const).map(
    (change): Settling => ({
      written: /\b(?:hali|status|[zi]i?[kp]oje|how(?:['’]?s| is| are))\b/i,
      isSo: (says) => says.has('banks') && saysOnly(says, ['banks', 'report', 'balance', ...ASKS]),
      ...change,
    }),
  ),
  // "Hela zetu zilizobaki kwenye sheli zote": stations sell diesel.
  {
    written: /\b(?:sheli|vituo|(?:fuel |petrol |filling )?stations?)\b/i,
    isSo: (says) => says.has('suppliers') && saysAny(says, ['balance', 'money']),
    adds: 'diesel',
  },
  // "Tuna pesa ngapi kwa wauza mafuta wote?", "bado wana pesa zetu kiasi gani?": it lies with them.
  {
    written:
      /\b(?:tuna|wana|ana)\s+(?:pesa|hela|fedha)\b|\b(?:hold|keep|have)(?:ing)?\b[^,.?]*\b(?:for us|of ours|of our money)\b/i,
    isSo: (says) => says.has('suppliers') && !saysAny(says, ['owing', 'unpaid', 'expenses', 'balance']),
    adds: 'balance',
  },
  // "Wametuletea bill ya matengenezo, tuna salio gani kwao?": what lies with them pays for anything.
  ...COST_TYPES.map(
    (drops): Settling => ({
      written: LIES_WITH_THEM,
      isSo: (says) => says.has('balance') && says.has(drops) && !saysAny(says, ['paid', 'unpaid', 'expenses']),
      drops,
    }),
  ),
  // "What do we still hold with each station?": what lies with those who supply us.
  ...(['balance', 'suppliers'] as const).map(
    (adds): Settling => ({
      written: /\bwe\s+(?:still\s+)?(?:hold|have(?:\s+left)?)\s+with\s+(?:each|every|all)\b/i,
      isSo: (says) => saysOnly(says, ['each', 'balance', 'suppliers', 'diesel', ...ASKS]),
      adds,
    }),
  ),
  // "How much usd do we have in total?": as much as the accounts hold.
  {
    written: /\bhow (?:much|many) (?:usd|tzs|tsh|dollars?|shillings?) (?:do|have) we (?:have|got)\b/i,
    isSo: (says) => saysOnly(says, ASKS),
    adds: 'balance',
  },
  // "How many invoices did we send in November?" speaks of no money that went out.
  {
    written: /\b(?:sen[dt]|tu(?:li|me)(?:wa)?tum[ai]a?)\b/i,
    isSo: (says) => says.has('paidOut') && saysOnly(says, ['invoices', 'paidOut', 'customers', ...ASKS]),
    drops: 'paidOut',
  },
  // "How much have we billed Karanga?"
  {
    written: /\bbilled\b/i,
    isSo: (says) => says.has('made') && saysOnly(says, ['made', 'debt', 'balance', 'paid', 'unpaid', ...ASKS]),
    drops: 'made',
    adds: 'invoices',
  },
  // "Total invoiced and balance": of all that was billed, the list tells what is open.
  ...(['balance', 'debt'] as const).map(
    (drops): Settling => ({
      written: /\b(?:invoiced|billed|charged)\b.*\b(?:balance|outstanding)\b/i,
      isSo: (says) => says.has('invoices') && saysOnly(says, ['invoices', drops, ...ASKS]),
      drops,
    }),
  ),
  // "How much can I still spend from operations?"
  {
    written: /\bcan (?:i|we)(?: still)? (?:spend|use)\b|\b(?:na|tuna|nina)weza (?:bado )?kutumia\b/i,
    isSo: (says) => says.has('expenses') && saysOnly(says, ['expenses', 'banks', 'money', ...ASKS]),
    drops: 'expenses',
    adds: 'balance',
  },
  // "Who of the suppliers is sitting on most of our cash?", "pesa yetu imelala kwa supplier yupi?"
  ...(['cash', 'money'] as const).map(
    (drops): Settling => ({
      written: /\bsit(?:s|ting) on\b|\b(?:i|zi)melala\b/i,
      isSo: (says) => says.has('suppliers') && says.has(drops),
      drops,
      adds: 'balance',
    }),
  ),
  // "Cash in shillings and dollars", "cash without the salary account": the tills hold neither.
  ...([{ adds: 'banks' }, { adds: 'balance' }, { drops: 'cash' }] as const).map(
    (change): Settling => ({
      written: /\b(?:dola|dollars?|usd)\b|\b(?:salary|salaries|mishahara)\b|\bcash position\b/i,
      isSo: (says) => says.has('cash') && saysOnly(says, ['cash', 'money', 'banks', 'balance', 'that', ...ASKS]),
      ...change,
    }),
  ),
  // "Available balance"
  { written: /./, isSo: (says) => says.has('free') && says.has('balance'), drops: 'free' },
  // "How much do we have available with them?"
  ...(['adds', 'drops'] as const).map(
    (change): Settling => ({
      written: /\bhow much\b.*\bavailable\b|\bavailable with\b/i,
      isSo: (says) => says.has('free') && saysOnly(says, ['free', 'balance', 'money', 'that', ...ASKS]),
      [change]: change === 'adds' ? 'balance' : 'free',
    }),
  ),
  // "Which supplier accounts are running low?": the company's own accounts lie with banks.
  {
    written: /\bsuppliers?(?:['’]s?)? accounts?\b|\b(?:akaunti|accounts?) (?:za|ya) suppliers?\b/i,
    isSo: (says) => says.has('suppliers') && says.has('banks'),
    drops: 'banks',
    adds: 'balance',
  },
  // "Hela yetu kwa supplier yupi inakaribia kuisha?": money runs low, and never expires.
  ...(['closed', 'expiring'] as const).map(
    (drops): Settling => ({
      written: /\b\w*karib(?:i\w*|u) ku?w?isha\b|\b(?:almost|nearly) (?:finished|over|gone)\b|\brunning out\b/i,
      isSo: (says) => saysAny(says, ['money', 'balance']) && says.has(drops),
      drops,
      adds: 'least',
    }),
  ),
  // "Pesa yetu kwao imeisha au bado ipo?"
  {
    written: /\b(?:i|zi)me(?:sha|isha|kwisha)\b/i,
    isSo: (says) =>
      says.has('expired') &&
      saysAny(says, ['money', 'cash']) &&
      saysOnly(says, ['expired', 'money', 'cash', 'suppliers', 'banks', 'that', ...ASKS]),
    drops: 'expired',
    adds: 'balance',
  },
  // "Matumizi yake yalifika wapi?"
  {
    written: /fika wapi\b/i,
    isSo: (says) => says.has('where') && saysAny(says, ['expenses', 'personal', 'debt', 'income', 'salaries']),
    drops: 'where',
    adds: 'amount',
  },
  // "Tuliongeza salio lini?"
  { written: /\btu(?:li|me)\p{L}*ongez/iu, isSo: (says) => says.has('topUps'), drops: 'balance' },
  // "Tulizowawekea Rusumo, zimebaki ngapi?"
  {
    written: /\b\p{L}*baki\p{L}*|\bleft\b/iu,
    isSo: (says) => says.has('balance') && says.has('topUps'),
    drops: 'topUps',
  },
  // "Benki zimetukata ngapi?"
  {
    written: /\b(?:wa|zi|i)(?:me|li|na)(?:tu)?kata\b/i,
    isSo: (says) => says.has('expired') && says.has('banks'),
    drops: 'expired',
    adds: 'fees',
  },
  // "Selcom wamekata ada ngapi?"
  { written: /./, isSo: (says) => says.has('expired') && says.has('fees'), drops: 'expired' },
  // "Gari liliingiza ngapi, likatumia ngapi na likabaki na ngapi?": trucks keep no money, and are left with a profit.
  {
    written: /\b(?:li|ya)(?:li|ka|me|na)?baki\p{L}* na\b/iu,
    isSo: (says) =>
      says.has('balance') && saysOnly(says, ['balance', 'trucks', 'income', 'expenses', 'that', 'money', ...ASKS]),
    adds: 'profit',
  },
  {
    written: /\btu(?:li|ka|me)?baki\p{L}* na\b|\bwhat(?:['’]?s| is| was) left\b/iu,
    isSo: (says) => says.has('expenses') && saysAny(says, ['income', 'received']),
    drops: 'received',
    adds: 'profit',
  },
  // "Safari yake ya sasa, tukitoa gharama tunabaki na ngapi?"
  {
    written: /\btu(?:na|ta|li|me)?baki\p{L}* na\b/iu,
    isSo: (says) => says.has('expenses') && saysAny(says, ['thisTrip', 'trips']),
    adds: 'profit',
  },
  // "Imebaki faida ngapi?", "baada ya gharama inatuachia ngapi mkononi?"
  ...(['balance', 'cash'] as const).map(
    (drops): Settling => ({ written: /./, isSo: (says) => says.has('profit') && says.has(drops), drops }),
  ),
  // "Tumeingiza faida ngapi?": the verb says no more than that there is one.
  ...(['received', 'income', 'made'] as const).map(
    (drops): Settling => ({
      written: /\b(?:tu|wa|i|li|zi|ya)(?:li|me|na)\p{L}+\s+(?:faida|hasara)\b/iu,
      isSo: (says) => saysAny(says, ['profit', 'loss']),
      drops,
    }),
  ),
  // "What profit does the trip leave?"
  { written: /\bleaves?\b/i, isSo: (says) => says.has('profit'), drops: 'leave' },
  // "School fees za owners" are no charges.
  {
    written: /\b(?:school|shule(?:ni)?)\b/i,
    isSo: (says) => says.has('fees') && saysOnly(says, ['fees', 'owners', 'took', 'expenses', 'most', 'each', ...ASKS]),
    drops: 'fees',
    adds: 'personal',
  },
  // "Ada ya kutoa pesa": nothing shall be handed out.
  { written: /\bkutoa (?:pesa|hela|fedha)\b/i, isSo: (says) => says.has('fees'), drops: 'file' },
  // "Bank charges": what Selcom takes is none.
  { written: /\b(?:banks?|benki)\b/i, isSo: (says) => says.has('fees'), adds: 'banks' },
  // "Makato ya bank" are its fees.
  { written: /./, isSo: (says) => says.has('deducted') && says.has('banks'), drops: 'deducted', adds: 'fees' },
  // "Charges kiasi gani kwa mwezi?": of each month
  {
    written: /\bkwa mwezi\b(?!\s+(?:huu|uliopita|ujao|wa\b|\d))/i,
    isSo: (says) =>
      saysAny(says, ['fees', 'expenses', 'received', ...COST_TYPES]) && !saysAny(says, ['deducted', 'loans']),
    adds: 'months',
  },
];
