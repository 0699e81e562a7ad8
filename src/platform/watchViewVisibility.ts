import { Dimensions, type ViewInstance } from 'react-native';

const LOOK_EVERY_MS = 500;

/** Calls `onChange` when a view appears on the screen or leaves it. */
export function watchViewVisibility(view: ViewInstance, onChange: (isInSight: boolean) => void): () => void {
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
