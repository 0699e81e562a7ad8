import { customers } from '@/assistant/answers/records/contacts';
import { rowsOf } from '@/assistant/answers/records/recordList';
import { isCommonWord } from '@/assistant/requests/said-with/askedWords';
import { customerDisplayName } from '@/records/matching/customers';
import { type KnownName, mentionsIn, textWords } from '@/records/matching/mentions';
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

/** "Wateja wa Lubumbashi", "customers in Kigali" */
const CUSTOMERS_THERE =
  /(?<!\p{L})(?:wateja|mteja|customers?|clients?)\s+(?:(?:wa|wetu|our|walio[kp]o|wanaotoka|wa\s+kutoka|based)\s+)*(?:(?<=wa\s)|in\s+|from\s+|(?<=[kp]o\s))(\p{L}+(?:\s+es\s+salaam)?)(?!\p{L})/iu;
const OF_MONEY = /dai|deni|lip|\binvoices?\b|\bankara\b|\bow(?:e|es|ing)\b|\bpa(?:y|id)\b|debt/i;

/** What customers of a town owe or have paid is theirs, whatever road it was for: their names say who they are. */
export async function withCustomersThere(words: string, token: string): Promise<string> {
  const [said, town = ''] = CUSTOMERS_THERE.exec(words) ?? [];
  if (!said || !OF_MONEY.test(words)) return words;
  const names = [{ kind: 'place' as const, name: town, id: '' }];
  const there = await rowsOf(customers, token, { says: [], names }).catch(() => []);
  return there.length > 0 ? words.replace(said, there.map(customerDisplayName).join(', ')) : words;
}
