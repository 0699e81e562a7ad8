import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import type { Meaning } from '@/assistant/requests/meanings';
import { readRequest } from '@/assistant/requests/readRequest';
import { paymentsLacking } from '@/assistant/statements/payments/paidByCustomer';
import { saysAgreed } from '@/assistant/statements/statementCommands';
import type { CustomerStatementDraft } from '@/assistant/statements/statementDraft';
import { comparisonAsked, wantsToHear } from '@/assistant/uploads/questions/comparedWithBooks';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { differencesOf, differencesText, owedByBoth, sumsOf } from './heldAgainstBooks';

const oneOf = (words: string) => new RegExp(String.raw`(?<!\p{L})(?:${words})(?!\p{L})`, 'iu');

/** "Iko sawa na yetu?", "wapi tunatofautiana", "do we agree", "tuconfirm balance yao" */
const AGREES = oneOf(wrapped`
  \p{L}*(?:kubalian|lingan|fanan|endan|tofauti)\p{L}*|sawa|kweli|sahihi|right|correct|true|agree\p{L}*|match\p{L}*|tall(?:y|ies)|
  same|equal|differ\p{L}*|mismatch\p{L}*|discrepanc\p{L}*|off|
  (?:kubwa|ndogo|zaidi) (?:kuliko|ya) [yz]etu|(?:more|less|higher|lower|bigger|smaller) than ours?
`);
const COMPARES = oneOf(
  String.raw`\p{L}{0,3}(?:linganish|hakik|thibitish|confirm|compar|reconcil|kagu|check)\p{L}*(?! (?:tena|again))`,
);
/** "Wamesahau zipi?", "what have they not got?", "which ones should I send again?" */
const LACKS = oneOf(wrapped`
  \p{L}*(?:sahau|koseka|kosa)\p{L}*|ha(?:i|zi)(?:po|mo)|hawana|hawaja(?!lip)\p{L}+|miss(?:ed|ing)?|lack\p{L}*|forg[eo]t\p{L}*|omit\p{L}*|
  (?:left|leave|leaving) out|not (?:got|have|having|list\p{L}*|there|on)|(?:send|remind|bill)(?: \p{L}+)?(?: again)?|resend|
  \p{L}*tum(?:a|e|ia|ie) tena|\p{L}*kumbush\p{L}*
`);
/** "Watabaki na deni kiasi gani?", "what would we lose?" */
const REMAINS = oneOf(
  String.raw`\p{L}*baki\p{L}*|\p{L}*dai(?:wa)?|lose|loss|hasara|remain\p{L}*|left|(?:stay\p{L}*|still|be) open|owe|owing|unpaid`,
);
/** The books tell which of them are paid. */
const IS_SETTLED = oneOf('no longer|ha(?:i|zi)na deni|nothing left');
const IF_PAID = oneOf(
  String.raw`(?:if|once|when|after|baada)(?= .*(?:pay|paid|lip))|(?:wa|zi|a|i)ki(?:sha)?lip\p{L}+|wakimaliza|wakishalipa`,
);
const THESE = oneOf(String.raw`(?:hizi|hizo|hiyo|hii|these|those|this list|the list|orodha hii)(?: \p{L}+)?`);
const IN_ALL = oneOf('jumla yote|yote|in total|altogether|zote kabisa');
/** "Pesa imeingia?", "which account did it come into?" */
const ARRIVED = oneOf(wrapped`
  (?:i|zi|ya|li)(?:me|li)(?:sha)?(?:ingia|fika)|(?:come|came|gone|went) in(?:to)?|arriv\p{L}*|receiv\p{L}*|tume(?:sha)?(?:pata|pokea)
`);
const LESS = oneOf(String.raw`less|short|\p{L}*pungu\p{L}*|deduct\p{L}*|\p{L}*kat(?:wa|a)|missing`);
/** "Wamekata ngapi na kwa gari gani?", "what did they deduct?" */
const THEY_KEPT = oneOf(
  String.raw`(?:wa|a)(?:me|li)kat\p{L}*|makato|deduct\p{L}*|(?:they|did they|have they) (?:short pa\p{L}+|ke(?:ep|pt) back|withh\p{L}+)`,
);
const WHY = oneOf('why|mbona|kwa ?nini|how come|sababu gani');
const THEY_PAID = oneOf(
  '(?:wa|a)(?:me|li)(?:sha)?lipa|(?:have|did|has|had) (?:they )?pa(?:id|y)|they (?:have )?paid|zilizolipwa',
);

/** What the list and the books don't tell together. */
const OF_OTHERS: readonly Meaning[] = [
  'trucks',
  'drivers',
  'suppliers',
  'staff',
  'diesel',
  'expenses',
  'trips',
  'customers',
];
const BESIDE =
  /^(?:list\w*|orodha|statement|ledger|advice|file|faili|zao|yao|wao|yetu|zetu|they|them|their|our|ours|us|we|i|only|tu|again|tena|should|would|pay|anything|chochote|view|hesabu|accounts?|dec\w*|des\w*)$/i;

