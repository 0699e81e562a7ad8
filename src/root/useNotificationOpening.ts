import { useEffect, useState } from 'react';

import { sessionUserKey } from '@/core/session/sessionUserRules';
import { useAuth } from '@/core/session/useAuth';

import { createNotificationOpening } from './notificationOpening';

export function useNotificationOpening(): void {
  const { token, user } = useAuth();
  const userKey = sessionUserKey(user);
  const [opening] = useState(createNotificationOpening);
  useEffect(() => opening.start(token, userKey), [opening, token, userKey]);
}
