import { act, render, screen } from '@testing-library/react';
import { useState } from 'react';

import { ActionButton } from '@/ui/buttons/ActionButton';

import { TurnPage } from './TurnPage';

function Pages() {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <TurnPage isShown={!isOpen}>
        <ActionButton label="First" onPress={() => {}} />
        <ActionButton label="Second" onPress={() => setOpen(true)} />
      </TurnPage>
      {isOpen && (
        <TurnPage>
          <ActionButton label="Back" onPress={() => setOpen(false)} />
        </TurnPage>
      )}
    </>
  );
}

it('whoever comes back to a page is where they left it', async () => {
  render(<Pages />);
  for (const name of ['Second', 'Back']) {
    await act(async () => {
      const button = screen.getByRole('button', { name });
      button.focus();
      button.click();
    });
  }
  expect(document.activeElement?.getAttribute('aria-label')).toBe('Second');
});
