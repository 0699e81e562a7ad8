import { Vibration } from 'react-native';

const TWO_SHORT_ONES = [0, 40, 80, 40];

export function hapticSuccess(): void {
  try {
    Vibration.vibrate(TWO_SHORT_ONES);
  } catch {}
}
