import { getKeyboardPageShift } from '@/platform/keyboard';

import { pressFormButton } from './formButton';
import { type Measurable, measureWindowFrame } from './measureWindowFrame';

export interface FormFieldEntry {
  readonly id: number;
  focus(): void;
  /** Position of the field's upper edge in the window. Null if the field can't get the focus. */
  measureY(): Promise<number | null>;
  /** The field's element in a browser. */
  element?(): object | null;
}

interface PlacedField {
  readonly entry: FormFieldEntry;
  readonly y: number;
}

const fields = new Map<number, FormFieldEntry>();
let lastId = 0;

export function nextFormFieldId(): number {
  lastId += 1;
  return lastId;
}

export function registerFormField(entry: FormFieldEntry): () => void {
  fields.set(entry.id, entry);
  return () => {
    if (fields.get(entry.id) === entry) fields.delete(entry.id);
  };
}

/**
 * Moves the focus to the next field on the screen. After the last one, it may press the form's button, unless `maySend`
 * is false. Returns false if neither follows.
 */
export async function focusFieldBelow(id: number, maySend = true): Promise<boolean> {
  const order = await fieldsInOrder();
  const at = order.findIndex(({ entry }) => entry.id === id);
  const next = at < 0 ? undefined : order[at + 1];
  if (pressFormButton(order[at]?.entry.element?.(), next?.entry.element?.(), maySend)) return true;
  next?.entry.focus();
  return next !== undefined;
}

/** Call this after a form was emptied for the next record. */
export async function focusFirstField(form: Measurable | null): Promise<void> {
  const [frame, order] = await Promise.all([measureWindowFrame(form), fieldsInOrder()]);
  if (frame) order.find(({ y }) => y >= frame.y && y < frame.y + frame.height)?.entry.focus();
}

async function fieldsInOrder(): Promise<readonly PlacedField[]> {
  const measured = await Promise.all([...fields.values()].map(async (entry) => ({ entry, y: await heightOf(entry) })));
  return measured.flatMap(({ entry, y }) => (y !== null && Number.isFinite(y) ? [{ entry, y }] : [])).sort(compare);
}

/** Browsers measure without waiting. Otherwise the next typed letter would go to the old field. */
async function heightOf(entry: FormFieldEntry): Promise<number | null> {
  const element = entry.element?.();
  if (typeof Element === 'undefined' || !(element instanceof Element)) return entry.measureY();
  const { top, width, height } = element.getBoundingClientRect();
  return width > 0 && height > 0 ? top - getKeyboardPageShift() : null;
}

/** In browsers, fields are in the order of the Tab key. On phones, they go from top to bottom. */
function compare(a: PlacedField, b: PlacedField): number {
  const [first, second] = [a.entry.element?.(), b.entry.element?.()];
  if (typeof Node !== 'undefined' && first instanceof Node && second instanceof Node) {
    return first.compareDocumentPosition(second) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1;
  }
  return a.y - b.y || a.entry.id - b.entry.id;
}
