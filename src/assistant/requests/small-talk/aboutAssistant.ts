import type { Meaning } from '@/assistant/requests/meanings';
import { type ReadRequest, readRequest } from '@/assistant/requests/readRequest';
import { wrapped } from '@/core/text/wrapped';

/** "Unaweza kunisaidia", "wewe unafanya", "are you able to do" */
const YOU_DO =
  /(?<!\p{L})(?:(?:u|m)na(?:weza|saidia|nisaidia|tusaidia|fanya)|waweza|wewe|nisaidie|can you|you can|are you able|do you)(?!\p{L})/iu;
const HELPS = /(?:saidi|fany)\p{L}*|\b(?:help|do)\b/iu;
/** "Unaweza kuniambia ni ipi?" asks for a record. */
const ASKS_WHAT = /(?<!\p{L})(?:nini|what|(?:kazi|kitu|vitu|mambo)\s+gani)(?!\p{L})/iu;
/** "Kazi gani" and "do for me" are no work on the road, and no tasks of somebody. */
const OF_WORK: readonly Meaning[] = ['which', 'trips', 'tasks', 'other'];
const BEFORE_LAST_CLAUSE = /^.*[,.;!]\s+/s;

/** "Unaweza kunisaidia na nini hasa wewe?", also behind "mimi ni mgeni hapa": it asks nothing of the records. */
export function asksWhatYouDo({ words, names, plates, numbers }: ReadRequest): boolean {
  const isOfRecords = names.length + plates.length + numbers.length > 0;
  const asked = words.replace(BEFORE_LAST_CLAUSE, '');
  if (isOfRecords || ![YOU_DO, HELPS, ASKS_WHAT].every((form) => form.test(asked))) return false;
  const { says, left, periods } = readRequest(asked);
  return (
    periods.length === 0 && left.every((word) => word === 'able') && [...says].every((said) => OF_WORK.includes(said))
  );
}

/** "Answer me in English from now on", "jibu kwa Kiingereza", "andika kwa kiswahili" */
const IN_LANGUAGE = new RegExp(
  wrapped`
    ^\W*(?:(?:please|kindly|tafadhali|naomba|can you|could you|unaweza|sasa|now|ok|sawa|basi)[\s,]+)*(?:
      (?:u|m|ku|u?ni)?
      (?:ji(?:bu|bie)|ongea|ongee|sema|seme|andika|andikie|zungumza|tumia|weka|wekee|iweke|badilisha|tafsiri)|
      answer|reply|respond|speak|talk|write|say|use|put|translate
    )?(?:\s+(?:me|us|it|that|this|hiyo|hizo|hayo|to me|back))*\s*(?:\b(?:kwa|in|into|to)\s+)?
    (?:english|kiingereza|kingereza|swahili|kiswahili)
    (?:\s+(?:please|tafadhali|tu|only|sasa|now|from now on|kuanzia sasa|always|instead))*\W*$
  `,
  'i',
);

/** Wishes for another language, and asks nothing. */
export const asksForLanguage = (words: string) => IN_LANGUAGE.test(words);
export const ONE_LANGUAGE =
  'Najibu kwa Kiswahili tu; uliza kwa Kiswahili au Kiingereza. I can only answer in Swahili, but you may ask in English.';
