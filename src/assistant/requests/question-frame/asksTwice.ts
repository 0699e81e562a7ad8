import { wrapped } from '@/core/text/wrapped';
import { periodPlacesIn } from '../../language/askedPeriod';
import { asksForBoth } from '../../language/questionTests';
import { firstFewIn } from '../askedLimits';
import { clausesIn } from './clauses';

/** "Invoice ngapi, na zimelipwa ngapi?", "how much was received? Who owes us most?" */
const TWO_COUNTS = new RegExp(
  wrapped`
    \?\s.*\?\W*$|\b(?:\w*ngapi|kiasi gani)\b.*(?:,|\b(?:na|and)\b).*(?<!\bsiku\s)\b(?:\w*ngapi|kiasi gani)\b|
    \b\w*ngapi\b.*(?:,|\bna)\s+(?:\S+\s+){0,2}(?:zipi|yapi)\b|\bhow many\b.*\band which\b|
    \bhow (?:many|much)\b.*(?:,|\band\b).*\bhow (?:many|much)\b
  `,
  'i',
);

/**
 * "Wanadaiwa kiasi gani, na ngapi kati ya hizo ni dola?", "magari yote, yapi yapo safarini", "gharama moja moja nione
 * mafuta ni kiasi gani": the whole, and a part of it.
 */
export const WHOLE_AND_PART = new RegExp(
  wrapped`
    \b(?:\w*ngapi|kiasi gani|jumla|zote|yote|wote|moja moja|how (?:many|much)|total|all)\b.*(?:
      (?:,|\b(?:na|and)\b).*\b(?:kati ya (?:hizo|hizi|hayo|hao|hawa|ya[ko]e?)|(?:of|among) (?:them|these|those))\b|
      \b(?:ni|tu)(?:one|jue)\s.*\b(?:\w*ngapi|kiasi gani)\b
    )|\b(?:zote|yote|wote)\s*,\s*(?:zipi|yapi)\b
  `,
  'i',
);
/** "Imelipwa yote? Na advance je", "tumebakiza ngapi na diesel ambayo hatujawalipa", "ilikuwa wapi na ilitumia nini", "where is it, and has it been paid?" */
const TWO_THINGS = new RegExp(
  wrapped`
    \?\s+(?:na|and)\s|\b(?:\w*ngapi|kiasi gani)\b[^,.;?]*\sna\s+\S+\s+amba\p{L}+|
    \bwapi\b[^.;?]*(?:,|\bna)\s+(?:i|li|ya|zi)(?:li|me)(?:tumi|ingiz|gharim)\p{L}+|
    \bwhere (?:is|are)\b[^.;?]*\band (?:has|have|did|does|do)\b
  `,
  'iu',
);
/** "Yapi yapo safarini na yapi yamekaa tu?", "what did we bill them, and what is still open?" */
const TWO_CHOICES = /\b(yapi|zipi|ipi|which|what)\b.*(?:,|\b(?:na|and))\s+\1\b/i;

/** "Deni lao na invoice tatu kubwa", "what they owe, and the two largest invoices": the debt is that of all. */
const OWES = /\b(?:(?:ma)?deni|salio|balance|debts?|owes?|\w+dai(?:wa)?)\b/i;
const HAS_ROWS =
  /^\W*(?:na|and|pamoja na|together with|as well as)\b.*\b(?:invoices?|ankara|orders?|oda|malipo|payments?)\b/i;

const ASKS_ITSELF = new RegExp(
  wrapped`
    (?<!\p{L})(?:(?:a|wa|i|li|zi|ya|yu|tu|u|ni)(?:me|mesha|li|na|[kp]o|ta)\p{L}*)(?!\p{L}).*(?<!\p{L})
    (?:\p{L}*ngapi|kiasi gani|wapi|lini|nani)(?!\p{L})|(?<!\p{L})(?:a|wa|i|li|zi|ya)(?:na|li|me)\p{L}{3,}je(?!\p{L})
  `,
  'iu',
);

/** "Baobab wanadaiwa ngapi, na T 632 DFU imefika wapi?": each part has a verb and a question of its own. */
const asksInParts = (words: string) =>
  clausesIn(words, false).filter(({ from, to }) => ASKS_ITSELF.test(words.slice(from, to))).length > 1;

function asksForFewBeside(words: string): boolean {
  const few = firstFewIn(words, () => false);
  const beside = clausesIn(words, false).find(({ from, to }) => few !== null && from <= few.from && few.to <= to);
  return (
    beside !== undefined && HAS_ROWS.test(words.slice(beside.from, beside.to)) && OWES.test(words.slice(0, beside.from))
  );
}

/** "Jumla ya invoice za Oktoba, tulichopokea Oktoba": whoever names the same days twice asks twice. */
export function asksTwice(words: string): boolean {
  const [time, another] = periodPlacesIn(words);
  const isSame = time?.period.from === another?.period.from && time?.period.to === another?.period.to;
  const isParted = another !== undefined && /[,;]|\b(?:na|and)\b/i.test(words.slice(time?.to, another.from));
  return (
    [TWO_COUNTS, TWO_THINGS, WHOLE_AND_PART, TWO_CHOICES].some((form) => form.test(words)) ||
    asksForBoth(words) ||
    asksInParts(words) ||
    asksForFewBeside(words) ||
    (isSame && isParted)
  );
}
