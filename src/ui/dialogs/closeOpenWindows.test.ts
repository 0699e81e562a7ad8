import { closeOpenWindows, registerClosableWindow } from './closeOpenWindows';

it('closes the windows from the top, down to one that the user keeps', async () => {
  const closed: string[] = [];
  let kept = 'payment';
  for (const name of ['invoice', 'payment', 'calendar']) {
    const remove = registerClosableWindow(() => {
      if (name === kept) return;
      closed.push(name);
      // React removes a window some time after its state has changed.
      setTimeout(remove, 10);
    });
  }
  expect(await closeOpenWindows()).toBe(false);
  expect(closed).toEqual(['calendar']);
  kept = '';
  expect(await closeOpenWindows()).toBe(true);
  expect(closed).toEqual(['calendar', 'payment', 'invoice']);
});
