import { type ExpenseImportRow, type ExpenseImportSession, lineAt } from '@/assistant/imports/importTypes';

import { hasQuestionWord } from '@/assistant/language/questionTests';
import { listed } from '@/assistant/uploads/questions/fileEntries';
import type { OpenFile } from '@/assistant/uploads/questions/fileQuestions';
import { wrapped } from '@/core/text/wrapped';
import { plateOfLine } from './routeResolution';

const TRUCK = '(?:ma)?(?:gari|lori)|trucks?|lorry|lorries|vehicles?|plates?';
const NOT_OURS = wrapped`
  (?:
    (?:ambal?[oy]\p{L}*\s+)?(?:(?:li|ya|i|zi)si(?:lo|yo|zo|o)(?:\s+(?:la|ya|kuwa))?|si(?:yo|o)?)\s+(?:la\s+|ya\s+)?(?:[lyzw]etu|kwetu|la kampuni|ya kampuni)|
    (?:(?:that|which)(?:['’]s)?\s+)?(?:(?:is|are)\s+not|(?:is|are)n['’]?t|not)\s+(?:ours?|our own|one of ours)
  )
`;
/** "Gari lisilo letu", "the truck that isn't ours" */
const OTHERS_TRUCK = new RegExp(String.raw`(?<!\p{L})(?:${TRUCK})\s+(?:\p{L}+\s+)?${NOT_OURS}(?!\p{L})`, 'iu');
/** "Ile ya gari lisilo letu", as the name of a line */
const OF_OTHERS_TRUCK = new RegExp(
  String.raw`(?<!\p{L})(?:(?:ile|hiyo|zile|the|that|one|line|mstari|diesel|mafuta)\s+)*(?:(?:ya|za|la|wa|of|for|with)\s+)?(?:(?:the|a|that|hilo|lile)\s+)*${OTHERS_TRUCK.source}`,
  'iu',
);

export const isOfUnknownTruck = ({ file, unknownPlate }: ExpenseImportRow) =>
  unknownPlate !== undefined && plateOfLine(file) === unknownPlate;

const linesOfOthers = ({ rows }: ExpenseImportSession) =>
  rows.flatMap((row, at) => (isOfUnknownTruck(row) ? lineAt(rows, at) : []));

/** "Only ours please", "za kwetu tu", "magari yetu tu" */
const ONLY_OURS = new RegExp(
  wrapped`
    ^\W*(?:
      (?:(?:we|i)\s+\p{L}+\s+|take\s+|book\s+)?(?:only|just)\s+(?:the\s+)?(?:ours|our(?:\s+own)?\s+(?:trucks?|ones?|lines?|lorries))|
      (?:(?:ni|za|ya|weka|chukua|hizo|zile|(?:ma)?gari|(?:ma)?lori)\s+)*(?:[yz]etu|kwetu)\s+(?:tu|pekee)
    )(?:\s+(?:please|tafadhali|hapo|hapa|humo))*\W*$
  `,
  'iu',
);

/** The lines of trucks that the company doesn't have, where only its own shall be booked; null where that isn't said. */
export const othersLeftOut = (clause: string, { rows }: ExpenseImportSession): readonly string[] | null =>
  ONLY_OURS.test(clause)
    ? rows.flatMap((row, at) =>
        row.unknownPlate !== undefined && row.file.truckHint.trim() !== '' ? `mstari ${lineAt(rows, at)} ruka` : [],
      )
    : null;

const asks = (words: string) =>
  words.includes('?') || hasQuestionWord(words) || /^\W*(?:je|kuna|any|is|are)\s/i.test(words);

/** "Ile ya gari lisilo letu acha": the only line with a truck that the company doesn't have. */
export function withOthersTruckNamed(words: string, open: ExpenseImportSession): string {
  const [line, another] = OTHERS_TRUCK.test(words) && !asks(words) ? linesOfOthers(open) : [];
  return line === undefined || another !== undefined ? words : words.replace(OF_OTHERS_TRUCK, `mstari ${line}`);
}

/** "Kuna gari si letu humo?" */
export function tellOthersTrucks(
  words: string,
  open: ExpenseImportSession,
  { title, entries }: OpenFile,
): string | null {
  if (!OTHERS_TRUCK.test(words) || !asks(words)) return null;
  const lines = linesOfOthers(open);
  const those = entries.filter(({ line }) => line !== undefined && lines.includes(line));
  return those.length > 0
    ? listed(`Ndiyo, si la kampuni, kwenye ${title}:`, those)
    : `Hapana: magari yote ya ${title} ni ya kampuni.`;
}
