import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { formatPlateForDisplay } from '@/records/trucks/plates';

import { paidIn } from '../slips/slipsOfDraft';

/** What the parties of all drafts are called; whoever has no id yet is still asked for. */
const PARTIES: readonly (readonly [field: string, label: string])[] = [
  ['fromAccount', 'Kutoka'],
  ['account', 'Benk'],
  ['fromSupplier', 'Kutoka'],
  ['toSupplier', 'Kwenda'],
  ['supplier', 'Supplier'],
  ['owner', 'Mmiliki'],
];

const textsIn = (plates: unknown) => (Array.isArray(plates) ? plates.map(fieldText) : []);

/** Nobody has named them. */
const isUsual = ({ isUsualSource, isUsualGiver }: JsonRecord, field: string) =>
  (isUsualSource === true && field === 'supplier') || (isUsualGiver === true && field === 'fromSupplier');

/** What a draft says, in a line. */
export function namedFacts(draft: JsonRecord): string {
  const { amount, currency } = paidIn(draft);
  const isInDollars = draft.invoiceType === 'usd';
  const note = ['description', 'notes', 'note'].map((field) => fieldText(draft[field])).find(Boolean);
  const facts = [
    ['Invoice', draft.isNextNumber ? '' : fieldText(draft.invoiceNumber)],
    ['Gharama', fieldText(draft.expenseName)],
    ['Lori', formatPlateForDisplay(fieldText(draft.truckPlate ?? draft.truckLabel))],
    ['Magari', textsIn(draft.sharedPlates).map(formatPlateForDisplay).join(', ')],
    ...PARTIES.map(([field, label]) => {
      const isNamed = draft[`${field}Id`] && !isUsual(draft, field);
      return [label, isNamed ? fieldText(draft[`${field}Label`]) : ''];
    }),
    [
      'Kiasi',
      Number(amount) > 0
        ? formatMoneyWithCents(Number(amount), isInDollars ? 'USD' : fieldText(currency) || 'TZS')
        : '',
    ],
    ['Maelezo', note],
  ];
  return facts.flatMap(([label, value]) => (value ? `${label}: ${value}` : [])).join(' · ');
}

/** Whoever answers a question reads above the next one that he was heard. */
export function knownSoFar(draft: JsonRecord): string {
  const known = namedFacts(draft);
  return known && `Nimechukua: ${known}`;
}
