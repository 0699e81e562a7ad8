import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { saysNothing, turnsRound } from '@/assistant/reading/words-left/wordAccount';
import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';
import { type FileEntry, listed, summedUp } from './fileEntries';
import { asksWhatTillHolds, type OpenFile } from './fileQuestions';
import { ASKS_SUM, isBesideNames } from './linesAskedFor';

/** "Péage ndio nini?", "what does retrait mean?" */
const ASKS_MEANING = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      nd?i(?:y?o)?\s+(?:nini|kitu gani)|maana (?:yake|ya)|ina?maanisha|what(?:['’]?s| is| are| does| do)(?!\s+(?:the|our|my)\s)|meaning of|means?
    )(?!\p{L})
  `,
  'iu',
);
/** "Morogoro 1.8m ilikuwa ya nini?", "what was the 2.4m to Ulinzi for?" */
const ASKS_WHAT_FOR = /(?<!\p{L})(?:(?:ya|za|kwa ajili ya) nini|what\s.*\sfor|for what)(?!\p{L})/iu;
const ASKS_LEFT = /(?<!\p{L})(?:\p{L}*baki(?:a|ki|sha|za)?|salio|left|remain\p{L}*|balance)(?!\p{L})/iu;
const ALL = /(?<!\p{L})(?:jumla|total|zote|yote|all|everything|altogether)(?!\p{L})/iu;
/** "Jumla mpya ya zote", "imebaki ngapi kwa simu": beside these, any other word may choose something else. */
const SAYS_NO_MORE =
  /^(?:mpya|kuu|new|grand|simu|phone|wallet|akaunti|account|\p{L}*ba(?:ki|kish|kiz)\p{L}*|salio|balance|left|remain\p{L}*)$/u;
const LEAST_LETTERS = 3;

const plain = (text: string) => text.toLowerCase().normalize('NFD').replace(/\p{M}/gu, '');
const wordsIn = (text: string): readonly string[] => plain(text).match(/[\p{L}\d]+/gu) ?? [];
const textOf = ({ name, words = '' }: FileEntry) => `${name} ${words}`;

/** A line has the word, as one or as several ("fees"), or is of the kind of cost that it means. */
function linesWith(word: string, entries: readonly FileEntry[]): readonly FileEntry[] {
  const literal = entries.filter((entry) => wordsIn(textOf(entry)).some((own) => own === word || `${own}s` === word));
  const kind = costKindIn(word);
  return literal.length > 0 || kind === null ? literal : entries.filter((each) => costKindIn(textOf(each)) === kind);
}

/** Has the file somebody, or something, that is called so? */
export const isKnownTo = ({ title, entries }: OpenFile, name: string) =>
  wordsIn(name)
    .filter((word) => word.length >= LEAST_LETTERS)
    .some((word) => wordsIn(title).includes(word) || linesWith(word, entries).length > 0);

/** "Kwacha 8400 ni dola ngapi?": the figure stands in the line beside what is booked. */
function linesWithFigure(asked: string, entries: readonly FileEntry[]): readonly FileEntry[] {
  const figures = readNamedAmounts(asked).flatMap(({ value }) => value ?? []);
  const has = (entry: FileEntry) =>
    figures.some(
      (figure) =>
        Math.abs(entry.amount ?? 0) === figure || readNamedAmounts(textOf(entry)).some(({ value }) => value === figure),
    );
  return figures.length > 0 ? entries.filter(has) : [];
}

function tellMeaning(words: readonly string[], entries: readonly FileEntry[]): string | null {
  const told = words.flatMap((word) => {
    const [line] = linesWith(word, entries);
    return line ? listed(`"${word}"${line.kind ? ` ni ${line.kind}` : ''}:`, [line]) : [];
  });
  return told.length > 0 ? told.join('\n') : null;
}

/**
 * What would only be passed on to the company's server, and names nobody else, is asked of the file that lies open or was just
 * booked: what a word of it means, what the lines come to that have one of the question's words, or what is left.
 */
export function tellNearly(asked: string, { title, entries, balances }: OpenFile): string | null {
  if (turnsRound(asked) || asksWhatTillHolds(asked)) return null;
  const words = wordsIn(asked).filter(
    (word) => word.length >= LEAST_LETTERS && !isBesideNames(word) && !saysNothing(word) && !/^\d+$/.test(word),
  );
  const withFigure = linesWithFigure(asked, entries);
  if (withFigure.length > 0 && (ASKS_SUM.test(asked) || ASKS_WHAT_FOR.test(asked)))
    return listed(`Kwenye ${title}:`, withFigure);
  if (ASKS_MEANING.test(asked) && !ASKS_SUM.test(asked)) return tellMeaning(words, entries);
  if (!ASKS_SUM.test(asked)) return null;
  const chosen = words.map((word) => linesWith(word, entries)).filter(({ length }) => length > 0);
  const meant = entries.filter((entry) => chosen.every((lines) => lines.includes(entry)));
  if (chosen.length > 0) return meant.length > 0 ? summedUp(`Kwenye ${title}`, meant) : null;
  if (!words.every((word) => SAYS_NO_MORE.test(word) || wordsIn(title).includes(word) || ALL.test(word))) return null;
  if (ASKS_LEFT.test(asked)) return balances ? `Salio la mwisho kwenye ${title}: ${balances.closing}.` : null;
  return ALL.test(asked) ? summedUp(`Kwenye ${title}`, entries) : null;
}
