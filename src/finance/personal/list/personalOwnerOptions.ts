import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { isTruckOwnerUserRecord } from '@/core/roles/roles';
import { compareTexts } from '@/core/text/compareTexts';
import {
  readPersonalFinanceOwnerDisplayName,
  readPersonalFinanceOwnerId,
} from '@/records/expenses/personal/personalOwner';
import type { PersonalFinanceRefLookups } from '@/records/expenses/personal/personalRefs';
import { formatPhoneDisplay } from '@/records/users/readPhoneNumbers';
import { userRecordDisplayName } from '@/records/users/userRecords';
import type { Row } from '@/resource-list/contract/row';
import type { TypeaheadOption } from '@/ui/typeahead/types';

const ID = fieldList('id', 'uuid');

export function personalOwnerPickOptions(owners: readonly Row[]): readonly TypeaheadOption[] {
  return owners.filter(isTruckOwnerUserRecord).flatMap((owner) => {
    const id = firstPresentText(owner, ID);
    const phone = formatPhoneDisplay(owner.phone_number);
    if (!id) return [];
    return {
      id,
      label: userRecordDisplayName(owner) || id,
      subtitle: phone ? `Truck owner · ${phone}` : 'Truck owner',
    };
  });
}

/**
 * The owners to filter by, including those that only appear in records. Two owners with the same name stay separate.
 */
export function personalOwnerFilterOptions(
  owners: readonly Row[],
  records: readonly Row[],
  lookups: PersonalFinanceRefLookups,
): readonly TypeaheadOption[] {
  const options = new Map(personalOwnerPickOptions(owners).map((option) => [option.id, option]));
  for (const record of records) {
    const id = readPersonalFinanceOwnerId(record);
    if (!id || options.has(id)) continue;
    options.set(id, { id, label: readPersonalFinanceOwnerDisplayName(record, lookups) || id });
  }
  return [...options.values()].sort((a, b) => compareTexts(a.label, b.label));
}
