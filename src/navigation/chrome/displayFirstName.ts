import type { SessionUser } from '@/core/session/sessionUser';

export function displayFirstName(user: Pick<SessionUser, 'first_name' | 'name'> | null): string {
  return user?.first_name?.trim() || user?.name.trim().split(/\s+/)[0] || 'HARBO';
}
