export interface FormFieldEntry {
  readonly id: number;
  focus(): void;
  /** The field's upper edge in the window; null when it can't take the focus. */
  measureY(): Promise<number | null>;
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

/** Moves the focus to the field that stands next below on the screen; false when there is none. */
export async function focusFieldBelow(id: number): Promise<boolean> {
  const below = await fieldBelow(id);
  below?.focus();
  return below !== undefined;
}

async function fieldBelow(id: number): Promise<FormFieldEntry | undefined> {
  const measured = await Promise.all([...fields.values()].map(async (entry) => ({ entry, y: await entry.measureY() })));
  const order = measured
    .flatMap(({ entry, y }) => (y !== null && Number.isFinite(y) ? [{ entry, y }] : []))
    .sort((a, b) => a.y - b.y || a.entry.id - b.entry.id);
  const at = order.findIndex(({ entry }) => entry.id === id);
  return at < 0 ? undefined : order[at + 1]?.entry;
}
