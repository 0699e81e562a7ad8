import { groupedBy, sumOf } from '../listPages';
import { madeFile } from '../madeFiles';
import { countedExpenses } from '../records/expenses';
import type { Records } from '../records/records';

/** A file with the routes and expenses of an owner's trucks. Null if nobody has this name. */
export async function truckOwnerReport(records: Records, ownerName: string, format: string) {
  const owner = records.owners.find(({ full_name }) => full_name.toLowerCase() === ownerName.toLowerCase());
  if (!owner) return null;
  const truckIds = records.trucks.filter(({ owner_id }) => owner_id === owner.id).map(({ id }) => id);
  const routes = records.routes.filter(({ truck_id }) => truckIds.includes(truck_id));
  const spent = groupedBy(countedExpenses(records), ({ route_id }) => route_id);
  const costs = routes.map(({ id }) => sumOf(spent.get(id) ?? [], ({ total_amount }) => total_amount));
  const rows = routes.map((route, index) => [
    route.start_date,
    route.truck_registration_number,
    route.route_name,
    costs[index],
  ]);
  const table = [['Date', 'Truck', 'Route', 'Expenses (TZS)'], ...rows];
  const { file_base64, mime, filename } = await madeFile(owner.full_name.replaceAll(' ', '_'), format, table);
  const file = { filename, content_type: mime, content_base64: file_base64 };
  return { ...file, owner_name: owner.full_name, missing_route_expense_count: costs.filter((cost) => !cost).length };
}
