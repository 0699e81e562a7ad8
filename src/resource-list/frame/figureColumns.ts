import type { CardLine } from '@/resource-list/contract/cardHeader';

const SHORT_WIDTH = 60;
const AMOUNT_WIDTH = 98;
/** Average width of a letter in a caption. */
const LETTER_WIDTH = 5.9;

/** Depends only on the caption, so that the column is equally wide in every row. */
export function figureColumnWidth({ label, isShort = false }: Pick<CardLine, 'label' | 'isShort'>): number {
  return isShort ? SHORT_WIDTH : Math.max(AMOUNT_WIDTH, label.length * LETTER_WIDTH);
}

export function figureCaption(text: string): string {
  return text.replace(/:$/, '');
}
