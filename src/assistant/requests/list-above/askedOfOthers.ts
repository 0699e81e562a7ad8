import type { AskedBefore } from '../../turn/conversationMemory';
import { isClear, listOf } from '../question-frame/findAnswer';
import type { ReadRequest } from '../readRequest';
import { type Understood, understand, withoutThatOne } from '../understand';

/** "Kuna oda nyingine?" below what lies in the store: of these goods, no order has been told yet. */
export function askedOfOthers(read: ReadRequest, before: AskedBefore): Understood | null {
  if (!before.answered || !read.says.has('others') || read.left.length > 0) return null;
  const says = new Set([...read.says].filter((said) => said !== 'others'));
  const whole = understand({ ...read, says }, before, 'loosely');
  // "Invoice zao nyingine" are of whoever was told.
  const pointsBack = read.pointsBack || read.says.has('that');
  const isOfSomebody = whole !== null && whole.read.names.length > 0 && whole.read.plates.length === 0;
  const isUntold = whole && (pointsBack ? isOfSomebody : listOf(whole.found) !== before.answered.about);
  // What names nothing by itself is asked of no other list.
  return isUntold && (whole.isCompleted || isClear(whole.found)) ? withoutThatOne(whole, read, before) : null;
}
