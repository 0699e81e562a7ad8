import type { KeyboardEvent } from 'react';

export function spaceKeyProps(press: () => void): object {
  return {
    onKeyDown(event: KeyboardEvent) {
      if (event.key !== ' ' || event.target !== event.currentTarget) return;
      event.preventDefault();
      press();
    },
  };
}
