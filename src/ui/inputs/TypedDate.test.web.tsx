import { fireEvent, render, screen } from '@testing-library/react';

import { TypedDate } from './TypedDate';

it('hands over whole dates only, and keeps a year that is still being typed in the field', () => {
  const onChange = jest.fn();
  render(<TypedDate label="From" value="2024-05-01" onChange={onChange} emptyLabel="All past" />);
  const field = screen.getByLabelText<HTMLInputElement>('From. All past');
  const type = (value: string) => fireEvent.change(field, { target: { value } });
  type('0020-05-02');
  expect([field.value, onChange.mock.calls]).toEqual(['0020-05-02', []]);
  type('2026-05-02');
  type('');
  expect(onChange.mock.calls).toEqual([['2026-05-02'], ['']]);
});
