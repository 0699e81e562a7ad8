import type { SessionUser } from '@/core/session/sessionUser';

/** On the avatar. */
export function profileInitial(name: string | null | undefined): string {
  const [first = '?'] = name?.trim() ?? '';
  return first.toUpperCase();
}

export function isEmailAddress(text: string): boolean {
  return /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text);
}

/** The server takes no account without a gender, nor one that is only abbreviated. */
export function lacksGender(gender: string | undefined): boolean {
  return (gender ?? '').trim().length < 4;
}

export type Gender = 'male' | 'female';

/** The whole account, as the server takes it: `user` is what the server says of it now. */
export function accountBody(user: SessionUser, email: string, gender: Gender | null) {
  return {
    id: user.id,
    role_id: user.role_id,
    first_name: user.first_name ?? '',
    middle_name: user.middle_name ?? '',
    last_name: user.last_name ?? '',
    phone_number: user.phone_number,
    gender: lacksGender(user.gender) ? gender : user.gender,
    email: email || null,
  };
}
