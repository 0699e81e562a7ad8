/*
 * Checks how a group's total is divided among trucks, how pending truck changes meet the saved
 * list, what is sent when saving, and how a sparse server answer is read.
 */
import { readMonthControlSummary } from '@/records/payroll/monthControl';
import { setBuildConfig } from '../../../../test/platform/buildConfig';

import { buildWorkbookImportLines } from './monthControlTexts';
import { applyGroupTruckChanges, buildGroupSplitBody, formatEqualSplit, truckMonthAmounts } from './truckMonthAmounts';

/**
 * The id comes from the share, so truck(2) is "t2". Trucks without a share all get "tnull", which
 * does no harm where amounts are compared by position.
 */
const truck = (share: number | null) => ({ truckId: `t${share}`, registration: '', share });

// The last truck takes the rounding remainder: 33.33 percent of 1000 gives 333 twice and then 334.
// Percentages that add up to 80 share out only 800, and weights that are all 0 give 0 to each
// truck.
it.each([
  ['equal', 1_000_000, [truck(null), truck(null), truck(null)], [333_333, 333_333, 333_334]],
  ['percent', 1000, [truck(33.33), truck(33.33), truck(33.34)], [333, 333, 334]],
  ['percent', 1000, [truck(50), truck(30)], [500, 300]],
  ['weight', 1000, [truck(1), truck(1), truck(1)], [333, 333, 334]],
  ['weight', 1000, [truck(0), truck(0)], [0, 0]],
  ['equal', 0, [truck(null)], []],
])('shares out by %s %s', (method, total, trucks, amounts) => {
  expect(truckMonthAmounts(total, method, trucks.length, trucks)).toEqual(amounts);
});

it('says who takes the last shilling', () => {
  expect(formatEqualSplit(1001, 2)).toBe('1 trucks get TZS 500 this month. The last truck gets TZS 501.');
  expect(formatEqualSplit(1000, 4)).toBe('Each truck this month TZS 250.');
});

it('keeps the trucks that a colleague has added meanwhile', () => {
  const [one, two, theirs, mine] = [truck(1), truck(2), truck(3), truck(4)];
  // Only t2 is removed, the colleague's t3 stays, and the added truck goes to the end.
  expect(applyGroupTruckChanges([one, two, theirs], { removed: ['t2'], added: [mine] })).toEqual([one, theirs, mine]);
});

it('sends no truck list that would lose a share', () => {
  expect(buildGroupSplitBody('weight', '2027-03-01', [truck(2)]).trucks).toEqual([{ truck_id: 't2', weight: 2 }]);
  // One missing share refuses the whole list, even though the other truck has one.
  expect(() => buildGroupSplitBody('percent', '2027-03-01', [truck(50), truck(null)])).toThrow(/^Enter the share/);
  expect(() => buildGroupSplitBody('fixed', '2027-03-01', [truck(50)])).toThrow(/^Enter the share/);
});

it('reads the board of a server that sends the least, and of a workbook that does not add up', () => {
  // The expected due dates of 2027-10-30 below are the second installment date set here.
  setBuildConfig({
    settings: { hrDefaultPayrollMonthStart: '2027-10-01', hrDefaultSecondInstallmentOn: '2027-10-30' },
  });
  const summary = readMonthControlSummary({
    payroll: { fifteenthIds: ['a', 'b'], paidFifteenth: 5, outstandingFifteenth: -5 },
    monthlySchedules: [{ monthly: 300 }],
    scope: { scheduleGap: 9, scheduleGapNssf: 9, workbookHeader: null },
    unconfirmed: Array.from({ length: 11 }, (_, index) => ({ excelRow: index, name: 'Asha', salary: 1 })),
    groups: [{ employeeGross: 400, componentAmount: 50, costAmount: 30 }],
  });
  // 400 gross + 50 components + 30 costs make 480.
  expect(summary.groups).toMatchObject([{ allocated: 480 }]);
  // The two ids of the 15th count as paid, and the outstanding -5 is read as 0.
  expect(summary.cards.map((card) => [card.dueOn, card.paidCount, card.outstandingAmount])).toEqual([
    ['2027-10-15', 2, 0],
    ['2027-10-30', 0, 0],
    ['2027-10-30', 0, 300],
  ]);
  const lines = buildWorkbookImportLines(summary);
  expect(lines[1]).toMatch(/NSSF stored twice/);
  // Of 11 unconfirmed rows, 3 are only counted, which leaves 8 before this line.
  expect(lines.at(-1)).toBe('3 more unresolved rows are in the Excel and PDF summary.');
});
