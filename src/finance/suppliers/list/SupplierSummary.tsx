import { FoldedHelp } from '@/resource-list/frame/FoldedHelp';
import { PlainSummary } from '@/resource-list/frame/ListSummary';

export function SupplierSummary() {
  return (
    <FoldedHelp text="Deposited funds are not an expense overpayment. Outstanding is unpaid bills. Amount to deposit is unpaid minus available funds.">
      <PlainSummary />
    </FoldedHelp>
  );
}
