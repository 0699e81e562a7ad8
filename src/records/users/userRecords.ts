import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstFilledText, firstPresentText, joinFilled } from '@/core/json/recordFields';

import { formatPhoneDisplay } from './readPhoneNumbers';

const NAME_PARTS = fieldList('first_name', 'middle_name', 'last_name');
const NAME = fieldList('full_name', 'name');
const ID = fieldList('id', 'uuid');

/** An empty email still counts: the phone number is only used if there is no email field. */
export function userRecordDisplayName(user: JsonRecord): string {
  return (
    joinFilled(fieldTexts(user, NAME_PARTS), ' ') ||
    firstFilledText(user, NAME) ||
    formatPhoneDisplay(user.email ?? user.phone_number)
  );
}

export function findRefUserById<User extends JsonRecord>(users: readonly User[], id: string): User | null {
  const wanted = fieldText(id);
  return (wanted && users.find((user) => firstPresentText(user, ID) === wanted)) || null;
}
