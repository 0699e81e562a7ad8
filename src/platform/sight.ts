import type { View } from 'react-native';
import { Dimensions } from 'react-native';

const LOOK_EVERY_MS = 500;

/** Tells whenever a view comes into sight or leaves it. Gives back how to stop. */
export function followSight(view: View, onChange: (isInSight: boolean) => void): () => void {
  let was = false;
  const look = () =>
    view.measureInWindow((_left, top, _width, height) => {
      const isInSight = height > 0 && top < Dimensions.get('window').height && top + height > 0;
      if (isInSight !== was) onChange(isInSight);
      was = isInSight;
    });
  look();
  const timer = setInterval(look, LOOK_EVERY_MS);
  return () => clearInterval(timer);
}
