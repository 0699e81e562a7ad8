import type { View } from 'react-native';

/** Every view is in sight. */
export function followSight(_view: View, onChange: (isInSight: boolean) => void): () => void {
  onChange(true);
  return () => {};
}
