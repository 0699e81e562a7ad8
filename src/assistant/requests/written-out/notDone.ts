import { isCommonWord } from '@/assistant/requests/said-with/askedWords';
import { wrapped } from '@/core/text/wrapped';
import { doneForms } from '../../language/englishVerbs';

const BETWEEN = 'yet|ever|even|still|actually|really|fully|properly|been|being|gotten|got|it|them';
/** "Hasn't", "arent", "did not", "was never", "is yet to", "hazijawa updated" */
const NOT_DONE = new RegExp(
  wrapped`
    \b(?:
      (?:is|are|was|were|has|have|had|do|does|did)(?:n['’]?t|\s+not)|
      (?:(?:is|are|was|were|has|have|had)\s+)?(?:never|not|yet\s+to(?:\s+be)?)|ha(?:i|zi|li|ya|wa|ja)?jawa
    )\s+(?:(?:${BETWEEN})\s+)*(\p{L}{3,})(?:\s+(?:yet|so far))?(?!\p{L})
  `,
  'giu',
);
/** Who hasn't paid owes; what hasn't been paid, or is "not paid yet", is only open. */
const PAYS = /^(?:pay|paid|settled?)$/i;
const IS_PAID = /\bbe(?:en|ing)?\b|^(?:is|are|was|were)|^not\b.*\bpaid\b/i;

/**
 * "Haven't departed yet", "was never invoiced", "didn't arrive": `said-with/` has one way of each to say what nobody has
 * done.
 */
export const withNotDone = (words: string) =>
  words.replace(NOT_DONE, (said, verb: string) => {
    if (isCommonWord(said.toLowerCase())) return said;
    if (PAYS.test(verb)) return IS_PAID.test(said) ? 'not paid' : "haven't paid";
    const known = doneForms(verb.toLowerCase()).find((form) => isCommonWord(`not ${form}`));
    return known ? `not ${known}` : said;
  });

const DID = /(?<=\bdid\s+(?:\p{L}+\s+){1,3})\p{L}{4,}(?!\p{L})/giu;

/** "How much did we collect?": where only "collected" is known, that says the same. */
export const withDone = (words: string) =>
  words.replace(DID, (verb) => {
    const known = isCommonWord(verb.toLowerCase()) ? undefined : doneForms(verb.toLowerCase()).find(isCommonWord);
    return known ?? verb;
  });
