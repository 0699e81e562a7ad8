import { act, render, screen } from '@testing-library/react-native';

import { setKeyboardHeight } from '../../../test/platform/keyboard';
import { HrMessageLine } from './HrMessageLine';
import { createHrShell } from './hrShell';
import { HrShellContext } from './hrShellContext';
import { buildHrRights } from './tabRights';

it('shows each new message above the keyboard, also if the same error comes again', () => {
  const entry = { notice: null, query: '', opening: undefined, isNewVisit: false };
  const shell = createHrShell({ token: '', userId: '', rights: buildHrRights(['HR Manager']), entry });
  render(
    <HrShellContext value={shell}>
      <HrMessageLine />
    </HrShellContext>,
  );
  act(() => setKeyboardHeight(300));
  for (const message of ['Choose a funding account.', 'Choose a funding account.']) {
    act(() => shell.onMessage(message));
    expect(screen.root).toHaveStyle({ marginBottom: 300 });
    act(() => shell.store.setState({ isMessageRead: true }));
    expect(screen.root).toHaveStyle({ marginBottom: 0 });
  }
});
