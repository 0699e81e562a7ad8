/*
 * Answers how many customers, suppliers or truck owners there are by loading the whole list of the
 * kind asked for, counting its rows and handing the same rows on behind the answer.
 */
import { loadCustomers, loadOwners } from '../../lists/moneyLists';
import { loadSuppliersForAssistant } from '../../lists/supplierLists';
import { rowsBehind, type TellRecords } from './recordsAnswer';

const LISTS = {
  customers: ['Wateja', 'customers', loadCustomers],
  suppliers: ['Suppliers', 'suppliers', loadSuppliersForAssistant],
  owners: ['Wamiliki wa lori', 'truck-owners', async (token: string) => (await loadOwners(token)).owners],
} as const;

/** How many the company has of a kind. */
export const tellHowMany: TellRecords = async (token, { says }) => {
  // Owners win over suppliers when both are said, and a question with neither word counts
  // customers.
  const [name, moduleId, load] =
    LISTS[says.includes('owners') ? 'owners' : says.includes('suppliers') ? 'suppliers' : 'customers'];
  const rows = await load(token);
  return { message: `${name}: ${rows.length}`, ...rowsBehind(moduleId, name, rows) };
};
