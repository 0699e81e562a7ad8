/*
 * Lays out an allocation answer for reading: it keeps no state and formats the amounts as they
 * come, without adding them up. The cost card is shown in every case, while the cards for the
 * saved allocation and the preview depend on what `answer` holds. Both of these pass their lines
 * and totals to `Trucks`, so they look alike.
 */
import { Text, View } from 'react-native';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { codeToWords } from '@/core/text/codeToWords';
import { useStyles } from '@/core/theme/useStyles';
import { FactLines } from '@/ui/figures/FactLines';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { AllocationTruckChoice, SalaryAllocationPreview } from './salaryAllocation';

interface AllocationFiguresProps {
  readonly answer: SalaryAllocationPreview;
  /**
   * The trucks picked in the form, used here only for their labels.
   */
  readonly chosen: readonly AllocationTruckChoice[];
  readonly month: string;
}

/**
 * Keyed by the status code of the saved allocation. A status without an entry gets no note, but
 * its name still appears in the card.
 */
const STATUS_NOTES: Readonly<Record<string, string>> = {
  provisional: 'Provisional until payroll is calculated and this allocation is reconciled.',
  needs_reconciliation: 'Payroll changed the employer cost. Reconcile before treating this allocation as final.',
};

/** The employee's cost for the month, the saved allocation, and a preview of the new one. */
export function AllocationFigures({ answer, chosen, month }: AllocationFiguresProps) {
  const styles = useStyles(buildCardPageStyles);
  // Either part can be missing. The comparison below is of JSON text, so the same trucks in
  // another order count as a different allocation, and the preview stays visible.
  const { existing, preview } = answer;
  // Hides the preview if it is the same as the saved allocation.
  const isSaved = JSON.stringify(existing?.lines) === JSON.stringify(preview?.lines);
  const money = formatMoneyWhole;
  // The heading drops empty parts before joining, so without a cost basis label it is the month
  // alone, with no dot after it. Null net pay gets words of its own, because 0 is a real amount
  // and is shown as money.
  return (
    <>
      <View style={styles.card}>
        <FactLines
          heading={[month, answer.costBasisLabel].filter(Boolean).join(' · ')}
          lines={[
            { label: 'Gross salary, including allowances', text: money(answer.grossSalary) },
            { label: 'Allowances already inside gross', text: money(answer.allowances) },
            { label: 'Employer statutory', text: money(answer.employerStatutory) },
            { label: 'Total employer cost', text: money(answer.sourceAmount) },
            {
              label: 'Net pay, the cash payment, not allocated',
              text: answer.netPay === null ? 'Not taken from a payroll line' : money(answer.netPay),
            },
          ]}
        />
        {answer.costNote !== '' && <Text style={styles.hint}>{answer.costNote}</Text>}
        {answer.isProvisional && (
          <Text style={styles.hint}>
            Provisional. Payroll has not been calculated for this month. Reconcile it after payroll adds allowances or
            employer statutory.
          </Text>
        )}
      </View>
      {existing && (
        <View style={[styles.card, styles.taken]}>
          <Text style={styles.strong}>
            {`This payroll month is already allocated from ${existing.effectiveOn}. Status: ${codeToWords(existing.status)}. It was kept.`}
          </Text>
          {STATUS_NOTES[existing.status] && <Text style={styles.message}>{STATUS_NOTES[existing.status]}</Text>}
          <Trucks {...existing} chosen={chosen} />
        </View>
      )}
      {preview && !isSaved && (
        <View style={[styles.card, styles.waiting]}>
          <Text style={styles.strong}>Before saving</Text>
          {preview.lines.length === 0 && (
            <Text style={styles.text}>No truck amount. The cost stays with company / office.</Text>
          )}
          <Trucks {...preview} chosen={chosen} />
        </View>
      )}
      {answer.previewError !== '' && <Text style={styles.message}>{answer.previewError}</Text>}
    </>
  );
}

/**
 * Taken from the preview's type, so both stay in step. The saved allocation is spread into the
 * same props and must have these fields too.
 */
type TrucksProps = Pick<AllocationFiguresProps, 'chosen'> & NonNullable<SalaryAllocationPreview['preview']>;

/**
 * A plate equal to the truck id is no readable name, so the label comes from the chosen trucks. If
 * both are "17" and the chosen truck 17 is labelled "Truck A", the line reads "Truck A"; if it
 * isn't chosen, it reads "17". The two totals are shown even without lines.
 */
function Trucks({ lines, allocatedTotal, unallocatedBalance, chosen }: TrucksProps) {
  return (
    <FactLines
      lines={[
        ...lines.map(({ truckId, plate, amount }) => ({
          label: plate === truckId ? (chosen.find(({ id }) => id === truckId)?.label ?? plate) : plate,
          text: formatMoneyWhole(amount),
        })),
        { label: 'Allocated total', text: formatMoneyWhole(allocatedTotal) },
        { label: 'Unallocated company / office balance', text: formatMoneyWhole(unallocatedBalance) },
      ]}
    />
  );
}
