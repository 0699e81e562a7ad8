import { Platform } from 'react-native';

/** A slow phone may need this long until it shows the new window. Until then, people tap again. */
const OPENING_MS = 3_000;

interface OpenedWindow<Result> {
  readonly choice: Promise<Result>;
  taps: number;
}

/** What the user chooses in the window that is opening. */
let opening: Promise<unknown> | null = null;

/**
 * For functions that open the camera, the gallery, the file picker or the share panel. After two taps, phones open only
 * one window: Android would answer the second tap with an error, and on iPhones the first window would no longer react.
 * The last tap gets the user's choice, because some forms ignore answers to earlier ones. Earlier taps get undefined.
 */
export function openOnce<Options extends readonly unknown[], Result>(open: (...options: Options) => Promise<Result>) {
  let latest: OpenedWindow<Result> | null = null;
  return async (...options: Options): Promise<Result | undefined> => {
    // Some browsers never report that the user has closed the file picker. The next press must still open it.
    if (Platform.OS === 'web') return open(...options);
    if (!opening) {
      latest = { choice: open(...options), taps: 0 };
      ignoreTapsUntil(latest.choice);
    }
    const opened = latest;
    // Another kind of window is opening.
    if (!opened || opened.choice !== opening) return undefined;
    opened.taps += 1;
    const tap = opened.taps;
    const choice = await opened.choice;
    return tap === opened.taps ? choice : undefined;
  };
}

function ignoreTapsUntil(closed: Promise<unknown>): void {
  const allowNext = () => {
    clearTimeout(timer);
    if (opening === closed) opening = null;
  };
  const timer = setTimeout(allowNext, OPENING_MS);
  opening = closed;
  closed.then(allowNext, allowNext);
}
