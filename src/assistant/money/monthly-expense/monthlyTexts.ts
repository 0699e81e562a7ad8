import { formatMoneyWhole } from '@/core/money/moneyText';

import {
  hasSeveralPayments,
  type MonthlyExpenseDraft,
  monthlyExpenseTotal,
  paymentsTotal,
  readSelectedSplitTrucks,
} from './monthlyDraft';
import { formatRegistrationSplitBlock } from './registrationSplit';

const PROMPTS: Readonly<Record<string, string>> = {
  target: 'Monthly expense kwa truck au registration name? Mfano "truck T 125 DEF" au "registration Qim".',
  truck: 'Ni lori gani? Andika namba — mfano T 125 DEF.',
  registration: 'Registration name ni lipi? Mfano Qim, SELCOM.',
  expense_name: 'Jina la gharama ni lipi? Mfano Insurance, Permit, Parking.',
  amount: 'Kiasi (TZS)? Mfano 500000, 2 milioni.',
  month: 'Mwezi (1–12)? Mfano month 5 au mwezi 5.',
};
const PAY_PROMPTS: Readonly<Record<string, string>> = {
  registration: 'Registration name ni lipi? Mfano QIM, SELCOM.',
  expense_name:
    'Jina la gharama ni lipi? Mfano "Lipa registration QIM Insurance 2 milioni" — Insurance ni jina la gharama.',
  amount: 'Kiasi cha malipo (TZS)? Mfano 2000000 au 2 milioni.',
  expense: 'Eleza monthly expense gani — jina, lori, au kiasi. Mfano "Lipa monthly expense Insurance T 125 DEF".',
};

export const SHARING_SUGGESTIONS = ['kila lori', 'kwa pamoja'];

export function promptForMissing(
  field: string,
  { mode, expense, expenseName, amount }: Partial<MonthlyExpenseDraft> = {},
): string {
  if (field === 'expense' && mode === 'pay' && expenseName)
    return `Unalipa "${expenseName}": ya lori gani, au ya mwezi gani?`;
  if (field === 'sharing') return `${formatMoneyWhole(amount ?? 0)} ni ya kila lori, au ya yote kwa pamoja?`;
  if (mode === 'pay' && expense && field === 'amount') {
    return `Kiasi cha malipo (TZS)? Salio: ${formatMoneyWhole(expense.unpaid)}.`;
  }
  if (field === 'expense' && mode === 'edit') return 'Eleza monthly expense gani — jina, lori, au kiasi.';
  if (field === 'change') return 'Unataka kubadilisha nini? Mfano "kiasi 600000" · "month 5" · "expense name Permit".';
  const prompts = mode === 'pay' ? PAY_PROMPTS : PROMPTS;
  return prompts[field] ?? 'Eleza zaidi — truck/registration, jina, kiasi, mwezi.';
}

export function formatMonthlyExpenseIntro(): string {
  return [
    'Monthly expense (indirect) — thibitisha kwa ndio (+ Face ID).',
    '• Truck: Monthly expense truck T 125 DEF Insurance 500000 month 5',
    '• Registration (mgawanyo kwa magari chini ya jina): Monthly expense registration Qim Permit 2 milioni mwezi 6',
    '• Rekebisha split: "iondoe truck T 999 AAA" · "ongeza truck T 125 DEF" · "magari yote"',
    '• Malipo split: Lipa registration Qim Insurance 2 milioni — gawa kwa magari',
    '• Optional: supplier Qim · benk NMB TZS · maelezo: … · tarehe 2026-05-20',
  ].join('\n');
}

function line(label: string, value: string | undefined): readonly string[] {
  return value?.trim() ? [`${label}: ${value.trim()}`] : [];
}

