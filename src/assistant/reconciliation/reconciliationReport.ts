import { formatWithCents } from '@/core/money/moneyText';
import { parseTime } from '@/core/time/parseTime';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';

import { formatTzsVatRuleShort } from '../money/invoice-payment/bankVat';
import { splitLongWords } from './areDifferentPayments';
import { POST_IDENTIFIED_COMMAND } from './reconciliationCommands';
import { type BankReconDraft, type BankReconFinding, type FindingStatus, findingKey } from './reconciliationTypes';

type Findings = readonly BankReconFinding[];

export const CLEANUP_SUGGESTIONS = ['Safisha duplicate', 'Linganisha tena', 'Onyesha mistari'];
const MANY_FOR_CHIPS = 20;
const LISTED = 10;
/** In the list of all lines. The report shows fewer lines, and has whole sentences. */
const LONGEST_NOTE = 120;
const MOST_NEAR = 5;
/** If the bank doesn't have this many entries, some were probably posted repeatedly. */
export const MANY_UNMATCHED_ENTRIES = 15;
/** Smaller differences between the balances aren't reported. */
const SMALL_GAP: Readonly<Record<AccountCurrency, number>> = { TZS: 1000, USD: 1 };

const MARKS: Partial<Record<FindingStatus, string>> = {
  bank_charge: '💳',
  unmatched_bank: '❓',
  unmatched_system: '❓ Mfumo',
  usd_advance: 'ℹ️',
  unclear: '❔',
};

/** The example can say line 1, because unclear lines come first. */
const UNCLEAR = 'Kwa kila ❔, sema **mstari 1 imeingia** au **mstari 1 imetoka**. Kabla ya hapo haitarekodiwa.';
/** Once the user has said for one line whether its money came in or went out, all others follow. */
const MIRRORED =
  'Kwenye statement hii, debit zinaongeza salio. Ni overdraft, au debit ni pesa iliyoingia? Eleza mstari mmoja tu, mfano **mstari 1 imeingia** au **mstari 1 imetoka**. Mingine yote itafuata.';

export function countFindings(findings: Findings, ...statuses: readonly FindingStatus[]): number {
  return findings.filter(({ status }) => statuses.includes(status)).length;
}

/** The findings that the user has to check. */
export function reviewableFindings(findings: Findings): Findings {
  return findings.filter(({ status }) => status !== 'matched' && status !== 'matched_vat_gross');
}

type Numbered = Pick<BankReconDraft, 'findings' | 'shown'>;

/** The order gives the numbers that users see. New findings come last. */
export function numberedFindingKeys({ findings, shown = [] }: Numbered): readonly string[] {
  return [...new Set([...shown, ...reviewableFindings(findings).map(findingKey)])];
}

/** The finding with this number, if it is still open. */
export function findNumberedFinding(draft: Numbered, number: number): BankReconFinding | undefined {
  const key = numberedFindingKeys(draft)[number - 1];
  return reviewableFindings(draft.findings).find((finding) => findingKey(finding) === key);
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
  /** Balance of the books, or null if they don't state one. */
  readonly systemBalance: number | null;
}

/** Some pairs match only roughly. They may be two payments. */
function nearTexts(findings: Findings, money: (amount: number) => string): readonly string[] {
  const near = findings.flatMap(({ status, bankLine, systemLine }) => {
    if (status !== 'matched' || !bankLine || !systemLine) return [];
    const [bank, booked] = [Math.max(bankLine.debit, bankLine.credit), Math.abs(systemLine.amount)];
    return Math.abs(bank - booked) < 1 ? [] : `${bankLine.date} benk ${money(bank)}, mfumo ${money(booked)}`;
  });
  if (near.length === 0) return [];
  const more = near.length > MOST_NEAR ? `; … na mengine ${near.length - MOST_NEAR}` : '';
  return [
    `⚠️ Mistari hii imelingana, lakini kiasi kinatofautiana kidogo: ${near.slice(0, MOST_NEAR).join('; ')}${more}`,
  ];
}

const DAY_MS = 86_400_000;

/** Pairs with the same amount, but other days and texts, may be two payments. */
function distantTexts(findings: Findings, money: (amount: number) => string): readonly string[] {
  const distant = findings.flatMap(({ status, bankLine, systemLine }) => {
    if (status !== 'matched' || !bankLine || !systemLine) return [];
    const days = Math.abs(parseTime(bankLine.date) - parseTime(systemLine.date)) / DAY_MS;
    const [said, booked] = [splitLongWords(bankLine.narration), splitLongWords(systemLine.narration)];
    const isOther = days > 1 && booked.length > 0 && !booked.some((word) => said.includes(word));
    const amount = money(Math.max(bankLine.debit, bankLine.credit));
    return isOther
      ? `${amount}: benk ${bankLine.date} "${bankLine.narration.slice(0, 40)}", mfumo ${systemLine.date} "${systemLine.narration.slice(0, 40)}"`
      : [];
  });
  if (distant.length === 0) return [];
  const more = distant.length > MOST_NEAR ? `; … na mengine ${distant.length - MOST_NEAR}` : '';
  return [
    `⚠️ Kiasi ni sawa, lakini tarehe na maelezo ni tofauti. Angalia kama ni malipo yale yale: ${distant.slice(0, MOST_NEAR).join('; ')}${more}`,
  ];
}

/** Payments that came back aren't posted. */
function undoneTexts(findings: Findings): readonly string[] {
  const undone = findings.flatMap(({ isUndone, bankLine }) => (isUndone && bankLine ? bankLine : []));
  if (undone.length === 0) return [];
  const listed = undone.slice(0, MOST_NEAR).map(({ date, narration }) => `${date} ${narration.slice(0, 40)}`);
  return [`• Zinafutana zenyewe, haziwekwi: ${undone.length} (${listed.join('; ')})`];
}

