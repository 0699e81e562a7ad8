import { FoldedHelp } from '@/resource-list/frame/FoldedHelp';
import { PlainSummary } from '@/resource-list/frame/ListSummary';

export function TruckSummary() {
  return (
    <FoldedHelp text="All dates · TZS route invoices, route expenses, and monthly indirect">
      <PlainSummary />
    </FoldedHelp>
  );
}
