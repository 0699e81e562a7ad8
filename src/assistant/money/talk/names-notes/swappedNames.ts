import { literally } from '@/assistant/language/phrases';
import { readCorrection } from '@/assistant/money/draft-changes/corrections';
import { PARTY_SORTS, type PartyNames, partyNames } from '@/assistant/money/names/knownNames';
import { withoutPossessive } from '@/assistant/reading/spelling/writtenForms';
import type { Turn } from '@/assistant/turn/turn';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { normalizeAssistantText } from '@/records/matching/assistantText';

/** Either side of a transfer may be any supplier: who takes whose place has to be said. */
const SIDES: Readonly<Record<string, string>> = { fromSupplierLabel: 'kutoka', toSupplierLabel: 'kwenda' };
/** "Hapana Gurudumu, Kibaha": a no to whom the summary names says that it isn't he. */
const NO_TO = /^(?:hapana|no)\s+(?=[^,.;]+[,.;:–—-]+\s)/iu;
/** "Wrong Swai, it's Ibrahim" below Rashid Swai: another one of that name. */
const OTHER_OF_NAME =
  /^(?:(?:hapana|no)[\s,.]+)?(?:wrong|(?:the )?other)\s+(\p{L}+)\s*[,.;:–—-]+\s*(?:(?:ni|it['’]?s|it is|i meant?)\s+)?(\p{L}+)\W*$/iu;
const LEADS_TO_NAME = /^(?:(?:the|ile|hiyo|huyo|kwa|kutoka|kwenda|from|to|[ywl]a)\s+)+/i;

const wordsOf = (text: string) => normalizeAssistantText(text).split(' ').filter(Boolean);

/** The one name of a draft that has all these words. */
export function labelWith(draft: JsonRecord, said: string): readonly [field: string, name: string] | null {
  const words = wordsOf(said);
  const [only, another] = Object.entries(draft).flatMap(([field, value]) => {
    const name = field.endsWith('Label') ? fieldText(value) : '';
    const has = wordsOf(name);
    return words.length > 0 && words.every((word) => has.includes(word)) ? [[field, name] as const] : [];
  });
  return only && !another ? only : null;
}

function withNamesakeDenied(words: string, draft: JsonRecord): string {
  return words.replace(OTHER_OF_NAME, (said, shared: string, meant: string) => {
    const [, name = ''] = labelWith(draft, shared) ?? [];
    const denied = name.replace(new RegExp(`(?<!\\p{L})${literally(shared)}(?!\\p{L})`, 'iu'), '').trim();
    return denied ? `sio ${denied} ni ${meant}` : said;
  });
}

const isKnown = (name: string, names: PartyNames) =>
  /^T \d{3} [A-Z]{3}$/.test(name) ||
  [...PARTY_SORTS, 'trades' as const].some((sort) => names[sort].has(normalizeAssistantText(name)));

/**
 * "Gurudumu hapana, Kibaha", "Kibaha, sio Gurudumu": whoever is named in place of another takes the other's place. "Sio
 * Frank ni Pendo" below Frank Shirima means only this part of the name, where somebody is called so.
 */
export async function withNamesSwapped(turn: Turn, draft: JsonRecord): Promise<Turn> {
  const typed = withNamesakeDenied(withoutPossessive(turn.words), draft);
  const { denied, meant } = [typed, typed.replace(NO_TO, 'sio ')]
    .map(readCorrection)
    .find((correction) => correction.denied !== '') ?? { denied: '', meant: '' };
  const out = denied.replace(LEADS_TO_NAME, '');
  const [field, name] = labelWith(draft, out) ?? ['', ''];
  const [said = '', more = ''] = meant.split(/(?=[,.;]\s)(.*)/su);
  if (!name || !said) return turn;
  const names = await partyNames(turn);
  const part = new RegExp(`(?<!\\p{L})${literally(out)}(?!\\p{L})`, 'iu');
  const whole = [name.replace(part, () => said), said].find((each) => each !== name && isKnown(each, names));
  if (!whole || labelWith(draft, whole)) return turn;
  const side = SIDES[field];
  const words = `${side ? `${side} ${whole}` : `${whole} badala ya ${out}`}${more}`;
  return { ...turn, words, text: words };
}
