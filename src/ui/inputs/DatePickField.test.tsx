import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { formatLocalYmd } from '@/core/time/deviceDay';

import { openCalendar, setHasCalendar } from '../../../test/platform/datePicker';
import { setDeviceInfo } from '../../../test/platform/deviceInfo';
import { DatePickField } from './DatePickField';

const onChange = jest.fn();

beforeEach(() => {
  onChange.mockClear();
  setHasCalendar(true);
});

function pick(date: Date) {
  act(() => openCalendar()?.onValueChange(null, date));
}

it('opens the dialog of an Android phone on the date of the field and takes what is set there', () => {
  setDeviceInfo({ os: 'android' });
  const { rerender } = render(<DatePickField label="Loaded" value="2024-02-31" onChange={onChange} />);
  fireEvent.press(screen.getByText('2024-02-31'));
  expect(formatLocalYmd(openCalendar()?.value ?? new Date(0))).toBe('2024-03-02');
  act(() => openCalendar()?.onDismiss?.());
  expect([openCalendar(), onChange.mock.calls]).toEqual([null, []]);

  fireEvent.press(screen.getByText('2024-02-31'));
  pick(new Date(2024, 0, 5, 23, 30));
  expect([openCalendar(), onChange.mock.calls]).toEqual([null, [['2024-01-05']]]);

  rerender(<DatePickField value="2024-01-05" onChange={onChange} allowEmpty />);
  fireEvent.press(screen.getByText('2024-01-05'));
  expect(openCalendar()?.neutralButton).toEqual({ label: 'Clear' });
  act(() => openCalendar()?.onNeutralButtonPress?.());
  expect([openCalendar(), onChange.mock.lastCall]).toEqual([null, ['']]);

  rerender(<DatePickField value="" onChange={onChange} disabled />);
  fireEvent.press(screen.getByText('Chagua tarehe'));
  expect(openCalendar()).toBeNull();
});

it('takes a date from the sheet of an iPhone only when it is done', () => {
  setDeviceInfo({ os: 'ios' });
  render(<DatePickField value="2024-05-01" onChange={onChange} allowEmpty />);
  const open = () => fireEvent.press(screen.getByText('2024-05-01'));
  open();
  pick(new Date(2024, 5, 7));
  fireEvent.press(screen.getByText('Cancel'));
  expect(onChange).not.toHaveBeenCalled();
  open();
  pick(new Date(2024, 5, 7));
  fireEvent.press(screen.getByText('Done'));
  open();
  fireEvent.press(screen.getByText('Clear'));
  expect(onChange.mock.calls).toEqual([['2024-06-07'], ['']]);
});

it('moves a proposed day on overnight, and leaves one that was picked', () => {
  jest.useFakeTimers({ now: Date.parse('2026-03-05T23:30:00+03:00') });
  const { rerender } = render(<DatePickField value="2026-03-05" onChange={onChange} proposesToday />);
  act(() => jest.advanceTimersByTime(60 * 60 * 1000));
  expect(onChange.mock.calls).toEqual([['2026-03-06']]);
  rerender(<DatePickField value="2026-03-01" onChange={onChange} proposesToday />);
  act(() => jest.advanceTimersByTime(24 * 60 * 60 * 1000));
  expect(onChange).toHaveBeenCalledTimes(1);
  jest.useRealTimers();
});

it('lets the date be typed where there is no calendar', () => {
  setHasCalendar(false);
  render(<DatePickField value="" onChange={onChange} emptyLabel="Any day" />);
  fireEvent.changeText(screen.getByPlaceholderText('Any day'), ' 2024-05 ');
  expect(onChange).toHaveBeenCalledWith('2024-05');
  screen.getByText('Type YYYY-MM-DD. The calendar is unavailable on this build.');
});
