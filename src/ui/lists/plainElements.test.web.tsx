import { fireEvent, render, screen } from '@testing-library/react';

import { PlainButton, PlainPressable, PlainText } from './plainElements';

const TRIP = 'TRP-7';

function showCard(isBusy: boolean) {
  const pressed: string[] = [];
  render(
    <PlainPressable onPress={() => pressed.push('card')}>
      <PlainText>{TRIP}</PlainText>
      <PlainButton disabled={isBusy} onPress={() => pressed.push('Pay')}>
        {() => 'Pay'}
      </PlainButton>
    </PlainPressable>,
  );
  return pressed;
}

it('presses a button by pointer and key, once for a key that is held, and never the card below it', () => {
  const pressed = showCard(false);
  const button = screen.getByRole('button');
  fireEvent.click(button);
  fireEvent.keyDown(button, { key: ' ' });
  fireEvent.keyDown(button, { key: 'Enter' });
  fireEvent.keyDown(button, { key: 'Enter', repeat: true });
  fireEvent.keyDown(button, { key: 'a' });
  expect(pressed).toEqual(['Pay', 'Pay', 'Pay']);
});

it('lets nobody press a button that is at work, nor the card through it', () => {
  const pressed = showCard(true);
  const button = screen.getByRole('button');
  fireEvent.click(button);
  fireEvent.keyDown(button, { key: 'Enter' });
  expect([pressed, button.getAttribute('aria-disabled')]).toEqual([[], 'true']);
});

it('opens the card by a tap, but not while its text is marked to be copied', () => {
  const pressed = showCard(false);
  const text = screen.getByText(TRIP);
  getSelection()?.selectAllChildren(text);
  fireEvent.click(text, { detail: 1 });
  getSelection()?.removeAllRanges();
  fireEvent.click(text, { detail: 1 });
  expect(pressed).toEqual(['card']);
});
