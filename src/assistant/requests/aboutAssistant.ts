import type { Meaning } from './meanings';
import type { ReadRequest } from './readRequest';

/** "Unaweza kunisaidia", "wewe unafanya", "are you able to do" */
const YOU_DO =
  /(?<!\p{L})(?:(?:u|m)na(?:weza|saidia|nisaidia|tusaidia|fanya)|waweza|wewe|nisaidie|can you|you can|are you able|do you)(?!\p{L})/iu;
const HELPS = /(?:saidi|fany)\p{L}*|\b(?:help|do)\b/iu;
/** "Unaweza kuniambia ni ipi?" asks for a record. */
const ASKS_WHAT = /(?<!\p{L})(?:nini|what|(?:kazi|kitu|vitu|mambo)\s+gani)(?!\p{L})/iu;
/** "Kazi gani" and "do for me" are no work on the road, and no tasks of somebody. */
const OF_WORK: readonly Meaning[] = ['which', 'trips', 'tasks'];

/** "Unaweza kunisaidia na nini hasa wewe?": what the assistant can do is asked, and nothing of the records. */
export function asksWhatYouDo({ words, says, left, names, plates, numbers, periods }: ReadRequest): boolean {
  const isOfRecords = names.length + plates.length + numbers.length + periods.length > 0;
  const isUnknown = left.some((word) => word !== 'able');
  return (
    !isOfRecords &&
    !isUnknown &&
    [...says].every((said) => OF_WORK.includes(said)) &&
    [YOU_DO, HELPS, ASKS_WHAT].every((form) => form.test(words))
  );
}
