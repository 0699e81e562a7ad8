import { tellList } from '@/assistant/answers/records/list-answers/tellList';
import { rowsOf } from '@/assistant/answers/records/recordList';
import type { TellRecords } from '@/assistant/answers/records/recordsAnswer';
import { plateOf, trucks } from './trucks';

/** Whoever asks which trucks made no trip hears of those that are out of use, too: they wait for none. */
export const tellTrucks: TellRecords = async (token, asked) => {
  const told = await tellList(trucks)(token, asked);
  const { says, period, plate } = asked;
  const isOfTrips = period !== undefined && !plate && says.includes('noTrip') && !says.includes('inactive');
  const unused = isOfTrips ? await rowsOf(trucks, token, { ...asked, says: [...says, 'inactive'] }) : [];
  const note = `Na ${unused.length} ambazo hazitumiki: ${unused.map(plateOf).join(', ')}.`;
  return unused.length > 0 ? { ...told, message: `${told.message}\n\n${note}` } : told;
};
