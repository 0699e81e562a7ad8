import { hasPhysicalKeyboard } from '@/platform/keyboard';
import { completeTypedFields } from './completeTypedFields';
import type { EnterKeyBehaviour } from './formButton';

const MARKS = {
  presses: { dataSet: { enter: 'presses' satisfies EnterKeyBehaviour } },
  stays: { dataSet: { enter: 'stays' satisfies EnterKeyBehaviour } },
};
const NONE = {};

export function formButtonProps(enter: EnterKeyBehaviour | null): object {
  return enter ? MARKS[enter] : NONE;
}

/**
 * With a computer's keyboard, Enter in the last field of a form presses its button, if the button allows it. Returns
 * false if there is no such button before `next`.
 */
export function pressFormButton(field: unknown, next: unknown, mayPress: boolean): boolean {
  if (!hasPhysicalKeyboard() || !(field instanceof HTMLElement)) return false;
  const button = [...document.querySelectorAll<HTMLElement>('[data-enter]')].find(
    (each) => follows(each, field) && each.getBoundingClientRect().width > 0,
  );
  if (!button || (next instanceof HTMLElement && !follows(next, button))) return false;
  if (mayPress && button.dataset.enter === ('presses' satisfies EnterKeyBehaviour)) {
    completeTypedFields();
    button.click();
  }
  return true;
}

function follows(later: Node, earlier: Node): boolean {
  return (earlier.compareDocumentPosition(later) & Node.DOCUMENT_POSITION_FOLLOWING) !== 0;
}
