import { isToday } from '@/assistant/answers/reading/days';
import { customers, owners, suppliers } from '@/assistant/answers/records/contacts';
import { type RecordList, rowsOf } from '@/assistant/answers/records/recordList';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { isPlace } from '@/assistant/requests/reader/placeRoles';

/** A question without a limit that may be none, and how the reply calls that one. */
interface WithoutLimit {
  readonly asked: AskedRecords;
  readonly limit: string;
}

type Limited = Pick<RecordList<never>, 'isAged' | 'isOldestFirst' | 'moneyOf'>;
type Doubt = (token: string, asked: AskedRecords, list: Limited) => Promise<WithoutLimit | null>;

/** "Any truck with expired papers today?": what has waited since another day does so today, too. */
const asOfToday: Doubt = async (_, asked, { isAged, isOldestFirst }) => {
  const isWaiting = isAged?.(asked.says) || (isOldestFirst && asked.says.includes('expired'));
  return isWaiting && isToday(asked.period) && !asked.isOfThatDay
    ? { asked: { ...asked, period: undefined }, limit: 'leo' }
    : null;
};

const PARTNERS = { customer: customers, supplier: suppliers, owner: owners };

/** "Safina Cold ya Lusaka": where somebody has his office says who he is, and chooses none of his bills. */
const ownTown: Doubt = async (token, asked, { moneyOf }) => {
  const [town] = asked.names.filter(({ kind }) => kind === 'place');
  const others = asked.names.filter(({ kind }) => !isPlace(kind));
  if (!town || !moneyOf || others.length + 1 !== asked.names.length) return null;
  for (const [kind, partners] of Object.entries(PARTNERS)) {
    const names = others.filter((name) => name.kind === kind);
    const there = names.length > 0 ? await rowsOf(partners, token, { says: [], names: [...names, town] }) : [];
    if (there.length > 0) return { asked: { ...asked, names: others }, limit: town.name };
  }
  return null;
};

/** Limits that nobody may have meant: where only one of them leaves nothing, "none" would be false. */
export const DOUBTS: readonly Doubt[] = [asOfToday, ownTown];
