import { getKeyboardPageShift } from '@/platform/keyboard';

export interface ViewFrame {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

export interface Measurable {
  measureInWindow(report: (x: number, y: number, width: number, height: number) => void): void;
}

/** Position of a view in the visible window. Null if the view is missing or has no size. */
export function measureWindowFrame(view: Measurable | null | undefined): Promise<ViewFrame | null> {
  return new Promise((resolve) => {
    if (!view) return resolve(null);
    view.measureInWindow((x, y, width, height) =>
      resolve(width > 0 && height > 0 ? { x, y: y - getKeyboardPageShift(), width, height } : null),
    );
  });
}