function splitLines(draft: MonthlyExpenseDraft, asOfDate?: string): readonly string[] {
  const trucks = readSelectedSplitTrucks(draft);
  if (draft.target !== 'registration_name' || trucks.length === 0) return [];
  const registrationLabel = draft.registrationNameLabel || '—';
  return [
    '',
    formatRegistrationSplitBlock({ registrationLabel, trucks, totalAmount: monthlyExpenseTotal(draft), asOfDate }),
  ];
}

export function formatMonthlyExpenseSummary(draft: MonthlyExpenseDraft): string {
  const { target, registrationNameLabel, truckLabel, expenseName, sharing, month, date } = draft;
  const isShared = target === 'registration_name';
  const total = formatMoneyWhole(monthlyExpenseTotal(draft));
  return [
    'Thibitisha monthly expense:',
    isShared
      ? `Registration: ${registrationNameLabel || '—'} (${readSelectedSplitTrucks(draft).length} trucks — split)`
      : `Truck: ${truckLabel || '—'}`,
    `Jina: ${expenseName || '—'}`,
    `Kiasi: ${isShared && sharing === 'each' ? `${formatMoneyWhole(draft.amount ?? 0)} kwa kila lori, jumla ${total}` : total}`,
    `Mwezi: ${month ?? '—'}`,
    `Tarehe: ${date}`,
    ...line('Supplier', draft.supplierLabel),
    ...line('Benk', draft.accountLabel),
    ...line('Maelezo', draft.description),
    ...splitLines(draft, date),
  ].join('\n');
}

export function formatMonthlyExpenseEditSummary(draft: MonthlyExpenseDraft): string {
  const { expense, expenseName, truckLabel, amount, month, date, description } = draft;
  return [
    'Thibitisha kubadilisha monthly expense:',
    `Jina: ${expenseName || expense?.name || '—'}`,
    `Truck: ${truckLabel || expense?.plate || '—'}`,
    `Kiasi: ${formatMoneyWhole(amount ?? expense?.amount ?? 0)}`,
    `Mwezi: ${month ?? expense?.month ?? '—'}`,
    `Tarehe: ${date || expense?.date || '—'}`,
    ...line('Supplier', draft.supplierLabel),
    ...line('Benk', draft.accountLabel),
    ...line('Maelezo', description || expense?.description),
  ].join('\n');
}

/** Lists several costs that are paid together, with their total. */
function formatSeveralPayments({ payments = [], supplierLabel, date, description }: MonthlyExpenseDraft): string {
  return [
    `Thibitisha malipo ya monthly expenses ${payments.length}:`,
    ...payments.map(({ plate, name, amount }) => `• ${plate} · ${name} — ${formatMoneyWhole(amount)}`),
    `Jumla: ${formatMoneyWhole(paymentsTotal(payments))}`,
    ...line('Yanakatwa kwenye salio la', supplierLabel),
    `Tarehe malipo: ${date}`,
    ...line('Maelezo', description),
  ].join('\n');
}

export function formatMonthlyExpensePaySummary(draft: MonthlyExpenseDraft): string {
  if (hasSeveralPayments(draft)) return formatSeveralPayments(draft);
  const { target, expense, expenseName, registrationNameLabel, amount = 0, date } = draft;
  const isShared = target === 'registration_name';
  return [
    isShared ? 'Thibitisha malipo (mgawanyo kwa registration):' : 'Thibitisha malipo ya monthly expense:',
    `Jina: ${expense?.name || expenseName || '—'}`,
    isShared ? `Registration: ${registrationNameLabel || '—'}` : `Truck: ${expense?.plate || '—'}`,
    ...(expense ? [`Salio: ${formatMoneyWhole(expense.unpaid)}`] : []),
    `Malipo: ${formatMoneyWhole(amount)}`,
    ...line('Yanakatwa kwenye salio la', expense?.supplier && `${expense.supplier} (si akaunti ya benki)`),
    `Tarehe malipo: ${date}`,
    ...line('Maelezo', draft.description),
    ...splitLines(draft),
  ].join('\n');
}
