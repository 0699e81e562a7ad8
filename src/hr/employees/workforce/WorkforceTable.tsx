import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';
import { formatShillingsOrDash } from '@/core/money/moneyText';

import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { nameColumnFields, payrollCardInstallments } from '@/records/payroll/installmentCells';
import { TableFrame } from '@/ui/lists/TableFrame';

import { useEmployeePanel } from '../EmployeePanelContext';
import { InstallmentPart } from './InstallmentPart';
import { ReturnedRow } from './ReturnedRow';
import { RowActions, RowMenu } from './RowActions';
import { hasWorkforceRowDetails, RowDetails } from './RowDetails';
import { RowLink } from './RowLink';
import { StatusBadge } from './StatusBadge';
import { useProgressiveRows } from './useProgressiveRows';
import { isEmployeeArchived, personalComponentAmount, personalLinesFor } from './workforceFilter';
import type { WorkforceRowProps, WorkforceRowsProps } from './workforceRowProps';
import { allocationText, formatPayMethod, formatTakeHomePay, statusOf, type WorkforceSortKey } from './workforceRules';
import { toggleColumnSorting } from './workforceView';

interface Column {
  readonly label: string;
  /** Width in points. On a screen of 1024 points, all columns fit beside the collapsed sidebar. */
  readonly width: number;
  /** The column may shrink to this width, with more lines, so that all columns also fit beside the open sidebar. */
  readonly minWidth?: number;
  /** Width at which every cell fits on one line. The column gets this width first, and never more. */
  readonly fullWidth?: number;
  readonly sortKey?: WorkforceSortKey;
  readonly isAmount?: boolean;
  cell(props: WorkforceRowProps): ReactNode;
}

const COLUMNS: readonly Column[] = [
  { label: 'Name / role', width: 154, minWidth: 89, sortKey: 'name', cell: (props) => <NameCell {...props} /> },
  {
    label: 'Truck / group',
    width: 110,
    minWidth: 79,
    sortKey: 'allocation',
    cell: ({ row }) => <PlainCell text={allocationText(row)} />,
  },
  {
    label: 'Take-home',
    width: 97,
    sortKey: 'salary',
    isAmount: true,
    cell: ({ row, fact, isPayRead }) => <PlainCell isAmount text={formatTakeHomePay(row, fact, isPayRead)} />,
  },
  {
    label: '15th',
    width: 118,
    minWidth: 112,
    sortKey: 'fifteenth',
    isAmount: true,
    cell: (props) => <PayCell {...props} isFirst />,
  },
  {
    label: 'Month-end / Monthly',
    width: 118,
    minWidth: 112,
    fullWidth: 160,
    sortKey: 'monthEnd',
    isAmount: true,
    cell: (props) => <PayCell {...props} />,
  },
  {
    label: 'Method',
    width: 84,
    fullWidth: 108,
    sortKey: 'method',
    cell: ({ fact, isPayRead }) => <PlainCell text={formatPayMethod(fact, isPayRead)} />,
  },
  { label: 'Status', width: 130, minWidth: 82, sortKey: 'status', cell: (props) => <StatusCell {...props} /> },
  { label: 'Actions', width: 101, fullWidth: 190, cell: (props) => <RowActions {...props} /> },
];

/** For personal expenses: the truck owner, the truck and the amount instead of the allocation. */
const PERSONAL_COLUMNS: readonly Column[] = COLUMNS.flatMap((column): readonly Column[] => {
  if (column.sortKey !== 'allocation') return [column];
  const lines = ({ row, filters }: WorkforceRowProps) => personalLinesFor(row, filters.owner);
  return [
    {
      label: 'Owner',
      width: 110,
      minWidth: 79,
      cell: (props) => (
        <PlainCell
          text={
            lines(props)
              .map(({ ownerName }) => ownerName || 'Owner not stored')
              .join(', ') || '—'
          }
        />
      ),
    },
    {
      ...column,
      label: 'Truck',
      cell: (props) => (
        <PlainCell
          text={
            lines(props)
              .map(({ plate }) => plate || 'No truck')
              .join(', ') || '—'
          }
        />
      ),
    },
    {
      label: 'Personal amount',
      width: 114,
      minWidth: 97,
      sortKey: 'salary',
      isAmount: true,
      cell: (props) => <PlainCell isAmount text={formatShillingsOrDash(personalComponentAmount(lines(props)))} />,
    },
  ];
});

const widthOf = ({ width, minWidth = width, fullWidth }: Column) => ({
  flexBasis: width,
  flexGrow: fullWidth ? 1000 : width,
  minWidth,
  maxWidth: fullWidth,
});

