/*
 * Lists one kind of finance line for a truck owner, with the total and the owner's trucks.
 * askedOwner settles whose data is meant, and both the endpoint and linesOf use it, so the trucks
 * and the lines belong to the same owner. linesOf then picks the records for the kind, limits them
 * to the asked period and gives them a common shape.
 */
import { type Call, endpoints, Refusal, reply } from '../call';
import { rowsInAskedPeriod, sumOf } from '../listPages';

/** For lines that belong to the owner and not to a single truck. */
const OF_OWNER = { truck: '', tripRoute: '', reference: '' };

export const ownerFinanceLineEndpoints = endpoints().get('/truck-owner/finance-lines', (call) => {
  const { kind, truckId } = call.req.query();
  const { records } = call.var.side;
  const trucks = records.trucks.filter(({ owner_id }) => owner_id === askedOwner(call));
  // A truck of another owner gets the same answer as one that doesn't exist.
  if (truckId && !trucks.some(({ id }) => id === truckId)) throw new Refusal(404, 'This owner has no such truck.');
  const lines = linesOf(call, kind ?? '');
  return reply(call, {
    lines,
    total: sumOf(lines, ({ amount }) => amount),
    lineCount: lines.length,
    note: truckId && kind !== 'indirect_cost' ? 'These lines belong to the owner, not to one truck.' : '',
    trucks: trucks.map(({ id, registration_number }) => ({ id, registration: registration_number })),
  });
});

/** Truck owners only see their own lines. The office chooses an owner or a truck. */
function askedOwner(call: Call): string {
  const { account } = call.var;
  // For truck owners this returns before the query is read, so an ownerId they send has no effect.
  if (account.role_names.includes('Truck Owner')) return account.id;
  const { ownerId, truckId } = call.req.query();
  const { trucks } = call.var.side.records;
  // An explicit ownerId wins over the owner of the chosen truck.
  return ownerId ?? trucks.find(({ id }) => id === truckId)?.owner_id ?? '';
}

function linesOf(call: Call, kind: string) {
  const { truckId } = call.req.query();
  const { personalExpenses, personalRevenues, monthlyExpenses, trucks } = call.var.side.records;
  const owner = askedOwner(call);
  // The amounts are added up without conversion, so personal lines in other currencies are left
  // out.
  const isOwn = ({ owner_id, currency }: { readonly owner_id: string; readonly currency: string }) =>
    owner_id === owner && currency === 'TZS';
  switch (kind) {
    case 'personal_expense':
      return rowsInAskedPeriod(call, personalExpenses.filter(isOwn), ({ expense_date }) => expense_date).map((row) => ({
        ...OF_OWNER,
        id: row.id,
        date: row.expense_date,
        description: row.description ?? row.expense_name ?? '',
        category: 'Personal expense',
        amount: row.amount,
        paymentStatus: 'Paid',
      }));
    case 'personal_revenue':
      return rowsInAskedPeriod(call, personalRevenues.filter(isOwn), ({ revenue_date }) => revenue_date).map((row) => ({
        ...OF_OWNER,
        id: row.id,
        date: row.revenue_date,
        description: row.description ?? '',
        category: 'Personal revenue',
        amount: row.amount,
        paymentStatus: 'Received',
      }));
    case 'indirect_cost': {
      // Only this kind is narrowed by truckId. Without one, the costs of all the owner's trucks
      // are listed.
      const own = trucks.filter(({ id, owner_id }) => owner_id === owner && (!truckId || id === truckId));
      const costs = monthlyExpenses.filter(({ truck_id }) => own.some(({ id }) => id === truck_id));
      // OF_OWNER is spread first in each row, so the truck set here replaces its blank one. The
      // allocation month is the first seven characters of the day, the year and month.
      return rowsInAskedPeriod(call, costs, ({ expense_date }) => expense_date).map((row) => ({
        ...OF_OWNER,
        id: row.id,
        date: row.expense_date,
        description: row.expense_name,
        category: 'Monthly cost',
        truck: row.truck_registration_number,
        amount: row.amount,
        paymentStatus: row.status,
        allocationMonth: row.expense_date.slice(0, 7),
        method: 'Whole truck',
        truckShare: row.amount,
      }));
    }
    default:
      throw new Refusal(422, 'Choose which kind of lines to show.', { kind: 'Choose which kind of lines to show.' });
  }
}
