import { expenses } from './expenses';
import { invoices } from './invoices';
import type { TellRecords } from './recordsAnswer';
import { result } from './result';
import { tellList } from './tellList';

/** A trip without an invoice has no result yet, but costs. */
export const tellResult: TellRecords = async (token, asked) => {
  const told = await tellList(result)(token, asked);
  if (told.behind || !asked.number) return told;
  const whole = { ...asked, says: [] };
  const [billed, spent] = await Promise.all([tellList(invoices)(token, whole), tellList(expenses)(token, whole)]);
  return spent.behind ? { ...spent, message: `${billed.message}\n\n${spent.message}` } : told;
};
