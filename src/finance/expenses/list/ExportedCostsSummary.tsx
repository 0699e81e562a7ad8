import { oncePer } from '@/core/json/oncePer';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { readExportAmount } from '@/finance/financial-export/workbookCells';
import type { Row } from '@/resource-list/contract/row';
import { useSettledState } from '@/resource-list/engine/useSettledState';
import { RecordCount } from '@/resource-list/frame/ListSummary';
import { SummaryText } from '@/resource-list/frame/SummaryText';

const totalOf = oncePer((rows: readonly Row[]) => ({
  total: rows.reduce((sum, row) => sum + (readExportAmount(row) ?? 0), 0),
}));

/** The sum that the workbooks have, paid or not. */
export function ExportedCostsSummary() {
  const rows = useSettledState((list) => list.rows('visible'));
  return (
    <>
      <RecordCount />
      {rows.length > 0 && <SummaryText text={`Total Amount: ${formatMoneyWhole(totalOf(rows).total)}`} />}
    </>
  );
}
