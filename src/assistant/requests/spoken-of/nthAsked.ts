import { isPlace } from '@/assistant/requests/reader/placeRoles';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { mentionsOf, NO_SUBJECT } from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';

const PERSON = /\bwa (?:kwanza|pili|tatu)\b/i;

/** A driver stands for his truck. */
function kindOf({ names: [name] }: AskedBefore): string {
  return name === undefined || name.kind === 'driver' ? 'truck' : name.kind;
}

/** "Mtu wa hao wa tatu ni nani?" below who comes second: that answer has one name, and the list before it has told all. */
function nthOfListBefore(read: ReadRequest, { shown, after }: AskedBefore): ReadRequest | null {
  const line = read.nth && shown?.lines.length === 0 ? after?.shown?.lines[read.nth - 1] : undefined;
  const name = after?.shown?.names?.find((each) => each.name === line);
  const asked = [...read.says].filter((said) => said !== 'that');
  if (!name || asked.every((said) => NO_SUBJECT.includes(said))) return null;
  return { ...read, says: new Set(asked), nth: undefined, pointsBack: false, names: mentionsOf({ names: [name] }) };
}

/** "La kwanza lilikuwa na safari ya Kigali?" after one person's truck and then another's: the one asked for first. */
export function withNthAsked(read: ReadRequest, before: AskedBefore | undefined): ReadRequest {
  const { words, nth, names, plates, numbers } = read;
  const namesOther =
    plates.length + numbers.length > 0 || names.some(({ meant }) => !meant.every(({ kind }) => isPlace(kind)));
  if (!before?.after || !nth || namesOther) return read;
  const ofList = nthOfListBefore(read, before);
  if (ofList) return ofList;
  // "Wa kwanza" is a person, and none of his invoices.
  const isOfList = (before.shown?.lines.length ?? 0) > 1 && !(PERSON.test(words) && before.names.length === 1);
  const requests = [before.after.after, before.after, before].filter((each) => each !== undefined);
  const areOneEach = requests.every((each) => each.names.length + each.plates.length === 1);
  const areAlike = requests.every((each) => kindOf(each) === kindOf(before));
  const one = requests[nth - 1];
  if (isOfList || !areOneEach || !areAlike || !one) return read;
  const says = new Set([...read.says].filter((said) => said !== 'that'));
  return {
    ...read,
    says,
    nth: undefined,
    pointsBack: false,
    names: [...mentionsOf(one), ...names],
    plates: one.plates,
  };
}
