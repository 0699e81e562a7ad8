import { useEffect, useState } from 'react';

import { type ActionGuard, createActionGuard } from './actionGuard';

/** An action guard for the buttons of one component, and whether an action is running. */
export function useActionGuard(): readonly [guard: ActionGuard['run'], busy: boolean] {
  const [busy, setBusy] = useState(false);
  const [mounted] = useState(() => ({ current: true }));
  const [guard] = useState(() => createActionGuard((next) => mounted.current && setBusy(next)));
  useEffect(() => {
    mounted.current = true;
    return () => {
      mounted.current = false;
    };
  }, [mounted]);
  return [guard.run, busy];
}
