import { wordsOf } from '@/assistant/reconciliation/matching/tellingWords';
import { formatWithCents } from '@/core/money/moneyText';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';
import { formatTzsVatRuleShort } from '../money/invoice-payment/bankVat';
import { POST_NAMED } from './reconciliationCommands';
import { type BankReconDraft, type BankReconFinding, type FindingStatus, findingKey } from './reconciliationTypes';

type Findings = readonly BankReconFinding[];

export const CLEAN_FIRST = ['Safisha duplicate', 'Linganisha tena', 'Onyesha mistari'];
const MANY_FOR_CHIPS = 20;
const LISTED = 10;
const LONGEST_NOTE = 160;
const MOST_NEAR = 5;
/** So many entries that the bank doesn't know come of postings that were repeated. */
export const MANY_UNKNOWN = 15;
/** What balances may differ by unnoticed. */
const SMALL_GAP: Readonly<Record<AccountCurrency, number>> = { TZS: 1000, USD: 1 };

const MARKS: Partial<Record<FindingStatus, string>> = {
  bank_charge: '💳',
  unmatched_bank: '❓',
  unmatched_system: '❓ Mfumo',
  usd_advance: 'ℹ️',
  unclear: '❔',
};

const sidesOf = (line: number) => `**mstari ${line} imeingia** au **mstari ${line} imetoka**`;
const askSides = (line: number) => `Sema ${sidesOf(line)} kwa kila ❔ — haiwekwi kwenye mfumo kabla ya hapo.`;
/** What one of them moved tells all others. */
const askOneSide = (line: number) =>
  `Salio halina alama, na debit zinaliongeza: ni overdraft, au debit ni pesa iliyoingia? Sema mstari mmoja tu, mfano ${sidesOf(line)} — mingine yote itafuata.`;

export function countOf(findings: Findings, ...statuses: readonly FindingStatus[]): number {
  return findings.filter(({ status }) => statuses.includes(status)).length;
}

/** The lines for a person to look at. */
export function reviewableFindings(findings: Findings): Findings {
  return findings.filter(({ status }) => status !== 'matched' && status !== 'matched_vat_gross');
}

/** The same in the order of the statement; what only the books have comes last. */
export function reviewableInOrder(findings: Findings): Findings {
  const numberOf = ({ bankLine }: BankReconFinding) => bankLine?.number ?? Number.MAX_SAFE_INTEGER;
  return reviewableFindings(findings).toSorted((a, b) => numberOf(a) - numberOf(b));
}

/** The line to look at that has this number on the statement. */
export function findingAt(
  { findings }: Pick<BankReconDraft, 'findings'>,
  number: number,
): BankReconFinding | undefined {
  return reviewableFindings(findings).find(({ bankLine }) => bankLine?.number === number);
}

export function findingsForBankChargePost(findings: Findings): Findings {
  return findings.filter(({ status, postAmount = 0 }) => status === 'bank_charge' && postAmount > 0);
}

export function hasPendingBankCharges(findings: Findings): boolean {
  return findingsForBankChargePost(findings).length > 0;
}

interface Reported {
  readonly bankLabel: string;
  readonly currency: AccountCurrency;
  readonly statementClosingBalance: number | null;
  /** Of the books, at the end of the statement. */
  readonly systemBalance: number | null;
}

/** Pairs that resemble each other are found by a tolerance: one of them may be mistyped, or another payment. */
function nearTexts(findings: Findings, money: (amount: number) => string): readonly string[] {
  const near = findings.flatMap(({ status, bankLine, systemLine }) => {
    if (status !== 'matched' || !bankLine || !systemLine) return [];
    const [bank, booked] = [Math.max(bankLine.debit, bankLine.credit), Math.abs(systemLine.amount)];
    return Math.abs(bank - booked) < 1 ? [] : `${bankLine.date} benk ${money(bank)}, mfumo ${money(booked)}`;
  });
  if (near.length === 0) return [];
  const more = near.length > MOST_NEAR ? `; … na mengine ${near.length - MOST_NEAR}` : '';
  return [`⚠️ Imelingana kwa karibu tu, kiasi si sawa: ${near.slice(0, MOST_NEAR).join('; ')}${more}`];
}

const DAY_MS = 86_400_000;

/** Equal amounts on other days, of which the bank and the books say different things: they may be two payments. */
function distantTexts(findings: Findings, money: (amount: number) => string): readonly string[] {
  const distant = findings.flatMap(({ status, bankLine, systemLine }) => {
    if (status !== 'matched' || !bankLine || !systemLine) return [];
    const days = Math.abs(Date.parse(bankLine.date) - Date.parse(systemLine.date)) / DAY_MS;
    const [said, booked] = [wordsOf(bankLine.narration), wordsOf(systemLine.narration)];
    const isOther = days > 1 && booked.length > 0 && !booked.some((word) => said.includes(word));
    const amount = money(Math.max(bankLine.debit, bankLine.credit));
    return isOther
      ? `${amount}: benk ${bankLine.date} "${bankLine.narration.slice(0, 40)}", mfumo ${systemLine.date} "${systemLine.narration.slice(0, 40)}"`
      : [];
  });
  if (distant.length === 0) return [];
  const more = distant.length > MOST_NEAR ? `; … na mengine ${distant.length - MOST_NEAR}` : '';
  return [
    `⚠️ Kiasi ni sawa, lakini siku na maelezo si sawa — hakikisha: ${distant.slice(0, MOST_NEAR).join('; ')}${more}`,
  ];
}

