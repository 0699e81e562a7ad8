/*
 * Chooses the closing title and sentence by the outcome's status alone and keeps no state. Just
 * the refusal depends on an error, which goes through the parser.
 */
import { parseApiError } from './errorSentences';
import type { Outcome } from './submissionMemory';

/** What the user reads at the end of a submission, as title and sentence; `fallback` for a refusal without words. */
export function outcomeWords(outcome: Outcome, fallback: string): readonly [title: string, message: string] {
  switch (outcome.status) {
    case 'booked':
      // `isRepeat` means that the content or its form was sent before under the same key, so a
      // second record has to be entered anew.
      return outcome.isRepeat
        ? [
            'Booked once',
            'An earlier try had no answer, and the two count as one. Enter it again if you meant a second.',
          ]
        : ['Booked', 'It is in the books.'];
    case 'booked before':
      return [
        'Booked before',
        'The books hold what was sent earlier, and nothing new was booked. Look at the records.',
      ];
    case 'refused': {
      // The fallback serves twice: directly when there is no error, and as the parser's own way
      // out.
      const sentence = outcome.error === undefined ? fallback : parseApiError(outcome.error, fallback);
      return [
        'Not booked',
        outcome.isRepeat ? `${sentence} Look at the records: an earlier try may be why.` : sentence,
      ];
    }
    case 'unknown':
      return ['No clear answer', 'It may be booked. Send it again: it is booked only once.'];
    case 'held':
      // The title is that of the earlier submission which blocks this one, not of the one just
      // tried.
      return [
        'Nothing was sent',
        `An earlier try had no clear answer: ${outcome.open.title}. Send that one again first.`,
      ];
  }
}
