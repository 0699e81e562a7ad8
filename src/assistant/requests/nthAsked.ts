import type { AskedBefore } from '../turn/conversationMemory';
import { isPlace } from './placeRoles';
import type { ReadRequest } from './readRequest';
import { mentionsOf } from './talkBefore';

const PERSON = /\bwa (?:kwanza|pili|tatu)\b/i;

/** A driver stands for his truck. */
function kindOf({ names: [name] }: AskedBefore): string {
  return name === undefined || name.kind === 'driver' ? 'truck' : name.kind;
}

/** "La kwanza lilikuwa na safari ya Kigali?" after one person's truck and then another's: the one asked for first. */
export function withNthAsked(read: ReadRequest, before: AskedBefore | undefined): ReadRequest {
  const { words, nth, names, plates, numbers } = read;
  const namesOther =
    plates.length + numbers.length > 0 || names.some(({ meant }) => !meant.every(({ kind }) => isPlace(kind)));
  if (!before?.after || !nth || namesOther) return read;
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
