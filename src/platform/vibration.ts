import { Vibration } from 'react-native';

const TWO_SHORT_ONES = [0, 40, 80, 40];

/** Tells the hand that something has worked. A device that can't does without. */
export function hapticSuccess(): void {
  try {
    Vibration.vibrate(TWO_SHORT_ONES);
  } catch {}
}
