import type { SessionUser } from '@/core/session/sessionUser';

/** The letter on the avatar. */
export function profileInitial(name: string | null | undefined): string {
  const [first = '?'] = name?.trim() ?? '';
  return first.toUpperCase();
}

export function isEmailAddress(text: string): boolean {
  return /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text);
}

/** The server refuses accounts without a gender, and abbreviated ones such as "F". */
export function isGenderMissing(gender: string | undefined): boolean {
  return (gender ?? '').trim().length < 4;
}

export type Gender = 'male' | 'female';

/** The server expects all fields of the account together. `user` is the account as the server has it now. */
export function buildUserAccountBody(user: SessionUser, email: string, gender: Gender | null) {
  return {
    id: user.id,
    role_id: user.role_id,
    first_name: user.first_name ?? '',
    middle_name: user.middle_name ?? '',
    last_name: user.last_name ?? '',
    phone_number: user.phone_number,
    gender: isGenderMissing(user.gender) ? gender : user.gender,
    email: email || null,
  };
}
