/*
 * Draws the summary card of an owner's report from two views of the same data: the raw record in
 * root and the parsed figures. Line builders turn these into facts, and small components below
 * draw the signed positions, the account statement and the summary per truck. The first day of the
 * period matters beyond the heading, since it decides whether a negative position is worded as a
 * debt. The card loads nothing itself; its links ask the parent to open the Unpaid or Posted tab.
 */
import { Text, View } from 'react-native';

import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { useStyles } from '@/core/theme/useStyles';
import {
  currentPositionLabel,
  currentPositionNote,
  debtStatement,
  PROJECTED_POSITION_LABEL,
  type SignedPosition,
} from '@/records/owners/ownerPositions';
import { normalizeReportDate, reportPeriodPresentation } from '@/records/owners/ownerReportDates';
import type { TruckOwnerReportFigures } from '@/records/owners/ownerReportFigures';
import { formatAmount } from '@/records/owners/ownerReportLabels';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FactLines } from '@/ui/figures/FactLines';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { DataTable, type TableColumn } from '@/ui/lists/DataTable';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import {
  buildEmployeeLoanLines,
  buildOwnerAccountLines,
  buildOwnerAssetLines,
  buildOwnerSummaryLines,
  fmtTzs,
  formatOwnedTrucks,
  formatOwnerClosingBalance,
  readOwnerBalanceReconciliation,
  readOwnerSummaryExplanations,
  unpaidTotal,
} from './ownerSummaryLines';
import { readTruckGrandTotal, readTruckSummaries, TRUCK_SUMMARY_COLUMNS } from './ownerTruckRows';

interface OwnerSummaryCardProps {
  readonly root: JsonRecord;
  readonly figures: TruckOwnerReportFigures;
  /** True if the unpaid invoices couldn't be loaded. The card then shows only the report's own total. */
  readonly lacksInvoices: boolean;
  /**
   * The parent passes its tab setter here. The type admits only the two tabs that the card links
   * to.
   */
  onOpen(tab: 'Unpaid' | 'Posted'): void;
}

/** An owner's income and costs, and what the owner and the company owe each other. */
export function OwnerSummaryCard({ root, figures, lacksInvoices, onOpen }: OwnerSummaryCardProps) {
  const styles = useStyles(buildCardPageStyles);
  // Both ends are normalized before use, so the heading, the wording of the positions and the
  // check for a chosen period work from the same values.
  const [from, to] = [normalizeReportDate(figures.reportPeriodFrom), normalizeReportDate(figures.reportPeriodTo)];
  const { title, value } = reportPeriodPresentation(from, to, '');
  // Can be missing; the whole reconciliation section, with its identity line, is then left out
  // rather than shown with zeros.
  const reconciliation = readOwnerBalanceReconciliation(root);
  const loans = buildEmployeeLoanLines(root);
  const activity = nestedRecord(root, 'unassigned_owner_activity');
  // Either end is enough. The link to posted activity appears under the same condition as the
  // activity in the Posted tab; otherwise a hint asks for dates.
  const isBound = from !== '' || to !== '';
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        FULL TRUCK OWNER SUMMARY
      </Text>
      <Text selectable style={styles.strong}>
        {figures.ownerName}
      </Text>
      <Text style={styles.text}>{`${title}: ${value} · Currency: TZS`}</Text>
      <Text style={styles.hint}>{`Owned trucks: ${formatOwnedTrucks(root, figures)}`}</Text>
      {lacksInvoices && (
        <Text role="alert" style={styles.message}>
          Couldn't load the unpaid invoices.
        </Text>
      )}
      <View style={styles.halves}>
        <View style={styles.half}>
          <FactLines heading="1. Owner summary (TZS)" lines={buildOwnerSummaryLines(root, figures)} />
          <View style={styles.links}>
            <ActionButton
              label={`Total Unpaid Invoice Amount: ${unpaidTotal(root, figures)} — tap for invoice list`}
              tone="quiet"
              onPress={() => onOpen('Unpaid')}
            />
          </View>
          {reconciliation && (
            <>
              <FactLines heading="Available balance reconciliation (TZS)" lines={reconciliation.lines} />
              <Text selectable style={styles.hint}>{`Identity: ${reconciliation.identity}`}</Text>
            </>
          )}
          <ExpandableDetails label="What the figures mean">
            <Text style={styles.hint}>{readOwnerSummaryExplanations(root).join('\n')}</Text>
          </ExpandableDetails>
        </View>
        <View style={styles.half}>
          <Position
            heading={currentPositionLabel(from, 'Account with HARBO (debt view)')}
            signed={figures.ownerAmount}
            from={from}
            note={currentPositionNote(
              from,
              'Current owner position after unpaid invoices (memo). Negative = owner owes HARBO. Not available cash.',
            )}
          />
          <FactLines lines={buildOwnerAccountLines(root)} />
          <Position
            heading={PROJECTED_POSITION_LABEL}
            signed={figures.balPaid}
            from={from}
            note="Projected collections are neither available cash nor payments already made to the owner."
          />
          <FactLines heading="Fleet and assets" lines={buildOwnerAssetLines(root, figures)} />
        </View>
      </View>
      <Statement root={root} />
      <TruckSummary root={root} />
      {loans.length > 0 && (
        <ExpandableDetails label="Employee loans (View Details)">
          {loans.map(({ label, text }) => (
            <Text key={label} selectable style={styles.text}>
              {`${label}\n${text}`}
            </Text>
          ))}
        </ExpandableDetails>
      )}
      {activity && <Text style={styles.text}>{fieldText(activity.note)}</Text>}
      {isBound ? (
        <View style={styles.links}>
          <ActionButton
            label={`4. Transaction details / posted activity (${value}) — tap to view`}
            tone="quiet"
            onPress={() => onOpen('Posted')}
          />
        </View>
      ) : (
        <Text style={styles.hint}>Select a date range to load transaction details that build the totals.</Text>
      )}
    </View>
  );
}

