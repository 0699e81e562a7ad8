interface Anchor {
  readonly top: number;
  readonly height: number;
}

interface ModalWindow {
  readonly windowHeight: number;
  readonly keyboardOverlap: number;
  readonly safeTop: number;
  readonly safeBottom: number;
  /** The field's position in the window. Null until it is measured. */
  readonly anchor: Anchor | null;
  readonly preferBelow: boolean;
}

interface ListPlace {
  readonly side: 'above' | 'below';
  readonly top: number;
  readonly maxHeight: number;
}

const GAP = 6;

/** Position of the list in a modal picker: below the field, or above it if there is more room. */
export function getModalListPosition(window: ModalWindow): ListPlace {
  const topLimit = window.safeTop + 8;
  const { top, height } = window.anchor ?? { top: topLimit, height: 44 };
  const bottomCover = window.keyboardOverlap + Math.max(window.safeBottom, 8);
  const below = window.windowHeight - bottomCover - (top + height + GAP) - 8;
  const above = top - topLimit - GAP;
  if (!window.preferBelow && below < 170 && above > below) {
    // Never so high that the list would cover the field.
    const maxHeight = Math.max(48, Math.min(340, above));
    return { side: 'above', top: Math.max(topLimit, top - GAP - maxHeight), maxHeight };
  }
  return { side: 'below', top: top + height + GAP, maxHeight: Math.min(340, Math.max(90, below)) };
}