function notBooked(why: string, findings: Findings): readonly string[] {
  const lines = findings.flatMap(({ bankLine }) => bankLine ?? []);
  if (lines.length === 0) return [];
  const listed = lines.slice(0, MOST_NEAR).map(({ date, narration }) => `${date} ${narration.slice(0, 40)}`);
  return [`• ${why}, haziwekwi: ${lines.length} (${listed.join('; ')})`];
}

/** Payments that came back need no entry, and neither does what has stayed in its till. */
const undoneTexts = (findings: Findings): readonly string[] => [
  ...notBooked(
    'Zinafutana zenyewe',
    findings.filter(({ isUndone }) => isUndone),
  ),
  ...notBooked(
    'Ni cash ya till hii hii, kati ya simu na sanduku',
    findings.filter(({ isWithinTill }) => isWithinTill),
  ),
];

export function formatReconciliationReport(findings: Findings, reported: Reported): string {
  const { bankLabel, currency, statementClosingBalance: closing, systemBalance: booked } = reported;
  const money = (amount: number) => `${currency} ${formatWithCents(amount)}`;
  const shown = (amount: number) => (currency === 'TZS' ? Math.round(amount) : amount);
  const gap = closing === null || booked === null ? 0 : Math.abs(closing - booked);
  const [withVat, usdHints] = [countOf(findings, 'matched_vat_gross'), findings.filter(({ remark }) => remark).length];
  const unclear = countOf(findings, 'unclear');
  const isUnclear = ({ status }: BankReconFinding) => Number(status === 'unclear');
  const open = reviewableInOrder(findings).toSorted((a, b) => isUnclear(b) - isUnclear(a));
  const listed = open.slice(0, LISTED).map((finding) => `${MARKS[finding.status]} ${lineText(finding)}`);
  return [
    `🏦 Bank reconciliation — ${bankLabel}`,
    '',
    `• Imelingana: ${findings.filter(({ status, isUndone, isWithinTill }) => status.startsWith('matched') && !isUndone && !isWithinTill).length}`,
    ...undoneTexts(findings),
    ...nearTexts(findings, money),
    ...distantTexts(findings, money),
    `• Bank charges: ${countOf(findings, 'bank_charge')}`,
    `• Benk tu (hakuna kwenye mfumo): ${countOf(findings, 'unmatched_bank')}`,
    `• Mfumo tu (hakuna kwenye benk): ${countOf(findings, 'unmatched_system')}`,
    ...(unclear > 0 ? [`• Haijulikani kama iliingia au ilitoka: ${unclear}`] : []),
    ...(withVat > 0 ? [`• VAT TZS (×1.18): mistari ${withVat} — ${formatTzsVatRuleShort()}`] : []),
    ...(usdHints > 0 ? [`• USD advance/final: ${usdHints} — angalia malipo ya awali na ya mwisho.`] : []),
    ...(closing === null ? [] : [`• Salio la mwisho (statement): ${money(shown(closing))}`]),
    ...(booked === null ? [] : [`• Salio la mfumo (benk): ${money(shown(booked))}`]),
    ...(gap > SMALL_GAP[currency] ? [`⚠️ Tofauti ya salio: ${money(gap)} — turekebishe pamoja.`] : []),
    '',
    'Sheria ya QIM (TZS):',
    `• ${formatTzsVatRuleShort()}`,
    '• USD: mara nyingi advance kwanza, final payment baadaye.',
    '• Ikiwa malipo yameingia benk tu — angalia supplier ledger.',
    '• Bank charges → cash withdraw narration "BANK CHARGES".',
    ...(listed.length > 0 ? ['', 'Mstari unaohitaji ukaguzi:', ...listed] : []),
    ...(open.length > LISTED ? [`… na mengine ${open.length - LISTED}.`] : []),
    '',
    ...adviceFor(open),
  ].join('\n');
}

/** It can be booked as what it names. */
export const namesOther = ({ invoices, supplier, transfer, isDoubtful }: BankReconFinding) =>
  isDoubtful === true && (invoices ?? supplier ?? transfer) !== undefined;

function adviceFor(findings: Findings): readonly string[] {
  const unclear = findings.find(({ status }) => status === 'unclear')?.bankLine;
  const count = findings.filter(namesOther).length;
  const named =
    count > 0 ? [`Mistari ${count} inataja invoice, supplier au akaunti yake: sema **Weka malipo yaliyotajwa**.`] : [];
  const advice = unclear ? [(unclear.unclear?.asRead ? askOneSide : askSides)(unclear.number)] : [];
  return [...advice, ...named, ...nextSteps(findings)];
}

