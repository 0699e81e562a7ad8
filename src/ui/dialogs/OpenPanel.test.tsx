import { render } from '@testing-library/react-native';

import { PanelOnView } from '@/core/navigation/useOnView';

import { pressBackButton } from '../../../test/platform/backButton';
import { OpenPanel } from './OpenPanel';

it('the back button leaves a panel open while its page is hidden', () => {
  const close = jest.fn();
  const page = (isShown: boolean) => (
    <PanelOnView value={isShown}>
      <OpenPanel onClose={close} />
    </PanelOnView>
  );
  const { rerender } = render(page(false));
  pressBackButton();
  expect(close).not.toHaveBeenCalled();
  rerender(page(true));
  pressBackButton();
  expect(close).toHaveBeenCalledTimes(1);
});
