import type { Mention, NameKind } from '@/records/matching/mentions';
import type { AskedBefore } from '../turn/conversationMemory';
import type { Meaning } from './meanings';
import type { ReadRequest } from './readRequest';

const PEOPLE: readonly NameKind[] = ['driver', 'owner', 'employee'];

/** "Fungo, sio Ngowi" below both Fatumas: of all who are called Fungo, the one who was told. */
function withNamesakeMeant(read: ReadRequest, { names, shown }: AskedBefore): ReadRequest {
  const told = [...names, ...(shown?.names ?? [])].filter(({ kind }) => PEOPLE.includes(kind));
  const meantOf = (mention: Mention): Mention => {
    const known = mention.meant.filter(({ kind, name }) => told.some((one) => one.kind === kind && one.name === name));
    return mention.meant.length > 1 && known.length > 0 ? { ...mention, meant: known } : mention;
  };
  return told.length > 0 && read.names.length > 0 ? { ...read, names: read.names.map(meantOf) } : read;
}

const IS_LEFT = /(?<!\p{L})\p{L}*baki\p{L}*|\bleft\b/iu;
const OTHERWISE: readonly Meaning[] = ['owed', 'unpaid', 'where'];

/**
 * "Yupi kabakiza kidogo?", "wapi imebaki ndogo?" below the money that lies with suppliers: what is left there, and neither
 * a customer's debt nor a place.
 */
function withBalanceMeant(read: ReadRequest, { says }: AskedBefore): ReadRequest {
  const isOfThat = says.includes('balance') && read.names.length === 0 && IS_LEFT.test(read.words);
  if (!isOfThat || !OTHERWISE.some((said) => read.says.has(said))) return read;
  const kept = [...read.says].filter((said) => !OTHERWISE.includes(said));
  return { ...read, says: new Set([...kept, 'balance' as const, 'which' as const]) };
}

/** A message whose words mean one thing only because of what was told before it. */
export const withWhatWasSpokenOf = (read: ReadRequest, before: AskedBefore | undefined): ReadRequest =>
  before ? withBalanceMeant(withNamesakeMeant(read, before), before) : read;
