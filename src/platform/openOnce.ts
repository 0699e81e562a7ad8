import { Platform } from 'react-native';

/** A slow phone may need this long until it shows the new window. Until then, people tap again. */
const OPENING_MS = 3_000;

let isOpening = false;

/**
 * Opens the camera, the gallery, the file picker or the share panel. After two taps, phones open only one of them:
 * Android would answer the second tap with an error, and on iPhones the first window would no longer react. The second
 * tap returns undefined.
 */
export async function openOnce<Result>(open: () => Promise<Result>): Promise<Result | undefined> {
  // Some browsers never report that the user has closed the file picker. The next press must still open it.
  if (Platform.OS === 'web') return open();
  if (isOpening) return undefined;
  isOpening = true;
  const timer = setTimeout(allowNext, OPENING_MS);
  try {
    return await open();
  } finally {
    clearTimeout(timer);
    allowNext();
  }
}

function allowNext(): void {
  isOpening = false;
}
