import { useEffect, useState } from 'react';

import { type ActionGuard, createActionGuard } from './actionGuard';

/** A guard for the presses of one component, and whether a press is being worked on. */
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
