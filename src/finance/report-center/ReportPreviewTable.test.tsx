import { render, screen } from '@testing-library/react-native';
import { Dimensions, StyleSheet } from 'react-native';

import { ReportPreviewTable } from './ReportPreviewTable';

function amountWidth(fontScale: number): number {
  Dimensions.set({ window: { width: 360, height: 640, scale: 2, fontScale } });
  const { unmount } = render(<ReportPreviewTable rows={[{ amount: 85_074_000 }]} />);
  const { width } = StyleSheet.flatten(screen.getByText('85,074,000').props.style);
  unmount();
  return width;
}

it('has wider columns with large letters, so that no amount is broken in two', () => {
  expect(amountWidth(1.5)).toBe(1.5 * amountWidth(1));
});
