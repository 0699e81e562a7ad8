/** One of a month's installments, as people choose it and as the server is told of it. */
export type InstallmentChoice = '15th' | 'Month end' | 'Monthly';

/** What a payroll plan calls it. */
export type PlanInstallmentLabel = '15th' | 'Second installment' | 'Monthly';

/** What the board of the month calls it. */
export type PayKind = '15th' | 'month-end' | 'monthly';

interface InstallmentNames {
  readonly planLabel: PlanInstallmentLabel;
  /** What people call it, everywhere in HR. */
  readonly name: string;
  /** The same in headings and on chips. */
  readonly title: string;
  readonly exportView: 'fifteenth' | 'second' | 'monthly';
  readonly payKind: PayKind;
  /** Ends the reference of a salary batch. */
  readonly batchCode: string;
}

/** People read one name; every server call has its own word. They are all here, and nobody builds one from another. */
export const INSTALLMENTS: Readonly<Record<InstallmentChoice, InstallmentNames>> = {
  '15th': {
    planLabel: '15th',
    name: '15th',
    title: '15th installment',
    exportView: 'fifteenth',
    payKind: '15th',
    batchCode: '15',
  },
  'Month end': {
    planLabel: 'Second installment',
    name: 'Month-end',
    title: 'Month-end installment',
    exportView: 'second',
    payKind: 'month-end',
    batchCode: '30',
  },
  Monthly: {
    planLabel: 'Monthly',
    name: 'Monthly',
    title: 'Monthly salaries',
    exportView: 'monthly',
    payKind: 'monthly',
    batchCode: 'MONTH',
  },
};

export const INSTALLMENT_CHOICES: readonly InstallmentChoice[] = ['15th', 'Month end', 'Monthly'];

/** The name of an installment that an answer calls by one of the server's words. */
export function installmentName(word: string): string {
  const choice = INSTALLMENT_CHOICES.find((each) => each === word || INSTALLMENTS[each].planLabel === word);
  return choice ? INSTALLMENTS[choice].name : word;
}
