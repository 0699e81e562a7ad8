import { type KnownName, mentionsIn, textWords } from '@/records/matching/mentions';
import { customers } from '../answers/records/contacts';
import { rowsOf } from '../answers/records/recordList';
import { isCommonWord } from './askedWords';
import { OWES } from './customerOfTruck';

/** "Karanga wa Lilongwe", and not "mzigo wa Karanga wa Lilongwe" */
const OF_TOWN = /^\s+(?:wa|of)\s+(\p{L}+(?:\s+es\s+salaam)?)(?!\p{L})/iu;
/** "Safina ya Zambia wana deni?", "Kopa Ridge, Lubumbashi, what do they owe": all that somebody owes is of no single road. */
const BESIDE_DEBTOR = /^,?\s+(?:(?:wa|ya|of|in|from)\s+)?(\p{L}+(?:\s+es\s+salaam)?)(?!\p{L})/iu;
const ITS_LOAD = /\b(?:mzigo|load|cargo)\s+(?:wa|of)\s+$/i;

/** The town where a customer has his office says who he is, and chooses none of his trips and invoices. */
export async function withoutOwnTown(words: string, known: readonly KnownName[], token: string): Promise<string> {
  const ofTown = OWES.test(words) ? BESIDE_DEBTOR : OF_TOWN;
  for (const { from, to, meant } of mentionsIn(textWords(words), known, isCommonWord)) {
    const [said = '', town = ''] = ofTown.exec(words.slice(to)) ?? [];
    const called = meant.filter(({ kind }) => kind === 'customer');
    if (!said || called.length === 0 || ITS_LOAD.test(words.slice(0, from))) continue;
    const names = [...called, { kind: 'place' as const, name: town, id: '' }];
    const there = await rowsOf(customers, token, { says: [], names }).catch(() => []);
    if (there.length > 0) return words.slice(0, to) + words.slice(to + said.length);
  }
  return words;
}
