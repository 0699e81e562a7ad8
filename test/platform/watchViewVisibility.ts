import type { ViewInstance } from 'react-native';

/** In tests, every view counts as visible. */
export function watchViewVisibility(_view: ViewInstance, onChange: (isInSight: boolean) => void): () => void {
  onChange(true);
  return () => {};
}
