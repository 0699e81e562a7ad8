import type { View } from 'react-native';

/** In tests, every view counts as visible. */
export function onVisibilityChange(_view: View, onChange: (isInSight: boolean) => void): () => void {
  onChange(true);
  return () => {};
}
