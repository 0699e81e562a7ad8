import { fireEvent, render, screen } from '@testing-library/react-native';

import { ActionButton } from '@/ui/buttons/ActionButton';

import { EmployeeChoice } from './EmployeeChoice';

it("doesn't send a form for the earlier employee before the user has read that another one wasn't chosen", () => {
  const send = jest.fn();
  const employees = ['Abdallah Luhende', 'Salum Luhende', 'Salum Makame'].map((full_name, id) => ({ id, full_name }));
  render(
    <>
      <EmployeeChoice employees={employees} employeeId="0" onEmployeeId={() => {}} />
      <ActionButton label="Approve loan" onPress={send} />
    </>,
  );
  const search = screen.getByPlaceholderText('Search for another employee');
  fireEvent.changeText(search, 'salum');
  fireEvent(search, 'blur');
  fireEvent.press(screen.getByRole('button', { name: 'Approve loan' }));
  screen.getByText('"salum" was typed, but not chosen from the list.');
  expect(send).not.toHaveBeenCalled();
  fireEvent.press(screen.getByRole('button', { name: 'Approve loan' }));
  expect(send).toHaveBeenCalled();
});
