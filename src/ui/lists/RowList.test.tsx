import { render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { PanelOnView } from '@/core/navigation/useOnView';

import { RowList } from './RowList';

it('draws rows that arrive in a hidden panel once it is shown, because they have no height before', () => {
  const list = (isShown: boolean, items: readonly string[]) => (
    <PanelOnView value={isShown}>
      <RowList items={items} keyOf={String} renderItem={(item) => <Text>{item}</Text>} />
    </PanelOnView>
  );
  const { rerender } = render(list(true, ['First']));
  rerender(list(false, ['First', 'Second']));
  screen.getByText('First');
  expect(screen.queryByText('Second')).toBeNull();
  rerender(list(true, ['First', 'Second']));
  screen.getByText('Second');
});
