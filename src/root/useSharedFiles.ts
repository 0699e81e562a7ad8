import { useEffect, useState } from 'react';

import { sessionUserKey } from '@/core/session/sessionUserRules';
import { useAuth } from '@/core/session/useAuth';

import { createSharedFiles } from './sharedFiles';

export function useSharedFiles(): void {
  const { token, user } = useAuth();
  const userKey = sessionUserKey(user);
  const [files] = useState(createSharedFiles);
  useEffect(() => files.start(token, userKey), [files, token, userKey]);
}
