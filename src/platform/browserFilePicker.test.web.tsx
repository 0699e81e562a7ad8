import { openBrowserFilePicker, openBrowserMultiFilePicker } from './browserFilePicker';

const inputs = () => document.querySelectorAll<HTMLInputElement>('[data-testid=browser-file-picker]');

it('gives the chosen file, and ends an earlier wait that the browser left open', async () => {
  const forgotten = openBrowserFilePicker();
  const chosen = openBrowserFilePicker('.xlsx');
  expect(await forgotten).toBeNull();
  const [input, ...others] = inputs();
  expect([input?.accept, others]).toEqual(['.xlsx', []]);
  const file = new File(['PK'], 'salaries.xlsx');
  if (input) Object.defineProperty(input, 'files', { value: [file] });
  input?.dispatchEvent(new Event('change'));
  expect([await chosen, inputs().length]).toEqual([file, 0]);
});

it('ends the choice of several files when it is cancelled, or after two minutes', async () => {
  jest.useFakeTimers();
  const cancelled = openBrowserMultiFilePicker('.pdf');
  inputs()[0]?.dispatchEvent(new Event('cancel'));
  expect(await cancelled).toEqual([]);
  const forgotten = openBrowserMultiFilePicker('.pdf');
  expect(inputs()[0]?.multiple).toBe(true);
  jest.advanceTimersByTime(120_000);
  expect([await forgotten, inputs().length]).toEqual([[], 0]);
});
