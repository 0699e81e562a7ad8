/** One of a month's installments, as people choose it and as the server is told of it. */
export type InstallmentChoice = '15th' | 'Month end' | 'Monthly';

/** What a payroll plan calls it. */
export type PlanInstallmentLabel = '15th' | 'Second installment' | 'Monthly';

/** What the board of the month calls it. */
export type PayKind = '15th' | 'month-end' | 'monthly';

interface InstallmentNames {
  readonly planLabel: PlanInstallmentLabel;
  /** In the cells of the employee list. */
  readonly cellLabel: string;
  /** In headings and on chips. */
  readonly title: string;
  readonly exportView: 'fifteenth' | 'second' | 'monthly';
  readonly payKind: PayKind;
  /** Ends the reference of a salary batch. */
  readonly batchCode: string;
}

/** Every place has its own word for an installment: they are all here, and nobody builds one from another. */
export const INSTALLMENTS: Readonly<Record<InstallmentChoice, InstallmentNames>> = {
  '15th': {
    planLabel: '15th',
    cellLabel: '15th',
    title: '15th installment',
    exportView: 'fifteenth',
    payKind: '15th',
    batchCode: '15',
  },
  'Month end': {
    planLabel: 'Second installment',
    cellLabel: 'Month-end',
    title: '30th installment',
    exportView: 'second',
    payKind: 'month-end',
    batchCode: '30',
  },
  Monthly: {
    planLabel: 'Monthly',
    cellLabel: 'Monthly',
    title: 'Monthly payments',
    exportView: 'monthly',
    payKind: 'monthly',
    batchCode: 'MONTH',
  },
};

export const INSTALLMENT_CHOICES: readonly InstallmentChoice[] = ['15th', 'Month end', 'Monthly'];