export function formatReconciliationReport(findings: Findings, reported: Reported): string {
  const { bankLabel, currency, statementClosingBalance: closing, systemBalance: booked } = reported;
  const money = (amount: number) => `${currency} ${formatWithCents(amount)}`;
  const shown = (amount: number) => (currency === 'TZS' ? Math.round(amount) : amount);
  const gap = closing === null || booked === null ? 0 : Math.abs(closing - booked);
  const [withVat, usdHints] = [
    countFindings(findings, 'matched_vat_gross'),
    findings.filter(({ remark }) => remark).length,
  ];
  const unclear = countFindings(findings, 'unclear');
  const open = reviewableFindings(findings);
  const listed = open
    .slice(0, LISTED)
    .map((finding, place) => `${MARKS[finding.status]} ${formatFinding(finding, place)}`);
  return [
    `🏦 Bank reconciliation — ${bankLabel}`,
    '',
    `• Imelingana: ${findings.filter(({ status, isUndone }) => status.startsWith('matched') && !isUndone).length}`,
    ...undoneTexts(findings),
    ...nearTexts(findings, money),
    ...distantTexts(findings, money),
    `• Bank charges: ${countFindings(findings, 'bank_charge')}`,
    `• Benk tu (hakuna kwenye mfumo): ${countFindings(findings, 'unmatched_bank')}`,
    `• Mfumo tu (hakuna kwenye benk): ${countFindings(findings, 'unmatched_system')}`,
    ...(unclear > 0 ? [`• Hatujui kama pesa iliingia au ilitoka: ${unclear}`] : []),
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
    ...adviceFor(findings),
  ].join('\n');
}

const namesOther = ({ invoices, supplier, transfer, isDoubtful }: BankReconFinding) =>
  isDoubtful === true && (invoices ?? supplier ?? transfer) !== undefined;

function adviceFor(findings: Findings): readonly string[] {
  const isOneEnough = findings.some(({ bankLine }) => bankLine?.unclear?.asRead);
  const count = findings.filter(namesOther).length;
  const named =
    count > 0
      ? [
          `Mistari ${count} inataja invoice, supplier au akaunti yenu nyingine. Kuirekodi, sema **Weka malipo yaliyotajwa**.`,
        ]
      : [];
  const advice = isOneEnough ? [MIRRORED] : countFindings(findings, 'unclear') > 0 ? [UNCLEAR] : [];
  return [...advice, ...named, ...nextSteps(findings)];
}

function nextSteps(findings: Findings): readonly string[] {
  if (countFindings(findings, 'unmatched_system') >= MANY_UNMATCHED_ENTRIES) {
    return [
      '⚠️ Kuna rekodi nyingi **mfumo tu** — huenda duplicate kutoka posting ya zamani.',
      'Sema **Safisha duplicate** kwanza (baada ya "Ruhusa yangu") → **Linganisha tena**.',
      'Usirudie **Post bank charges** / **ENDELEA** bila kusafisha.',
    ];
  }
  return hasPendingBankCharges(findings)
    ? [
        'Sema **Post bank charges** → kisha **Ilinganisha salio** (au **ENDELEA**) baada ya "Ruhusa yangu" — au **Rekebisha mstari 3** — au **ghairi**.',
      ]
    : ['Sema **Linganisha tena** au **Onyesha mistari** — au **ghairi**.'];
}

/** The advice at the end of a report. */
export function readReportAdvice(report: string): string {
  return report.split('\n\n').at(-1) ?? '';
}

export const ALL_LINES_BOOKED_MESSAGE = '✓ Mistari yote ya statement ipo kwenye vitabu.';

export function formatReviewableLines(draft: Numbered): string {
  const lines = numberedFindingKeys(draft).flatMap((_, place) => {
    const finding = findNumberedFinding(draft, place + 1);
    return finding ? formatFinding({ ...finding, note: finding.note.slice(0, LONGEST_NOTE) }, place) : [];
  });
  if (lines.length === 0) return `Hakuna mstari unaohitaji ukaguzi. ${ALL_LINES_BOOKED_MESSAGE}`;
  const isThrough = !draft.findings.some(({ bankLine }) => bankLine);
  return [
    ...(isThrough ? [ALL_LINES_BOOKED_MESSAGE, ''] : []),
    'Mstari unaohitaji ukaguzi (namba kwa kurekebisha):',
    ...lines,
  ].join('\n');
}

/** `place` counts from 0, the numbers that users see from 1. */
export function formatFinding({ bankLine, note, remark }: BankReconFinding, place: number): string {
  const beside = remark ? ` ℹ️ ${remark}` : '';
  return `${place + 1}. ${bankLine ? `${bankLine.date}: ` : ''}${note}${beside}`;
}

export const joinReplies = (...texts: readonly string[]) => texts.join('\n\n—\n\n');

export function bankReconSuggestions({ findings }: BankReconDraft): readonly string[] {
  if (countFindings(findings, 'unmatched_system') >= MANY_FOR_CHIPS) return CLEANUP_SUGGESTIONS;
  const named = findings.some(namesOther) ? [POST_IDENTIFIED_COMMAND] : [];
  return hasPendingBankCharges(findings)
    ? ['Post bank charges', ...named, 'Ilinganisha salio', 'Onyesha mistari']
    : [...named, 'Ilinganisha salio', 'Safisha duplicate', 'Linganisha tena'];
}