/**
 * Serves two positions, the current one and the projected one after collections. Both get the same
 * first day, so they can't differ in whether they speak of debt.
 */
interface PositionProps {
  readonly heading: string;
  readonly signed: SignedPosition;
  /** First day of the report's period, or empty. */
  readonly from: string;
  /**
   * Printed on its own line below the explanation that comes with the amount. It tells the reader
   * what the figure must not be taken for, such as available cash.
   */
  readonly note: string;
}

function Position({ heading, signed, from, note }: PositionProps) {
  const styles = useStyles(buildCardPageStyles);
  // With no first day, -1500 reads as a debt of 1,500.00 with its direction in words. With
  // 2026-08-01 as first day it stays -1,500.00 and is called a result. The sign and the words must
  // therefore come from this one call; formatting the signed figure separately could contradict
  // the sentence.
  const { english, swahili, amount, explanation } = debtStatement(signed, from);
  // An empty English sentence drops the Swahili one too, as they are printed as a pair. A null
  // amount drops only the amount line, while the explanation and the note remain.
  return (
    <View>
      <Text role="heading" style={styles.strong}>
        {heading}
      </Text>
      {english !== '' && <Text style={styles.text}>{`${english} / ${swahili}`}</Text>}
      {amount !== null && (
        <Text selectable style={styles.heading}>
          {`TZS ${formatAmount(amount)}`}
        </Text>
      )}
      <Text style={styles.hint}>{`${explanation}\n${note}`}</Text>
    </View>
  );
}

/**
 * A missing credit, debit or running balance is shown as zero, because the nullish fallback
 * replaces null and undefined before formatting. Other values reach the formatter unchanged.
 */
const STATEMENT_COLUMNS: readonly TableColumn<JsonRecord>[] = [
  { label: 'Date', width: 96, textOf: ({ date }) => fieldText(date) },
  { label: 'Description', width: 200, textOf: ({ description }) => fieldText(description) },
  { label: 'Credit', width: 120, isAmount: true, textOf: ({ creditTzs }) => fmtTzs(creditTzs ?? 0) },
  { label: 'Debit', width: 120, isAmount: true, textOf: ({ debitTzs }) => fmtTzs(debitTzs ?? 0) },
  {
    label: 'Running balance',
    width: 130,
    isAmount: true,
    // Taken from the line as it was sent, not added up here, so reordering or filtering the rows
    // would leave balances that don't follow from the row above.
    textOf: ({ runningBalanceTzs }) => fmtTzs(runningBalanceTzs ?? 0),
  },
  { label: 'Status', width: 120, textOf: ({ status }) => fieldText(status) },
];

/**
 * Lines and calculation are independent: either section can appear without the other, and with
 * neither nothing is drawn.
 */
function Statement({ root }: { readonly root: JsonRecord }) {
  const styles = useStyles(buildCardPageStyles);
  // A report without a statement gets an empty record, so the reads below find undefined instead
  // of throwing.
  const statement = nestedRecord(root, 'owner_statement') ?? {};
  // The table uses the position of a line as its key, since two lines may have the same date and
  // description. This suits a list that is replaced as a whole by a new report.
  const lines = readRecords(statement.lines);
  // A value that isn't an array counts as no calculation, so its section is hidden. Entries are
  // turned into text and shown one per line.
  const calculation = Array.isArray(statement.calculation) ? statement.calculation.map(fieldText) : [];
  return (
    <>
      {lines.length > 0 && (
        <ExpandableDetails label={`Statement (owner account) · ${lines.length} lines`}>
          <DataTable
            label="Statement (owner account)"
            columns={STATEMENT_COLUMNS}
            rows={lines}
            keyOf={(_, index) => String(index)}
          />
          <Text style={styles.strong}>{formatOwnerClosingBalance(root)}</Text>
        </ExpandableDetails>
      )}
      {calculation.length > 0 && (
        <ExpandableDetails label="Show calculation" openLabel="Hide calculation">
          <Text style={styles.text}>{calculation.join('\n')}</Text>
        </ExpandableDetails>
      )}
    </>
  );
}

/**
 * Draws the trucks found in the report itself and doesn't wait for the loader of the Trucks tab.
 * If the report has none, a hint points to that tab.
 */
function TruckSummary({ root }: { readonly root: JsonRecord }) {
  const styles = useStyles(buildCardPageStyles);
  const trucks = readTruckSummaries(root);
  // Added as the last row of the table but not counted in the heading: three trucks with a total
  // give "Trucks (3)" above four rows. Without trucks, the total isn't shown either. The row index
  // in the key keeps rows with equal registration numbers apart.
  const total = readTruckGrandTotal(root);
  return (
    <>
      <Text role="heading" style={styles.strong}>
        2. Summary ya kila gari (TZS)
      </Text>
      {trucks.length > 0 ? (
        <>
          <Text style={styles.text}>{`Trucks (${trucks.length})`}</Text>
          <DataTable
            label="Trucks"
            columns={TRUCK_SUMMARY_COLUMNS}
            rows={total ? [...trucks, total] : trucks}
            keyOf={({ registrationNumber }, index) => `${registrationNumber} ${index}`}
          />
        </>
      ) : (
        <Text style={styles.hint}>Truck lines load with the report. Open the Trucks tab if this section is empty.</Text>
      )}
    </>
  );
}
