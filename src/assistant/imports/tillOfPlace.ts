import { wrapped } from '@/core/text/wrapped';

import { namesCash } from '@/records/funding/fundingSources';

import type { ExpenseImportSession } from './importTypes';
import { wordsIn } from './wordsOfFile';

/** "Petty cash ya huko huko", "cash ya ofisi ya pale", "the till at the same place" */
const TILL_THERE = new RegExp(
  wrapped`
    (?<!\p{L})(?:(?:petty(?:\s+cash)?|cash(?:\s+box)?|till|kasha|keshi|float|hela|pesa|ofisi|office)\s+(?:(?:[yzl]a|of|at|in|from|the)\s+)*)+
    (?:(?:(?:huko|hapo|pale|kule|hapa)(?:\s*(?:huko|hapo|pale|kule|hapa))?|there|(?:that|the)?\s*same\s+(?:place|town))(?!\p{L}))
  `,
  'giu',
);

/** What tells where a cost arose */
const placesOf = ({ rows }: ExpenseImportSession) =>
  new Set(
    rows
      .filter(({ isSkipped }) => !isSkipped)
      .flatMap(({ file, supplierLabel = '' }) =>
        wordsIn([file.description, file.beside, file.letterhead, file.supplierName, supplierLabel].join(' ')),
      ),
  );

/** Whose till it is that a message only points at: the only one in a town that the open costs name. */
export function withTillOfPlace(words: string, open: ExpenseImportSession): string {
  if (words.search(TILL_THERE) < 0) return words;
  const places = placesOf(open);
  const [till, another] = (open.payers ?? []).filter(
    ({ isCash, label }) =>
      isCash && wordsIn(label).some((word) => word.length > 2 && !namesCash(word) && places.has(word)),
  );
  return till && !another ? words.replace(TILL_THERE, till.label) : words;
}
