import { beginsWithCommand } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import type { Upload } from '@/assistant/uploads/upload';

const COMES =
  /\b(?:hapa|kwenye (?:faili|file|sheet|excel|pdf)|(?:na|nina)(?:ku)?tum(?:a|ia)|here (?:is|are|it is|they are)|attached|(?:i'?m|i am) sending)\b/i;

/** "Kuna gari tatu hapa, palipoandikwa cash ni petty cash Dar": what is said of a file in the message before it. */
export function announcementIn(words: string): string {
  const isOther = hasQuestionWord(words) || beginsWithCommand(words) || readNamedAmounts(words).length > 0;
  return COMES.test(words) && !isOther ? words : '';
}

/** Of a list without words beside it. What a photo is for, its own words tell. */
export function wordsBeside({ files, words, session }: Upload): string {
  return words || (files.some(({ kind }) => kind === 'image') ? '' : session.announced);
}