/** Is a question about how the list and the books fit together, and about nothing else? */
function isOfComparison(clause: string, draft: CustomerStatementDraft): boolean {
  const { says, plates, numbers, left } = readRequest(clause);
  const listed = draft.lines.map(({ invoiceNumber }) => invoiceNumber.toUpperCase());
  const sums = owedByBoth(draft);
  const known = [
    ...[sums.theirs, sums.ours].flatMap((items) =>
      ['TZS', 'USD'].map((currency) =>
        items.reduce((sum, each) => (each.currency === currency ? sum + each.amount : sum), 0),
      ),
    ),
    ...draft.lines.flatMap(({ amount = 0, amountUsd = amount, paid = 0 }) => [amountUsd, paid, amountUsd - paid]),
  ];
  const areKnown = readNamedAmounts(clause).every(({ value }) => value === null || value < 13 || known.includes(value));
  const customer = `${draft.customerLabel} ${draft.customerQuery}`.toLowerCase();
  const concepts = [AGREES, COMPARES, LACKS, REMAINS, IF_PAID, THESE, ARRIVED, LESS, WHY, THEY_PAID, THEY_KEPT];
  const unknown = left.filter(
    (word) =>
      !/^[\d.,]+$/.test(word) &&
      !customer.includes(word.toLowerCase()) &&
      !BESIDE.test(word) &&
      !concepts.some((each) => each.test(word)),
  );
  return (
    plates.length === 0 &&
    numbers.every((number) => listed.includes(number.toUpperCase())) &&
    areKnown &&
    unknown.length === 0 &&
    // Each of its invoices has its truck.
    !OF_OTHERS.some((meaning) => says.has(meaning) && !(meaning === 'trucks' && THEY_KEPT.test(clause)))
  );
}

/** "Wao USD 10,350, vitabu vyetu USD 16,350", and every difference; or those of the invoices that are named. */
function tellAgreement(draft: CustomerStatementDraft, numbers: readonly string[]): string {
  const all = differencesOf(draft);
  const differences = numbers.length > 0 ? all.filter(({ number }) => numbers.includes(number)) : all;
  const about = [draft.period?.name, draft.currency].filter(Boolean).join(', ');
  const name = [...numbers, draft.customerLabel].join(', ') + (about && ` (${about})`);
  const { theirs, ours } = owedByBoth(draft);
  if (differences.length === 0 && numbers.length > 0) return `${name}: orodha yao na vitabu ni sawa.`;
  if (differences.length === 0) return `Tunakubaliana na ${name}: ${sumsOf(ours)} hazijalipwa.`;
  const head = `Hatukubaliani na ${name}: wao ${sumsOf(theirs)}, vitabu vyetu ${sumsOf(ours)}.`;
  return [...(numbers.length > 0 ? [] : [head]), differencesText(differences)].join('\n');
}

/** What stays open on these invoices, or of all, once the list is paid. */
function tellRemaining(draft: CustomerStatementDraft, isOfList: boolean): string {
  const { customerLabel } = draft;
  const { listed, others } = owedByBoth(draft);
  const paid = paymentsLacking(draft).map(({ amount, currency }) => ({ amount, currency }));
  const ofList = sumsOf([...listed, ...paid.map((each) => ({ ...each, amount: -each.amount }))]);
  if (isOfList) {
    const each = paymentsLacking(draft).flatMap(({ number, amount, currency, invoice }) => {
      const left = (currency === 'USD' ? invoice.unpaidUsd : invoice.unpaidTzs) - amount;
      return left >= 1 ? `• ${number} · ${formatMoneyWithCents(left, currency)}` : [];
    });
    return [
      `Kwenye hizi ${draft.lines.length} za ${customerLabel}, ${paid.length > 0 ? 'malipo haya yakiingia zitabaki' : 'hazijalipwa'}: ${ofList}.`,
      ...each,
    ].join('\n');
  }
  const missing = differencesOf(draft).filter(({ is }) => ['only ours', 'another amount', 'part paid'].includes(is));
  return [`${customerLabel} wakilipa orodha hii tu, zitabaki hazijalipwa: ${sumsOf(others)}.`, differencesText(missing)]
    .filter(Boolean)
    .join('\n');
}

/** "Malipo gani hatujaingiza?", "which of these payments do we not have yet?" */
const asksForMissingPayments = (clause: string) =>
  readRequest(clause).says.has('payments') && comparisonAsked(clause, true) === 'lacking';

/** Whether what they say to have paid has reached us: the books have none of it. */
function tellArrived(draft: CustomerStatementDraft): string | null {
  const missing = paymentsLacking(draft);
  if (missing.length === 0) return null;
  const lines = missing.map(({ number, amount, currency, paidOn }) =>
    [`• ${number}`, formatMoneyWithCents(amount, currency), paidOn].filter(Boolean).join(' · '),
  );
  return [`Kwenye vitabu haijaingia akaunti yetu yoyote: ${sumsOf(missing)}. Angalia benki kwanza.`, ...lines].join(
    '\n',
  );
}

