/*
 * Changes the visit around a mounted `useVisitState` and checks when its value starts again.
 */
import { act, renderHook } from '@testing-library/react-native';
import type { PropsWithChildren } from 'react';

import { NewVisitContext, useVisitState } from './newVisit';

it('starts a search anew for each visit, and keeps it for somebody who comes back by a menu', () => {
  let visit: string | undefined = 'first';
  const wrapper = ({ children }: PropsWithChildren) => <NewVisitContext value={visit}>{children}</NewVisitContext>;
  const { result, rerender } = renderHook(() => useVisitState(''), { wrapper });
  // Types before each change, so the result shows whether the text survived: undefined keeps it,
  // and a new visit clears it.
  const shown = [undefined, 'second', undefined, 'third'].map((next) => {
    act(() => result.current[1]('typed'));
    visit = next;
    rerender({});
    return result.current[0];
  });
  expect(shown).toEqual(['typed', '', 'typed', '']);
});