/** The employee list on wide screens. */
export function WorkforceTable({ rows, payById, ...shared }: WorkforceRowsProps) {
  const styles = useStyles(buildStyles);
  const sorting = useStore(shared.view, (view) => view.sorting);
  const columns = shared.filters.place === 'personal' ? PERSONAL_COLUMNS : COLUMNS;
  const width = columns.reduce((sum, column) => sum + widthOf(column).minWidth, 0);
  return (
    <TableFrame label="Employees" width={width}>
      <View role="row" style={styles.row}>
        {columns.map((column) => {
          const { label, sortKey, isAmount } = column;
          const arrow = sortKey === sorting.key ? (sorting.isDescending ? ' ↓' : ' ↑') : '';
          const heading = <Text style={[styles.heading, isAmount && styles.amount]}>{label + arrow}</Text>;
          return (
            <View key={label} role="columnheader" style={[styles.cell, widthOf(column)]}>
              {sortKey ? (
                <Pressable
                  role="button"
                  aria-label={`Sort by ${label}`}
                  onPress={() => shared.view.setState(toggleColumnSorting(sortKey))}
                >
                  {heading}
                </Pressable>
              ) : (
                heading
              )}
            </View>
          );
        })}
      </View>
      {useProgressiveRows(rows).map((row) => (
        <TableRow key={row.id} row={row} fact={payById.get(row.id)} columns={columns} {...shared} />
      ))}
    </TableFrame>
  );
}

function TableRow({ columns, ...props }: WorkforceRowProps & { readonly columns: readonly Column[] }) {
  const styles = useStyles(buildStyles);
  const { row, fact, isPayRead, view } = props;
  const isOpen = useStore(view, ({ detailsId }) => detailsId === row.id);
  return (
    <ReturnedRow employeeId={row.id} style={styles.line}>
      <View role="row" style={styles.row}>
        {columns.map((column) => (
          <View key={column.label} role="cell" style={[styles.cell, widthOf(column)]}>
            {column.cell(props)}
          </View>
        ))}
      </View>
      <View style={styles.below}>
        {isOpen && <RowDetails row={row} status={statusOf(row, fact, isPayRead)} />}
        <RowMenu row={row} view={view} />
      </View>
    </ReturnedRow>
  );
}

function NameCell({ row }: WorkforceRowProps) {
  const styles = useStyles(buildStyles);
  const { profile } = useEmployeePanel();
  const { title, subtitle } = nameColumnFields(row.fullName, row.employeeCode, row.jobTitle, isEmployeeArchived(row));
  return (
    <>
      <RowLink isStrong label={title} spoken={`View ${title}`} onPress={() => profile.open({ id: row.id })} />
      <Text numberOfLines={2} style={styles.subtitle}>
        {subtitle}
      </Text>
    </>
  );
}

function PlainCell({ text, isAmount = false }: { readonly text: string; readonly isAmount?: boolean }) {
  const styles = useStyles(buildStyles);
  return (
    <Text selectable style={[styles.text, isAmount && styles.amount]}>
      {text}
    </Text>
  );
}

/** Monthly salaries are in the same column as the month-end installment. */
function PayCell({
  row,
  fact,
  isPayRead,
  dueDates,
  isFirst = false,
}: WorkforceRowProps & { readonly isFirst?: boolean }) {
  const cells = payrollCardInstallments(fact, dueDates);
  const kinds = isFirst ? (['15th'] as const) : (['Monthly', 'Month end'] as const);
  const cell = kinds.map((kind) => cells.find((each) => each.kind === kind)).find((each) => each !== undefined);
  return cell ? (
    <InstallmentPart row={row} fact={fact} cell={cell} isPayRead={isPayRead} />
  ) : (
    <PlainCell isAmount text="—" />
  );
}

function StatusCell({ row, fact, isPayRead, view }: WorkforceRowProps) {
  const status = statusOf(row, fact, isPayRead);
  const isOpen = useStore(view, ({ detailsId }) => detailsId === row.id);
  return (
    <>
      <StatusBadge status={status} />
      {hasWorkforceRowDetails(row, status) && (
        <RowLink
          label={isOpen ? 'Hide' : 'Details'}
          spoken={`${isOpen ? 'Hide' : 'Details'}, ${row.fullName}`}
          aria-expanded={isOpen}
          onPress={() => view.setState({ detailsId: isOpen ? '' : row.id })}
        />
      )}
    </>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center' },
    line: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: palette.line },
    below: { paddingHorizontal: PREMIUM_SPACE.sm },
    // A share of the table's width, because small screens have no room for wide gaps.
    cell: { flexShrink: 1, paddingHorizontal: '0.5%', paddingVertical: 6 },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.ink },
    subtitle: { fontSize: PREMIUM_TYPE.caption, lineHeight: 16, color: palette.muted },
    heading: { paddingVertical: 4, fontSize: PREMIUM_TYPE.meta, fontWeight: '700', color: palette.muted },
    amount: { textAlign: 'right', fontVariant: ['tabular-nums'] },
  });
