import type { Meaning } from '@/assistant/requests/meanings';
import { findAnswer, type Weighed } from '@/assistant/requests/question-frame/findAnswer';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { saysOnly } from '@/assistant/requests/settled/settling';
import { askedAgain, countNamed, isMeasure, NO_SUBJECT, ONLY, topicOf } from '@/assistant/requests/talkBefore';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { NameKind } from '@/records/matching/mentions';

/** "How is this month compared to last month?": by what was earned and spent, where nothing else was spoken of. */
export const comparedAsWhole = (read: ReadRequest, before: AskedBefore | undefined): ReadRequest =>
  !before?.says.length &&
  read.says.has('compare') &&
  read.periods.length === 2 &&
  countNamed(read) === 0 &&
  saysOnly(read.says, ['compare', 'report'])
    ? { ...read, says: new Set<Meaning>(['compare', 'profit']) }
    : read;

const HAVE_TRUCKS: readonly NameKind[] = ['company', 'owner'];

/**
 * "And for QIM trucks only" below what was spent: of that company, and no list of what it owns. "Mwezi uliopita ilikuaje hiyo
 * gari?" only points at the truck, and asks the same of another month.
 */
export function ofTheirTrucks(read: ReadRequest, before: AskedBefore | undefined): ReadRequest {
  const isOfThatTruck = before?.plates.length === 1 && countNamed(read) === 0 && read.periods.length > 0;
  if (isOfThatTruck && read.says.has('that') && before.says.some(isMeasure) && saysOnly(read.says, ['trucks', 'that']))
    return { ...read, says: new Set() };
  const isOfTheirs =
    read.names.length > 0 && read.names.every(({ meant }) => HAVE_TRUCKS.includes(meant[0]?.kind ?? 'truck'));
  const isLimit = read.says.has('trucks') && saysOnly(read.says, ['trucks', 'that']) && ONLY.test(read.words);
  return isOfTheirs && isLimit && before?.says.some(isMeasure) ? { ...read, says: new Set() } : read;
}

/** "Which ones are we losing money on?" below the profit of one truck seeks among all of them. */
export const trucksThatLose = (read: ReadRequest, before: AskedBefore | undefined): ReadRequest =>
  read.says.has('which') &&
  read.says.has('loss') &&
  countNamed(read) === 0 &&
  before?.plates.length === 1 &&
  before.says.some(isMeasure)
    ? { ...read, says: new Set<Meaning>([...read.says, 'trucks']) }
    : read;

/** "Ni garage gani ilitengeneza?" below the repairs of a truck: whoever was paid for these, and no list of garages. */
export function whoDidIt(read: ReadRequest, before: AskedBefore): { found: Weighed; read: ReadRequest } | null {
  const again = askedAgain(read, before);
  const isOfSame =
    read.says.has('suppliers') &&
    countNamed(before) === 1 &&
    countNamed(read) + read.periods.length + read.left.length === 0 &&
    [...read.says].every((said) => said === 'suppliers' || NO_SUBJECT.includes(said) || before.says.includes(said));
  if (!isOfSame || topicOf(again) !== 'expenses') return null;
  const kept = [...again.says].filter((said) => said !== 'count' && said !== 'amount');
  const whole = { ...again, pointsBack: false, says: new Set<Meaning>([...kept, 'suppliers']) };
  const found = findAnswer(whole, 'loosely', 'expenses');
  return found && { found, read: whole };
}
