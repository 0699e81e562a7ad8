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

/** Where a view stands in the visible window; null when it isn't there or takes no room. */
export function windowFrame(view: Measurable | null | undefined): Promise<Frame | null> {
  return new Promise((resolve) => {
    if (!view) return resolve(null);
    view.measureInWindow((x, y, width, height) =>
      resolve(width > 0 && height > 0 ? { x, y: y - pageShift(), width, height } : null),
    );
  });
}
