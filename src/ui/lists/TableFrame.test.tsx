import { render, screen } from '@testing-library/react-native';
import { Dimensions, ScrollView, StyleSheet, Text } from 'react-native';

import { TableFrame } from './TableFrame';

it('is wider with large letters, so that no amount is broken in two', () => {
  Dimensions.set({ window: { width: 360, height: 640, scale: 2, fontScale: 1.5 } });
  render(
    <TableFrame label="Invoices" width={400}>
      <Text>85,074,000</Text>
    </TableFrame>,
  );
  const { contentContainerStyle } = screen.UNSAFE_getByType(ScrollView).props;
  expect(StyleSheet.flatten(contentContainerStyle)).toMatchObject({ width: 600 });
});
