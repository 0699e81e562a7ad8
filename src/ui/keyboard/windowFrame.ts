import { pageShift } from '@/platform/keyboard';

export interface Frame {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

export interface Measurable {
  measureInWindow(report: (x: number, y: number, width: number, height: number) => void): void;
}

/** Position of a view in the visible window. Null if the view is missing or has no size. */
export function windowFrame(view: Measurable | null | undefined): Promise<Frame | null> {
  return new Promise((resolve) => {
    if (!view) return resolve(null);
    view.measureInWindow((x, y, width, height) =>
      resolve(width > 0 && height > 0 ? { x, y: y - pageShift(), width, height } : null),
    );
  });
}
