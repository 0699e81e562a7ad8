import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import type { Meaning } from '@/assistant/requests/meanings';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';

const BUYS = /\b\p{L}*(?:nunu|jaz)\p{L}*|\b(?:buy|buying|bought|purchased?|filled|refuel\p{L}*)\b/iu;
/** Then it says itself what it is about. */
const NOUN = /\b(?:gharama|matumizi|costs?|expenses?|spending|orders?|oda|agizo|maagizo)\b/i;

const FROM_WHOM = /\bfrom (?:whom|who|where)\b|\bkwa nani\b/i;
/** Nothing else is asked beside it: "tulinunua kwa nani hiyo?" */
const BESIDE_SELLER: readonly Meaning[] = ['who', 'that', 'where', 'expenses', 'orders'];

const WHICH_SELLER =
  /(?<!\p{L})(?:wakala|kituo|sheli|duka|agent|station|shop|supplier)\s+(?:gani|yupi|kipi|ipi)(?!\p{L})|\bwhich\s+(?:agent|station|shop|supplier)\b/iu;
const CLAIMS: readonly Meaning[] = ['owing', 'owed', 'debt', 'unpaid'];

/** "Wakala gani anatudai zaidi?" below what the border has cost: of those who do that, and not of all who sell something. */
function ofItsSellers(read: ReadRequest, before: AskedBefore | undefined): ReadRequest {
  const { words, says, names, plates, numbers } = read;
  const [goods, others] = COST_TYPES.filter((type) => before?.says.includes(type));
  const isOwn = names.length + plates.length + numbers.length > 0 || COST_TYPES.some((type) => says.has(type));
  const asksClaim = WHICH_SELLER.test(words) && CLAIMS.some((said) => says.has(said));
  // What is unpaid of some days is still asked of these.
  const wasOfDebt = CLAIMS.some((said) => before?.says.includes(said));
  if (!goods || others || isOwn || !asksClaim || wasOfDebt) return read;
  const ranks = [...says].filter((said) => said === 'most' || said === 'least');
  return { ...read, pointsBack: false, says: new Set<Meaning>(['expenses', goods, 'suppliers', 'unpaid', ...ranks]) };
}

/** "Tulinunua wapi zaidi?" below the diesel of a week: it was bought there, and nothing else. */
export function withGoodsMeant(asked: ReadRequest, before: AskedBefore | undefined): ReadRequest {
  const read = ofItsSellers(asked, before);
  const { words, says } = read;
  const isNamed = read.names.length + read.plates.length + read.numbers.length > 0;
  const wasOfGoods = before?.says.some((said) => COST_TYPES.some((type) => type === said)) === true;
  const isOfSeller = FROM_WHOM.test(words) && [...says].every((said) => BESIDE_SELLER.includes(said));
  if (wasOfGoods && isOfSeller && !isNamed) return { ...read, pointsBack: true, says: new Set(['suppliers', 'which']) };
  // "Ni nini kilinunuliwa?"
  const isBought = says.has('expenses') || says.has('orders');
  const isOfGoods = isBought && BUYS.test(words) && !NOUN.test(words);
  if (!wasOfGoods || !isOfGoods || COST_TYPES.some((type) => says.has(type))) return read;
  const others = [...says].filter((said) => !['expenses', 'orders', 'where'].includes(said));
  const seller: readonly Meaning[] = says.has('where') ? ['suppliers', 'which'] : [];
  return { ...read, says: new Set([...others, ...seller]) };
}
