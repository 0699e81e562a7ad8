import { canAccessModule, moduleTitle } from '@/assistant/actions/moduleAccess';
import type { SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import type { Turn } from '@/assistant/turn/turn';
import { formatMoneyWithCents, formatWithCents } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { dollarsWithWorth } from '@/records/documents/amounts/exchangedMoney';
import { classifyDocumentText } from '@/records/documents/classifyDocument';
import { type DocumentKind, isTrailerPaper } from '@/records/documents/documentIntake';
import { type PaperKind, paperIs, paperStateOf } from '@/records/documents/payment-proof/paperState';
import { isOwnReceipt } from '@/records/documents/payment-proof/paperTitle';
import { paymentOnPaper } from '@/records/documents/payment-proof/paymentOnPaper';
import { reasonOfFailure } from '@/records/documents/payment-proof/paymentState';
import { licenceOn } from '@/records/documents/receipts/boughtOnReceipt';
import { extractSlipAmount } from '@/records/documents/slips/slipAmounts';
import { factsOfSlip } from '@/records/documents/slips/slipsInText';
import { isTakenBack, takesBack } from '@/records/documents/slips/takenBack';
import { isYellowCard } from '@/records/documents/truck-papers/cardCover';
import { formatPlateForDisplay } from '@/records/trucks/plates';

type Slips = readonly SlipBatchItem[];

/** What a paper is instead of a payment, and what its user can do. */
interface NoPayment {
  readonly told: readonly string[];
  /** Where it belongs */
  readonly moduleId?: string;
  /** It may have been paid all the same, if its user says so. */
  readonly mayBePaid?: true;
  /** What he says where it is wrong */
  readonly chip?: string;
}

const NOT_DONE: Readonly<Partial<Record<PaperKind, readonly [payment: string, whatNext: string]>>> = {
  failed: ['yameshindikana, hakuna pesa iliyolipwa', 'Yakilipwa tena, pakia slip yake'],
  back: ['yamerudishwa, pesa haikumfikia mpokeaji', 'Yakilipwa tena, pakia slip yake'],
  waiting: [
    'bado hayajathibitika',
    'Angalia kwanza kama pesa imetoka, usije ukalipa mara mbili. Yakikamilika, pakia slip yake',
  ],
};

/** Whoever waits for money of others pays nothing twice. */
const NOT_COME =
  'Ni pesa ya kuingia kwetu: hakikisha imefika kwenye akaunti kabla ya kuiandika. Ikifika, pakia slip yake';

/** It has failed, came back or waits. */
export function wasNeverPaid({ hints }: SlipBatchItem): boolean {
  const { is } = paperStateOf(hints.rawText ?? '') ?? {};
  return is !== undefined && NOT_DONE[is] !== undefined;
}

const NO_RECEIPTS: Readonly<Partial<Record<PaperKind, readonly [paper: string, whatNext: string]>>> = {
  offer: ['bei, oda au makadirio tu, si risiti: haionyeshi malipo', 'Ikilipwa, pakia risiti yake'],
  demand: ['ankara ya kulipia, si risiti: haionyeshi kuwa imelipwa', ''],
  request: [
    'ombi la malipo: halionyeshi wazi kama benki imeshalipa',
    'Kama imelipwa, andika ilikuwa ya nini, mfano "supplier topup"',
  ],
  cover: ['hati ya bima au leseni, si risiti: haithibitishi malipo', 'Pakia slip au risiti ya malipo'],
  identity: ['kitambulisho au leseni ya mtu, si risiti', 'Pakia risiti ya kilicholipwa'],
  statement: ['statement ya akaunti, si slip ya malipo mamoja', 'Ipakie kama "Bank statement" au "Supplier statement"'],
  credit: [
    'credit note: supplier anaturudishia pesa, hakuna tulicholipa',
    'Kuiweka kwenye salio lake andika "ongeza salio", jina lake na kiasi',
  ],
};

/** The only day on a bill that is still to come is the last on which it may be paid. */
function lastDayOf({ rawText = '' }: SlipBatchItem['hints']): string {
  const [last, another] = new Set(dayPlacesIn(rawText).flatMap(({ day }) => (day > businessDay() ? day : [])));
  return last && !another ? `Mwisho wa kulipa ni ${last}. ` : '';
}

/** The books have debts of trucks, and none of the office. */
const afterDemand = ({ truckPlate, amount, amountsFound: [found] = [] }: SlipBatchItem['hints']) =>
  truckPlate
    ? 'Ikilipwa, pakia risiti yake. Kuiweka kama deni la gari, andika "ni deni"'
    : `Deni la ofisi haliandikwi hapa. Ikilipwa, pakia risiti yake, au andika "toa ${amount ?? found ?? '…'} petty cash"`;

const OF_MONEY: readonly DocumentKind[] = [
  'balance_transfer',
  'personal_expense',
  'invoice',
  'transaction_receipt',
  'uncertain',
];

/** Its insurance, licence or card, and no paper of a payment alone */
export function isTruckPaper({ rawText = '' }: SlipBatchItem['hints']): boolean {
  return !OF_MONEY.includes(classifyDocumentText(rawText).kind);
}

const SHOWN_OF_PAPER = 80;

function factsOf({ rawText = '', beneficiary }: SlipBatchItem['hints']): string {
  const { amount, amountsFound: [found, another] = [], currency } = extractSlipAmount(rawText);
  const money = amount ?? (another ? undefined : found);
  const payee = beneficiary ? ` kwa ${beneficiary}` : '';
  return money ? `, ${formatMoneyWithCents(money, currency)}${payee}` : '';
}

/** "USD 4,000 = TZS 10,380,000 (rate 2,595)": one account has lost the dollars, and the other has got the shillings. */
function exchangeOn({ rawText = '', amount, amountsFound = [] }: SlipBatchItem['hints']): string {
  const [dollars = 0, shillings = 0] = dollarsWithWorth(rawText) ?? [];
  const mayBePaid = amount ? [amount] : amountsFound;
  if (!mayBePaid.some((each) => each === dollars || each === shillings)) return '';
  const rate = formatWithCents(shillings / dollars);
  return `${formatMoneyWithCents(dollars, 'USD')} = ${formatMoneyWithCents(shillings)} (rate ${rate})`;
}

/** What its user writes down elsewhere: an account pays for its transfers, too. */
export function factsToWrite(hints: SlipBatchItem['hints']): string {
  const { charges, currency } = hints;
  const exchange = exchangeOn(hints);
  const fee = charges ? `ada ${formatMoneyWithCents(charges, currency)}` : '';
  return [exchange, factsOfSlip(exchange ? { ...hints, amount: undefined } : hints), fee].filter(Boolean).join(' · ');
}

/** What a cover insures, or a load weighs, is no payment. */
function namesNoPayment({ hints }: SlipBatchItem): boolean {
  return ['cover', 'goods'].includes(paperStateOf(hints.rawText ?? '')?.is ?? '');
}

/** "Details: SO-0118 balance", as photos show it; of a slip beside another one, they may lose the first letter. */
const STOCK_ORDER = /\bs[o0]{1,2}[- ]?(\d{3,})\b/i;
const EACH_STOCK_ORDER = /\b(?:s[o0]{1,2}[- ]?|[o0]-)(\d{3,})\b/gi;
const FOR_BALANCE = /\b(?:top-? ?up|salio|balance)\b/i;

/** Each once */
export function stockOrdersIn(text: string): readonly string[] {
  const numbers = STOCK_ORDER.test(text) ? [...text.matchAll(EACH_STOCK_ORDER)] : [];
  return [...new Set(numbers.map(([, number]) => `SO-${number}`))].sort();
}

export const stockOrdersOn = ({ hints }: SlipBatchItem) => stockOrdersIn(hints.rawText ?? '');

/** A bank or wallet has paid an order of parts, or its seller's receipt says so of one of the company's. */
export const paysStockOrder = (slip: SlipBatchItem) =>
  stockOrdersOn(slip).length > 0 &&
  (slip.from !== undefined ||
    (slip.isOfOrder === true && !slip.hints.truckPlate && paymentOnPaper(slip.hints.rawText ?? '').isPaid === true));

/** What a bank or wallet has paid for an order of parts is no topup, unless its user calls it so. */
function orderPaidBy(slip: SlipBatchItem, words: string): NoPayment | null {
  const { hints, from, into, isOrderInBooks } = slip;
  const orders = slip.order ? [slip.order] : stockOrdersOn(slip);
  // "Tumelipa hii leo", beside the invoice for it
  const isPaid = paysStockOrder(slip) || hints.beneficiary !== undefined || saysPaid(words);
  if (!isPaid && hints.isUnpaid && slip.isOfOrder)
    return {
      told: [
        `ni bili ya order ${orders.join(' na ')}, bado haijalipwa. Order ipo kwenye vitabu: usiiandike tena`,
        'Ikilipwa, pakia slip ya malipo',
      ],
      moduleId: 'order-payments',
      mayBePaid: true,
    };
  if (!isPaid || into || FOR_BALANCE.test(words) || orders.length === 0) return null;
  if (isOrderInBooks)
    return {
      told: [`malipo haya ya order ${orders.join()} yapo kwenye vitabu tayari, ${hints.date}: usiyaandike tena`],
    };
  const each = orders.length > 1 ? 'Ni slip mbili au zaidi: kila order ina malipo yake' : '';
  const facts = [from && `kutoka ${from}`, factsToWrite(hints)].filter(Boolean).join(' · ');
  return {
    told: [`ni malipo ya order ${orders.join(' na ')}`, each, `Ya kuandika: ${facts}`],
    moduleId: 'order-payments',
  };
}

/** Whoever asked for it would get it again, were it recorded as anything else. */
function requestPaidBy({ hints, from, request }: SlipBatchItem): NoPayment | null {
  const facts = [from && `kutoka ${from}`, factsToWrite(hints)].filter(Boolean).join(' · ');
  return request
    ? { told: [`ni malipo ya ombi ${request}`, `Ya kuandika: ${facts}`], moduleId: 'requests-approvals' }
    : null;
}

function noPaymentIn(
  { hints, from, into, closed, invoices = [], paidInvoice }: SlipBatchItem,
  isBack: boolean,
): NoPayment | null {
  if (paidInvoice) {
    const [open] = invoices.includes(paidInvoice) ? [paidInvoice] : invoices;
    const another = open ? `Kama ni malipo mengine, andika "lipa invoice ${open}"` : '';
    return {
      told: [
        `malipo haya ya invoice ${paidInvoice} yapo kwenye vitabu tayari, ${hints.date}: usiyaandike tena`,
        another,
      ],
      chip: open && `lipa invoice ${open}`,
    };
  }
  const { rawText = '' } = hints;
  const { is, says = '' } = isBack ? { is: 'back' as const } : (paperStateOf(rawText) ?? {});
  const [payment, ofOurs = ''] = (is && NOT_DONE[is]) ?? [];
  const next = is === 'waiting' && !from && (into || hints.isReceived) ? NOT_COME : ofOurs;
  if (from && into) {
    return {
      told: [
        `ni uhamisho kati ya akaunti za kampuni, kutoka ${from} kwenda ${into}`,
        payment ? `Malipo haya ${payment}` : '',
        `Ya kuandika${payment ? ' yakishafanyika' : ''}: ${factsToWrite(hints)}`,
      ],
      moduleId: 'cash-transfers',
    };
  }
  if (into && into === closed) {
    const [invoice = '…'] = invoices;
    return {
      told: [
        `yametumwa kwenye akaunti ya ${into}, ambayo imefungwa: huenda pesa haijafika`,
        `Hakikisha na benki. Ikifika kwenye akaunti nyingine, andika "lipa invoice ${invoice}" na jina la akaunti hiyo`,
      ],
    };
  }
  const quoted = says && `Imeandikwa "${says.slice(0, SHOWN_OF_PAPER)}"`;
  if (payment) {
    const reason = is === 'failed' ? reasonOfFailure(rawText) : undefined;
    const why = reason && !says.includes(reason) ? `Sababu: "${reason.slice(0, SHOWN_OF_PAPER)}"` : '';
    return { told: [`malipo haya ${payment}`, quoted, why, next] };
  }
  if (is === 'goods')
    return { told: ['ni hati ya mzigo, si risiti', quoted], moduleId: 'route-documents', mayBePaid: true };
  const paper = classifyDocumentText(rawText);
  // "Goods vehicle licence - receipt of fee, total paid 525,000", "premium receipt, received now" prove their own payment.
  const isReceipt = licenceOn(hints) !== '' || isOwnReceipt(rawText) || paymentOnPaper(rawText).isPaid === true;
  const provesCost = paperIs(rawText) === 'receipt' && isReceipt && hints.amount !== undefined;
  if (!OF_MONEY.includes(paper.kind) && !provesCost) {
    const [whose, moduleId] = isTrailerPaper(paper) ? ['trela', 'trailer-documents'] : ['lori', 'truck-documents'];
    const until = paper.expiryDate ? ` hadi ${paper.expiryDate}` : '';
    const label = isYellowCard(rawText) ? 'COMESA' : paper.label;
    const plate = hints.truckPlate ? ` ${formatPlateForDisplay(hints.truckPlate)}` : '';
    const told = `ni hati ya ${whose}${plate} (${label}${until}), si risiti: haithibitishi malipo`;
    return { told: [told, quoted], moduleId, mayBePaid: true };
  }
  const [kind, then = ''] = (is && NO_RECEIPTS[is]) ?? [];
  const whatNext = is === 'demand' ? lastDayOf(hints) + afterDemand(hints) : then;
  return kind ? { told: [`ni ${kind}`, quoted, whatNext], mayBePaid: true } : null;
}

interface Told {
  readonly message: string;
  readonly suggestions: readonly string[];
  /** Those that may be recorded */
  readonly payments: Slips;
  /** All others may have been paid, if their user says so. */
  readonly mayBePaid: boolean;
}

/** "Imelipwa", "tumelipa", "paid": whoever says so beside a paper that proves nothing has paid it. */
const SAYS_PAID = /\b(?!ha)\w*(?:me|li)(?:sha)?(?:wa|m|mu|ya|zi|i)?lip(?:a|wa|ia|iwa)\b|\b(?<!not |un)paid\b/i;

export function saysPaid(words: string): boolean {
  return SAYS_PAID.test(words);
}

/** What the papers are that prove no payment: nothing of them is recorded. */
export function tellNoPayments(slips: Slips, { words, options }: Turn): Told {
  const all = slips.map(({ hints }) => hints);
  const found = slips.flatMap((slip) => {
    const paper = noPaymentIn(slip, isTakenBack(slip.hints, all)) ?? orderPaidBy(slip, words) ?? requestPaidBy(slip);
    const { amount, amountsFound = [] } = slip.hints;
    const isPaid = paper?.mayBePaid && saysPaid(words) && (amount !== undefined || amountsFound.length === 1);
    return paper && !isPaid ? { ...paper, slip } : [];
  });
  const modules = [...new Set(found.flatMap(({ moduleId }) => moduleId ?? []))];
  const lineOf = ({ slip, told, moduleId = '' }: (typeof found)[number]) => {
    const place = moduleId && `Inawekwa kwenye ${moduleTitle(moduleId)}`;
    // A message that takes a payment back may say less of it.
    const payment = all.find((other) => takesBack(slip.hints, other, all)) ?? slip.hints;
    // Of the company's own account, its line says more than the paper.
    const facts = namesNoPayment(slip) ? '' : factsOf(slip.into ? { rawText: payment.rawText } : payment);
    return `${slip.label}${facts}: ${[...told, place].filter(Boolean).join('. ')}.`;
  };
  return {
    message: found.map(lineOf).join('\n'),
    suggestions: [
      ...found.flatMap(({ chip }) => chip ?? []),
      ...modules
        .filter((moduleId) => canAccessModule(moduleId, options.role, options.showAllModules))
        .map((moduleId) => `Fungua ${moduleTitle(moduleId)}`),
    ],
    mayBePaid: found.every((paper) => paper.mayBePaid),
    payments: slips.filter((slip) => !found.some((paper) => paper.slip === slip)),
  };
}
