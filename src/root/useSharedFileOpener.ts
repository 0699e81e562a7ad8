import { useEffect, useState } from 'react';

import { sessionUserKey } from '@/core/session/sessionUserRules';
import { useAuth } from '@/core/session/useAuth';

import { createSharedFileOpener } from './sharedFileOpener';

export function useSharedFileOpener(): void {
  const { token, user } = useAuth();
  const userKey = sessionUserKey(user);
  const [files] = useState(createSharedFileOpener);
  useEffect(() => files.start(token, userKey), [files, token, userKey]);
}
