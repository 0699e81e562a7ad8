import { useEffect, useState } from 'react';

import { sessionUserKey } from '@/core/session/sessionUserRules';
import { useAuth } from '@/core/session/useAuth';

import { createNotificationOpener } from './notificationOpener';

export function useNotificationOpener(): void {
  const { token, user } = useAuth();
  const userKey = sessionUserKey(user);
  const [opening] = useState(createNotificationOpener);
  useEffect(() => opening.start(token, userKey), [opening, token, userKey]);
}