function nextSteps(findings: Findings): readonly string[] {
  if (countOf(findings, 'unmatched_system') >= MANY_UNKNOWN) {
    return [
      '⚠️ Kuna rekodi nyingi **mfumo tu** — huenda duplicate kutoka posting ya zamani.',
      'Sema **Safisha duplicate** kwanza (baada ya "Ruhusa yangu") → **Linganisha tena**.',
      'Usirudie **Post bank charges** / **ENDELEA** bila kusafisha.',
    ];
  }
  const [first] = findingsForBankChargePost(findings);
  return first
    ? [
        `Sema **Post bank charges** → kisha **Ilinganisha salio** (au **ENDELEA**) baada ya "Ruhusa yangu" — au **Rekebisha mstari ${first.bankLine?.number}** — au **ghairi**.`,
      ]
    : ['Sema **Linganisha tena** au **Onyesha mistari** — au **ghairi**.'];
}

/** Its closing advice. */
export function reportTail(report: string): string {
  return report.split('\n\n').at(-1) ?? '';
}

const LACKS_LINES = 'Lakini salio lake linaonyesha mistari mingine ambayo sikuisoma: iangalie kwenye faili.';

/** Nothing waits: what was left out, came back or wasn't read is in no books for all that. */
function tellAllThere({ uploadedLines, leftOut = [], undone = [], lacksLines }: BankReconDraft): string {
  const numbersOf = (keys: readonly string[]) =>
    uploadedLines.flatMap(({ id, number }) => (keys.includes(id) ? number : [])).join(', ');
  const out = numbersOf(leftOut.map(findingKey));
  const back = numbersOf(undone);
  const others = [...(out ? [`uliyoacha (${out})`] : []), ...(back ? [`inayofutana (${back})`] : [])];
  const except = others.length > 0 ? `, isipokuwa ${others.join(' na ')}` : '';
  return lacksLines
    ? `⚠️ Mistari niliyosoma ipo kwenye vitabu${except}. ${LACKS_LINES}`
    : `✓ Mistari yote ya statement ipo kwenye vitabu${except}.`;
}

/** Where nothing can be posted: the lines that wait for their user, if there are any. */
export const nothingToPost = (draft: BankReconDraft) =>
  draft.findings.some(({ bankLine }) => bankLine)
    ? formatReviewableLines(draft)
    : `${tellAllThere(draft)} Hakuna cha kuweka.`;

export function formatReviewableLines(draft: BankReconDraft): string {
  const lines = reviewableInOrder(draft.findings).map((finding) => waitingText(finding, draft));
  if (lines.length === 0) return `Hakuna mstari unaohitaji ukaguzi. ${tellAllThere(draft)}`;
  const isThrough = !draft.findings.some(({ bankLine }) => bankLine);
  return [
    ...(isThrough ? [tellAllThere(draft), ''] : []),
    'Mstari unaohitaji ukaguzi (namba kwa kurekebisha):',
    ...lines,
  ].join('\n');
}

/** Up to the last sentence that has room, and never in the middle of a word. */
function inShort(note: string): string {
  if (note.length <= LONGEST_NOTE) return note;
  const cut = note.slice(0, LONGEST_NOTE);
  return /^.*[.?](?=\s)/.exec(cut)?.[0] ?? `${cut.replace(/\s+\S*$/, '')} …`;
}

/** With the number by which the user names it. */
export function lineText({ bankLine, note, remark }: BankReconFinding): string {
  const beside = remark ? ` ℹ️ ${remark}` : '';
  return `${bankLine ? `${bankLine.number}. ${bankLine.date}:` : '•'} ${inShort(note)}${beside}`;
}

const UNHEARD = 'Sikuelewa ulichosema kuuhusu. Uwekwe kama ulivyo? Sema';

const PUT_OFF = 'Umeuacha kwanza. Ukiwa tayari sema';

const DISPROVED = 'Salio la statement halilingani na kiasi hiki. Kama ni sahihi, sema';

/** Why "post zote" passes over a line stands beside it. */
export function waitingText(
  finding: BankReconFinding,
  { unheard = [], disproved = [], putOff = [] }: BankReconDraft,
): string {
  const key = findingKey(finding);
  const why = putOff.includes(key) ? PUT_OFF : disproved.includes(key) ? DISPROVED : UNHEARD;
  return lineText(finding) + (unheard.includes(key) ? ` ⚠️ ${why} "weka mstari ${finding.bankLine?.number}".` : '');
}

export const apart = (...texts: readonly string[]) => texts.join('\n\n—\n\n');

export function bankReconSuggestions({ findings }: BankReconDraft): readonly string[] {
  if (countOf(findings, 'unmatched_system') >= MANY_FOR_CHIPS) return CLEAN_FIRST;
  const named = findings.some(namesOther) ? [POST_NAMED] : [];
  return hasPendingBankCharges(findings)
    ? ['Post bank charges', ...named, 'Ilinganisha salio', 'Onyesha mistari']
    : [...named, 'Ilinganisha salio', 'Safisha duplicate', 'Linganisha tena'];
}
