import { fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';

import { RoleAssignmentEditor } from './RoleAssignmentEditor';
import type { RoleAssignment } from './roleAssignment';

const ROLES = ['Clerk', 'Driver', 'Truck Owner'].map((label) => ({ id: label, label }));

function Form() {
  const [assignment, setAssignment] = useState<RoleAssignment>({ primaryId: '', additionalIds: [] });
  return <RoleAssignmentEditor roles={ROLES} {...assignment} onChange={setAssignment} />;
}

it('gives the first role at once, and asks what becomes of it when another takes its place', () => {
  render(<Form />);
  fireEvent.press(screen.getByText('Add Clerk'));
  screen.getByText('Primary: Clerk');

  fireEvent.press(screen.getByText('Add Truck Owner'));
  screen.getByText('The Truck Owner role cannot be combined with an internal staff role.');

  fireEvent.press(screen.getByLabelText('Make primary: Truck Owner'));
  fireEvent.press(screen.getByText('Cancel'));
  screen.getByText('Primary: Clerk');
  fireEvent.press(screen.getByText('Driver'));
  fireEvent.press(screen.getByText('Replace and keep Clerk as additional'));
  screen.getByText('Primary: Driver');
  screen.getByText('Additional: Clerk, Truck Owner');
  expect(screen.queryByText('Cancel')).toBeNull();

  fireEvent.press(screen.getByLabelText('Make primary: Clerk'));
  fireEvent.press(screen.getByText('Replace and remove Driver'));
  screen.getByText('Primary: Clerk');
  screen.getByText('Additional: Truck Owner');
});