/** "Why is it 150 less?": the lines of which less was paid than they were written for, and what the paper says beside them. */
function tellLess({ lines, unreadRows = [], result }: CustomerStatementDraft): string | null {
  const texts = lines.flatMap(({ invoiceNumber, amount = 0, amountUsd, paid = 0 }) => {
    const currency = amountUsd === undefined ? 'TZS' : 'USD';
    const [whole, sent, apart] = [amountUsd ?? amount, paid, (amountUsd ?? amount) - paid].map((each) =>
      formatMoneyWithCents(each, currency),
    );
    const truck = result.rows.find(({ query }) => query === invoiceNumber)?.matches[0]?.truck;
    return paid > 0 && (amountUsd ?? amount) - paid >= 1
      ? `• ${[invoiceNumber, truck].filter(Boolean).join(' · ')}: ${whole}, wamelipa ${sent}, pungufu ${apart}`
      : [];
  });
  const credits = lines.flatMap(({ credits: own = [] }) => own.map(({ number }) => number));
  // "3850, less 50 demurrage", where only that was sent
  const remarks = texts.length > 0 ? [] : lines.flatMap(({ words = '' }) => (LESS.test(words) ? words : []));
  const said = [...unreadRows, ...credits, ...remarks].map(
    (row) => `Karatasi yao inasema: ${row.replace(/\s+/g, ' ').trim()}`,
  );
  return texts.length + remarks.length > 0 ? [...texts, ...said].join('\n') : null;
}

/** "Mwezi huu", "lini" */
function isOfTimes(clause: string): boolean {
  const { says, periods } = readRequest(clause);
  return periods.length > 0 || says.has('when');
}

function tellPaid({ lines, customerLabel }: CustomerStatementDraft): string | null {
  const paid = lines.flatMap(({ invoiceNumber, amountUsd, paid: amount = 0, paidOn }) => {
    const currency = amountUsd === undefined ? ('TZS' as const) : ('USD' as const);
    return amount > 0 ? [{ invoiceNumber, currency, amount, paidOn }] : [];
  });
  if (paid.length === 0) return null;
  const texts = paid.map(({ invoiceNumber, currency, amount, paidOn }) =>
    [`• ${invoiceNumber}`, formatMoneyWithCents(amount, currency), paidOn].filter(Boolean).join(' · '),
  );
  return [`${customerLabel} wanasema wamelipa ${paid.length}: ${sumsOf(paid)}.`, ...texts].join('\n');
}

function tellClause(clause: string, isAsked: boolean, draft: CustomerStatementDraft): string | null {
  if (asksForMissingPayments(clause))
    return tellArrived(draft) ?? `Hakuna: vitabu vina malipo yote ya orodha ya ${draft.customerLabel}.`;
  const isRequest = COMPARES.test(clause) && !saysAgreed(clause);
  if (!(isAsked || hasQuestionWord(clause) || wantsToHear(clause) || isRequest) || !isOfComparison(clause, draft))
    return null;
  const numbers = invoiceNumbersIn(clause);
  if ((WHY.test(clause) && LESS.test(clause)) || THEY_KEPT.test(clause)) return tellLess(draft);
  if (
    REMAINS.test(clause) &&
    !IS_SETTLED.test(clause) &&
    !IN_ALL.test(clause) &&
    (IF_PAID.test(clause) || THESE.test(clause))
  )
    return tellRemaining(draft, !IF_PAID.test(clause));
  if (ARRIVED.test(clause)) return tellArrived(draft);
  // What they have paid this month stands in the books.
  if (THEY_PAID.test(clause) && !AGREES.test(clause)) return isOfTimes(clause) ? null : tellPaid(draft);
  if (LACKS.test(clause) && numbers.length === 0) {
    const missing = differencesOf(draft).filter(({ is }) => is === 'only ours');
    return missing.length > 0
      ? differencesText(missing)
      : `Hakuna: orodha ya ${draft.customerLabel} ina zote ambazo hazijalipwa kwenye vitabu.`;
  }
  return AGREES.test(clause) || isRequest ? tellAgreement(draft, numbers) : null;
}

/**
 * Whatever is asked of how a customer's list and our books fit together: the two are held against each other once, and every
 * answer is taken from that. Null where a question is about anything else, too.
 */
export function tellComparison(words: string, draft: CustomerStatementDraft): string | null {
  const clauses = words.match(/[^.,;?!]+(?:[.,](?=\d)[^.,;?!]+)*[?]?/g) ?? [];
  for (const clause of clauses.toReversed()) {
    const told = tellClause(clause, clause.endsWith('?'), draft);
    if (told) return told;
  }
  return null;
}
