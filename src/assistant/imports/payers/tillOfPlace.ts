import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { wordsIn } from '@/assistant/imports/whole-file/wordsOfFile';
import { wrapped } from '@/core/text/wrapped';
import { namesCash } from '@/records/funding/fundingSources';

/** "Petty cash ya huko huko", "cash ya ofisi ya pale", "the till at the same place" */
const TILL_THERE = new RegExp(
  wrapped`
    (?<!\p{L})(?:(?:petty(?:\s+cash)?|cash(?:\s+box)?|till|kasha|keshi|float|hela|pesa|ofisi|office)\s+(?:(?:[yzl]a|of|at|in|from|the)\s+)*)+
    (?:(?:(?:huko|hapo|pale|kule|hapa)(?:\s*(?:huko|hapo|pale|kule|hapa))?|there|(?:that|the)?\s*same\s+(?:place|town))(?!\p{L}))
  `,
  'giu',
);

/** "The wiring was petty cash too" */
const BARE_TILL = /(?<!\p{L})petty(?:\s+cash)?(?!\p{L})/giu;

/** The only till that has paid any of the open costs is the one that "petty cash" means, unless a town is named with it. */
function withTillOfOthers(words: string, { rows, payers = [] }: ExpenseImportSession): string {
  if (words.search(BARE_TILL) < 0) return words;
  const tills = payers.filter(({ isCash }) => isCash);
  const said = new Set(wordsIn(words.replace(BARE_TILL, ' ')));
  const isNamed = tills.some(({ label }) => wordsIn(label).some((word) => !namesCash(word) && said.has(word)));
  const [till, another] = tills.filter(({ id }) => rows.some(({ paidBy }) => paidBy?.id === id));
  return till && !another && !isNamed ? words.replace(BARE_TILL, till.label) : words;
}

/** What tells where costs arose */
const placesOf = ({ rows }: ExpenseImportSession): ReadonlySet<string> =>
  new Set(
    rows
      .filter(({ isSkipped }) => !isSkipped)
      .flatMap(({ file, supplierLabel = '' }) =>
        wordsIn([file.description, file.beside, file.letterhead, file.supplierName, supplierLabel].join(' ')),
      ),
  );

/**
 * Whose till it is that a message only points at: the only one in a town that it names itself ("simu ya Tunduma, petty cash ya
 * huko"), else in one that the open costs or their file name.
 */
export function withTillOfPlace(words: string, open: ExpenseImportSession): string {
  if (words.search(TILL_THERE) < 0) return withTillOfOthers(words, open);
  const tills = (open.payers ?? []).filter(({ isCash }) => isCash);
  const isIn = (places: ReadonlySet<string>) =>
    tills.filter(({ label }) => wordsIn(label).some((word) => word.length > 2 && !namesCash(word) && places.has(word)));
  const [till, another] =
    [new Set(wordsIn(words.replace(TILL_THERE, ' '))), placesOf(open), new Set(wordsIn(open.fileName ?? ''))]
      .map(isIn)
      .find(({ length }) => length > 0) ?? [];
  return till && !another ? words.replace(TILL_THERE, till.label) : words;
}
