/*
 * Checks what "Done" reports for an empty time field: one change to 08:00 on iOS, and no change on
 * Android after its dialog was dismissed.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { openCalendar } from '../../../test/platform/datePicker';
import { setDeviceInfo } from '../../../test/platform/deviceInfo';
import { TimeField } from './PickerField';

it.each([
  ['ios', [['08:00']]],
  // Android's clock is a dialog, and here it was closed without a choice.
  ['android', []],
] as const)('takes the time that the picker shows when an empty field is done (%s)', (os, changes) => {
  setDeviceInfo({ os });
  const onChange = jest.fn();
  render(<TimeField label="DUE TIME" value="" onChange={onChange} />);
  fireEvent.press(screen.getByText('Choose time'));
  // The dismissal sets state outside a fireEvent call, so act is needed to apply it before "Done"
  // is pressed.
  if (os === 'android') act(() => openCalendar()?.onDismiss?.());
  fireEvent.press(screen.getByText('Done'));
  expect(onChange.mock.calls).toEqual(changes);
});
