/*
 * Turns short English questions and pointing phrases into Swahili by rewriting rules, without
 * parsing whole sentences. A text is first stripped of contractions and filler words, then its
 * question word is cut off and the rest is tried as a verb phrase and after that as a phrase with
 * "is" or "have". The verb table gives the stem, and the subject, tense and negation are joined to
 * it as prefixes. Words that no rule knows, such as names and nouns, stay as typed. Null means
 * that nothing was turned, so callers must be ready for it.
 */
import { type EnglishVerb, verbAt } from './englishVerbs';

type OtherWords = readonly [written: RegExp, meant: string];
const replaced = (words: string, by: readonly OtherWords[]) =>
  by.reduce((text, [written, meant]) => text.replace(written, meant), words);

/** "Haven't", "whats", "they're": two words, however they were typed. */
const CONTRACTIONS: readonly OtherWords[] = [
  [/\bcan['’]?t\b/gi, 'can not'],
  [/\bwon['’]?t\b/gi, 'will not'],
  [/\b(is|are|was|were|has|have|had|do|does|did)n['’]?t\b/gi, '$1 not'],
  [/\b(it|he|she|here)['’]s\b|\b(what|where|who|when|how|that|there)['’]?s\b/gi, '$1$2 is'],
  [/\b(?!were\b)(they|we|you)['’]?re\b/gi, '$1 are'],
  [/\b(they|we|you|i)['’]?ve\b/gi, '$1 have'],
];
const OPENING =
  /^(?:(?:and|so|but|ok(?:ay)?|oh|ah+|well|then|hm+|right|now|please|thanks|thank you|no wait|wait|sorry|alright)\b[\s,.!]*)+/i;
const CLOSING = /(?:[\s,.!?]+(?:please|pls|then|though|again|exactly|right|lol|btw|by the way|actually))*[\s.!?]*$/i;
/**
 * Needs the pronoun at the very end, so plain applies it after the closing words and the question
 * mark are gone. "Is anybody on it?" then holds "dealing with", which the verb table knows.
 */
const ON_IT: OtherWords = [/(?<=\b(?:any|some)(?:body|one)) on (it|them|this|that)$/i, ' dealing with $1'];
const plain = (typed: string) =>
  replaced(replaced(typed, CONTRACTIONS).replace(OPENING, '').replace(CLOSING, ''), [ON_IT]).trim();

/** What points at somebody, and what joins it. */
const POINTING: readonly OtherWords[] = [
  [/^it\b\s*/i, 'hiyo '],
  [/^(?:he|she|they)\b\s*/i, ''],
  [/\b(?:the )?same (\p{L}+)/giu, '$1 hiyo hiyo'],
  [/\b(?:at present|at the moment|currently)\b/gi, 'sasa'],
  [/\bthe other one\b/gi, 'nyingine'],
  [/\bthe other(?: one)?s\b/gi, 'zingine'],
  [/\b(?:that|this) one\b/gi, 'hiyo'],
  [/\bthat (\p{L}+)/giu, '$1 hiyo'],
  [/\b(?:of|among|from) (?:them|those|these)\b/gi, 'kati yao'],
  [/\b(?:its|his|her) (\p{L}+)/giu, '$1 yake'],
  [/\btheir (\p{L}+)/giu, '$1 zao'],
  [/\b(?:those|these) two\b/gi, 'hizo mbili'],
  [/\b(?:those|these|them)(?: ones)?\b/gi, 'hizo'],
  [/\bthe (\p{L}+) ones?\b/giu, 'ya $1'],
  [/\bthe ones? (?:for|in|at|of|from|to) /gi, 'ya '],
  [/^to us\b/i, 'kwetu'],
  [/^(?:to|at)(?:\s+|$)/i, ''],
  [/\b(?:yet|still)\b/gi, 'bado'],
  [/\bthere\b/gi, 'hapo'],
];
/**
 * The rules run in order on each other's results, so narrow ones must stay above broad ones: "the
 * other one" has to become "nyingine" before the rule for "the ... one" could make it "ya other".
 * "that truck" gives "truck hiyo", as the pointing word follows the noun.
 */
const pointed = (words: readonly string[]) => replaced(words.join(' '), POINTING).trim();

const IS = /^(?:is|are|was|were)$/i;
const HAS = /^(?:has|have|had)$/i;
const DOES = /^(?:do|does|did|will)$/i;
const isAuxiliary = (word = '') => [IS, HAS, DOES].some((form) => form.test(word));
/**
 * A lookahead, so the auxiliary is checked but not cut off with the question word; saidByVerb
 * still needs it as its first word.
 */
const ONE_VERB = '(?=\\s(?:is|was|has|does)\\b)';
const AUXILIARY = '(?=\\s(?:is|are|was|were|has|have|do|does|did|will)\\b)';
const OF_THEM = '(?:\\s(?:of|among)\\s(?:them|those|these))?';

interface Asked {
  readonly written: RegExp;
  readonly meant: string;
  /** Whoever is asked for may have done it himself: "who paid". */
  readonly by?: string;
}
/**
 * The first match wins, so "who else" stands above "who", and "which" before a singular verb above
 * the plural "which". An entry with "by" can itself be the subject, and that value is the verb's
 * prefix.
 */
const ASKED: readonly Asked[] = [
  { written: /^since when\b/i, meant: 'tangu lini' },
  { written: /^(?:for )?how long\b/i, meant: 'muda gani' },
  { written: new RegExp(`^how (?:much|many)(?:$|${AUXILIARY})`, 'i'), meant: 'kiasi gani' },
  { written: /^how many (?:of (?:them|those|these)|ones)\b/i, meant: 'ngapi', by: 'zi' },
  { written: new RegExp(`^which(?: one)?${OF_THEM}${ONE_VERB}`, 'i'), meant: 'ipi', by: 'i' },
  { written: new RegExp(`^(?:which|what) (?!ones?\\b)(\\p{L}+)${AUXILIARY}`, 'iu'), meant: '$1 gani' },
  { written: new RegExp(`^which(?: ones?)?${OF_THEM}(?!\\S)`, 'i'), meant: 'zipi', by: 'zi' },
  { written: /^who else\b/i, meant: 'nani mwingine', by: 'a' },
  { written: /^who\b/i, meant: 'nani', by: 'a' },
  { written: /^when\b/i, meant: 'lini' },
  { written: /^where\b/i, meant: 'wapi' },
  { written: /^why\b/i, meant: 'kwa nini' },
  { written: /^what\b/i, meant: 'nini' },
];

const PRONOUNS: Readonly<Record<string, string>> = {
  i: 'ni',
  we: 'tu',
  you: 'u',
  he: 'a',
  she: 'a',
  it: 'i',
  that: 'i',
  this: 'i',
};
const ARE_MANY = /^(?:they|those|these|(?:any|all|both) of (?:them|those|these)|both)$/i;
const SOMEBODY = /^(?:any|some)(?:body|one)$/i;

/** Who does it, as the verb says so, and as he is named before it. */
function doer(words: readonly string[], { ofThings }: EnglishVerb): readonly [prefix: string, named: string] {
  // The whole phrase must match to count as a pronoun: "that" gives the prefix i, while "that
  // truck" falls through to the last line and is kept as a name before the verb.
  const said = words.join(' ');
  const prefix = PRONOUNS[said.toLowerCase()];
  if (prefix) return [prefix, ''];
  if (SOMEBODY.test(said)) return ['a', 'kuna mtu'];
  if (ARE_MANY.test(said)) return [ofThings ? 'zi' : 'wa', ''];
  return [ofThings ? 'i' : 'a', pointed(words)];
}

/**
 * These prefixes merge with the negation, giving "sijalipa", "hajalipa" and "hujalipa". The others
 * just get ha in front, as zi does in "hazijafika".
 */
const NOT_BY: Readonly<Record<string, string>> = { ni: 'si', a: 'ha', u: 'hu' };
/**
 * Words that may stand before the verb without being part of a name. "not" and "been" change its
 * form; the rest are dropped.
 */
const BETWEEN = /^(?:not|yet|been|already|still|ever|even)$/i;

/** "Has", "not", "paid" as "hajalipa" */
function inOneWord(prefix: string, auxiliary: string, between: readonly string[], verb: EnglishVerb): string {
  const isDoneTo = !verb.isDoing && (IS.test(auxiliary) || between.includes('been'));
  const said = isDoneTo ? verb.passive : verb.active;
  // Negation is settled before tense, so "did not pay" and "has not paid" both get ja.
  if (between.includes('not')) return `${NOT_BY[prefix] ?? `ha${prefix}`}ja${said}`;
  if (/^will$/i.test(auxiliary)) return `${prefix}ta${said}`;
  // Must come before the test for the present: in "did they pay" the form "pay" is a present one,
  // yet the answer is "walilipa". Without an auxiliary, a past form such as "who paid" also gets
  // li.
  if (/^did$/i.test(auxiliary) || (auxiliary === '' && !verb.isPresent)) return `${prefix}li${said}`;
  // The check for "has" matters for forms that serve twice: "come back" is listed as present, but
  // "has it come back" must give "imerudi".
  return verb.isDoing || (verb.isPresent && !HAS.test(auxiliary)) ? `${prefix}na${said}` : `${prefix}me${said}`;
}

/** "Pay them" is "walipa"; whoever else is named follows the verb. */
const TO_WHOM: Readonly<Record<string, string>> = { them: 'wa', him: 'm', her: 'm', us: 'tu' };
const IS_DONE_TO_PEOPLE = /^(?:lipa|toza|pigia)$/;
function withObject(verb: EnglishVerb, behind: readonly string[]): EnglishVerb {
  // behind starts at the verb, so the word at verb.length is the one right after it.
  const whom = IS_DONE_TO_PEOPLE.test(verb.active) ? TO_WHOM[behind[verb.length]?.toLowerCase() ?? ''] : undefined;
  // The object goes between prefix and stem, as in "tumewalipa" for "have we paid them". The
  // length grows by one so that the pronoun isn't told again after the verb.
  return whom ? { ...verb, active: whom + verb.active, length: verb.length + 1 } : verb;
}

const LONGEST_NAME = 5;

/** "Have they paid today", "haven't arrived yet": the verb says who has done it, and whether it was done. */
function saidByVerb({ meant, by }: Asked, words: readonly string[]): string | null {
  const auxiliary = isAuxiliary(words[0]) ? (words[0] ?? '') : '';
  const rest = words.slice(auxiliary ? 1 : 0);
  const first = by ? 0 : 1;
  // Tries ever longer subjects until a verb follows, starting with none if the question word can
  // be the subject. Without an auxiliary no subject is looked for, so "when they paid" ends in
  // null.
  for (let to = first; auxiliary ? to <= LONGEST_NAME : to === 0; to += 1) {
    // "Haven't they paid" has become "have not they paid", so a "not" ahead of the subject is
    // taken out of the name and added to the words between.
    const isNotFirst = to > 0 && rest[0] === 'not';
    const named = rest.slice(isNotFirst ? 1 : 0, to);
    const behind = rest.slice(to);
    const length = behind.findIndex((word) => !BETWEEN.test(word));
    // The index is -1 when nothing but in-between words is left, which means there is no verb
    // here.
    const found = length < 0 ? null : verbAt(behind.slice(length));
    if (!found || (to > 0 && named.length === 0)) continue;
    const verb = withObject(found, behind.slice(length));
    const between = [...(isNotFirst ? ['not'] : []), ...behind.slice(0, length)];
    const [prefix, name] = to === 0 ? [by ?? '', ''] : doer(named, verb);
    const said = `${name} ${inOneWord(prefix, auxiliary, between, verb)}`;
    const others = pointed(behind.slice(length + verb.length));
    // A question word that is the subject leads, as in "nani amelipa"; otherwise it comes last, so
    // "when did they arrive" gives "zilifika lini".
    return to === 0 ? `${meant} ${said} ${others}` : `${said} ${others} ${meant}`;
  }
  return null;
}

const HAVE = /^(?:do|does) (he|she|it|they|we) (?:even )?have\b|^(?:has|have) (he|she|it|they|we) got\b/i;
const HAVE_SAID: Readonly<Record<string, string>> = { he: 'ana', she: 'ana', they: 'wana', we: 'tuna' };
const WHERE_OR_WHOSE = /^(?:from|of|for|in|at)\b\s*/i;

const HAS_BEEN = /^(?:has|have) (\p{L}+) been\b/iu;

/** "Where is that vehicle", "who are the customers", "does he have a phone" */
function saidOfBeing({ meant }: Asked, words: readonly string[]): string | null {
  const [, does, has] = HAVE.exec(words.join(' ')) ?? [];
  const owner = (does ?? has)?.toLowerCase();
  if (owner) return `${meant} ${HAVE_SAID[owner] ?? 'ina'} ${pointed(words.slice(3))}`;
  // "has it been" is read as "is it", so the checks below need to know one pattern only.
  const [is = '', ...rest] = words.join(' ').replace(HAS_BEEN, 'is $1').split(' ');
  if (!IS.test(is)) return null;
  const named = pointed(rest);
  // "Where is that truck" gives "truck hiyo iko wapi"; "are" and "were" take the plural "ziko".
  if (meant === 'wapi') return `${named} ${/^(?:are|were)$/i.test(is) ? 'ziko' : 'iko'} ${meant}`;
  // "Which are from Lusaka" becomes "zipi ni za Lusaka"; the English preposition is dropped
  // because "za" stands for it.
  if (meant && WHERE_OR_WHOSE.test(named)) return `${meant} ni za ${named.replace(WHERE_OR_WHOSE, '')}`;
  // "How long has it been there" reaches this as "hiyo hapo" and leaves as "iko hapo muda gani".
  if (meant === 'muda gani') return `${named.replace(/^hiyo\b/, 'iko')} ${meant}`;
  return meant === 'nani' ? `${named.replace(/^the /i, '')} ni ${meant}` : null;
}

/** "The Lusaka one" */
const LONGEST_PART = 5;

function questionInSwahili(words: string): string | null {
  const asked = ASKED.find(({ written }) => written.test(words));
  const [found = '', noun = ''] = asked?.written.exec(words) ?? [];
  const rest = words
    .slice(found.length)
    .split(/[\s,]+/)
    .filter(Boolean);
  // Without a question word the meaning is empty, which leaves a yes-or-no question: "have they
  // paid" is "wamelipa?".
  const meant = { ...asked, meant: asked?.meant.replace('$1', noun) ?? '' } as Asked;
  // A bare question word counts only if nothing follows it. With words left over that neither
  // reading understood, the result is null rather than half a question.
  const said = saidByVerb(meant, rest) ?? saidOfBeing(meant, rest) ?? (rest.length === 0 && asked ? meant.meant : null);
  return said && `${said.replace(/\s+/g, ' ').trim()}?`;
}

/**
 * "Which haven't arrived yet?" as "zipi hazijafika bado?": in Swahili one word says who does what, and whether it was done,
 * and whatever reads a message knows it. Null for what would stay as it is.
 */
export function inSwahili(typed: string): string | null {
  const words = plain(typed);
  const each = words.split(/\s+/);
  // Only a short text without an auxiliary is taken for part of a question, such as "the Lusaka
  // one", which becomes "ya Lusaka?".
  const isPart = each.length <= LONGEST_PART && !each.some(isAuxiliary);
  const said = isPart ? pointed([words]) : words;
  // Compared with the stripped text, so taking off a "please" alone doesn't count as a change.
  return questionInSwahili(words) ?? (said === words ? null : `${said}?`);
}

/** "Where is that vehicle?", "is anybody on it?": English words alone don't tell that it is one that was spoken of. */
const POINTS =
  /\bthat (?!much|many|have|were|will|does)\p{L}{4,}|\bdealing with (?:it|that|them|this)\b|^(?:did|have) we (?:\p{L}+ )?(?:pay|paid) (?:them|him|her)\b/iu;
/**
 * Stricter than inSwahili: the text must match POINTS and be readable as a question, and phrases
 * that are merely parts are not turned.
 */
export const pointingInSwahili = (typed: string): string | null =>
  POINTS.test(plain(typed)) ? questionInSwahili(plain(typed)) : null;
