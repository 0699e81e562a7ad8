import type { CardHeader } from '@/resource-list/contract/cardHeader';
import type { RecordAmountReaders } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';

import { formatCardAmount } from './formatCardAmount';
import { removeRepeatedFacts } from './removeRepeatedFacts';

type CardTexts = Pick<CardHeader, 'amountAfterPrimary' | 'secondary' | 'meta'>;

const known = new WeakMap<Row, { readonly from: readonly string[]; readonly texts: CardTexts }>();

/** The texts below the title, without repeated facts. Cached by row, because every list change asks for them. */
export function buildCardTexts(row: Row, header: CardHeader, money: RecordAmountReaders): CardTexts {
  const { primary, subtitleAfterPrimary, amountAfterPrimary, amountNote, secondary, meta, rawStatus, status, lines } =
    header;
  const hasFigures = amountAfterPrimary !== '' || lines.length > 0;
  const said = [
    primary,
    subtitleAfterPrimary,
    amountNote,
    rawStatus,
    status,
    ...lines.map(({ label, value }) => `${label} ${value}`),
  ];
  const from = [...said, amountAfterPrimary, secondary, meta, `${hasFigures}`];
  const before = known.get(row);
  if (before?.from.every((text, index) => text === from[index])) return before.texts;

  const amount = hasFigures
    ? amountAfterPrimary
    : formatCardAmount(money.readAmount(row), [primary, subtitleAfterPrimary, secondary, meta]);
  const above = [...said, amount];
  const unsaid = removeRepeatedFacts(secondary, above);
  const texts = { amountAfterPrimary: amount, secondary: unsaid, meta: removeRepeatedFacts(meta, [...above, unsaid]) };
  known.set(row, { from, texts });
  return texts;
}
