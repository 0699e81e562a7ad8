/*
 * Reshapes the server's monthly truck costs into amounts and ready-made text lines for display.
 * The reply is narrowed step by step, from the whole record to `monthCosts` and then to its
 * totals, trucks and HR lists. Amounts that the interface may want to show as unknown stay null,
 * while details are flattened into text joined by dots. Totals and trucks go through the same
 * table of cost kinds, so their figures line up.
 */
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import { formatShillingsOrDash } from '@/core/money/moneyText';

/**
 * Pairs the field name in the reply with its label. The order here is the order of every `kinds`
 * list.
 */
const KINDS = [
  ['directSalary', 'Direct salary'],
  ['sharedSalary', 'Shared salary'],
  ['rent', 'Rent'],
  ['yardExpense', 'Yard expenses'],
  ['office', 'Office'],
  ['workshop', 'Workshop'],
  ['otherHr', 'Other HR'],
  ['otherTruck', 'Other truck expenses'],
] as const;

interface CostKind {
  readonly label: string;
  /** Null if the server doesn't say. */
  readonly amount: number | null;
}

/**
 * `total` is read from the reply and not added up from `kinds`, so the two need not agree.
 */
export interface TruckCostBreakdown {
  readonly truckId: string;
  readonly plate: string;
  readonly total: number | null;
  readonly kinds: readonly CostKind[];
  readonly lines: readonly string[];
}

export interface TruckMonthCosts {
  readonly note: string;
  /**
   * Read from the reply itself, whereas `month.difference` comes from inside `monthCosts`. This
   * one is available even when `month` is null.
   */
  readonly difference: number | null;
  /** Null if the server has no costs for this month. */
  readonly month: {
    readonly difference: number | null;
    readonly total: number | null;
    readonly kinds: readonly CostKind[];
    readonly trucks: readonly TruckCostBreakdown[];
    /** Where the HR costs come from, and which of them conflict. */
    readonly sources: readonly string[];
    readonly conflicts: readonly string[];
    /** Personal costs, which aren't part of the trucks' total. */
    readonly personal: readonly string[];
  } | null;
}

export function readTruckMonthCosts(reply: unknown): TruckMonthCosts {
  const record = isJsonRecord(reply) ? reply : {};
  const month = nestedRecord(record, 'monthCosts');
  // Stays null without a month, but becomes an empty record if only the totals are absent. The
  // month is then still returned, with its trucks.
  const totals = month && (nestedRecord(month, 'totals') ?? {});
  return {
    note: fieldText(record.note),
    difference: amountOrNull(record.difference),
    month: month && {
      difference: amountOrNull(month.difference),
      total: amountOrNull(totals?.total),
      kinds: kindsOf(totals ?? {}),
      trucks: readRecords(month.trucks).map((truck) => ({
        truckId: fieldText(truck.truckId),
        plate: fieldText(truck.plate) || fieldText(truck.truckId),
        total: amountOrNull(truck.total),
        kinds: kindsOf(truck),
        lines: readRecords(truck.lines).map((line) => inLine(line, 'category', 'label', 'amount', 'sourceId')),
      })),
      sources: readRecords(month.hrSources).map((source) =>
        [
          inLine(source, 'name', 'destination', 'amount'),
          `allocated ${formatShillingsOrDash(amountOrNull(source.allocated))}`,
          fieldText(source.sourceId),
        ].join(' · '),
      ),
      conflicts: readRecords(month.hrConflicts).map((conflict) =>
        inLine(conflict, 'name', 'employeeName', 'destination', 'amount', 'reason'),
      ),
      personal: readRecords(month.excludedPersonal).map((row) => inLine(row, 'expenseDate', 'description', 'amount')),
    },
  };
}

/**
 * Gives one entry for each kind, in table order, even if the row lacks the field. Entry 2 is
 * therefore rent for the totals and for every truck.
 */
function kindsOf(row: JsonRecord): readonly CostKind[] {
  return KINDS.map(([name, label]) => ({ label, amount: amountOrNull(row[name]) }));
}

/**
 * Joins the named fields in the order given. `amount` is the only name formatted as money; the
 * others are read as text. Empty texts are dropped, so a name "Ann", an empty destination and a
 * reason "Late" give "Ann · Late" without a doubled separator.
 */
function inLine(row: JsonRecord, ...names: readonly string[]): string {
  const texts = names.map((name) =>
    name === 'amount' ? formatShillingsOrDash(amountOrNull(row.amount)) : fieldText(row[name]),
  );
  return texts.filter(Boolean).join(' · ');
}
