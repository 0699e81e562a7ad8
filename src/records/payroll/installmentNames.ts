/** One of the installments of a month's salary, as forms and requests call it. */
export type InstallmentChoice = '15th' | 'Month end' | 'Monthly';

/** The installment's name in payroll plans. */
export type PlanInstallmentLabel = '15th' | 'Second installment' | 'Monthly';

/** The installment's name in the summary of the month. */
export type PayKind = '15th' | 'month-end' | 'monthly';

interface InstallmentNames {
  readonly planLabel: PlanInstallmentLabel;
  /** The installment's name on HR screens. */
  readonly name: string;
  /** The installment's name in headings and on chips. */
  readonly title: string;
  readonly exportView: 'fifteenth' | 'second' | 'monthly';
  readonly payKind: PayKind;
  /** The end of a salary batch's reference. */
  readonly batchCode: string;
}

/** Users see one name, but each server call has its own word. Always take it from this table. */
export const INSTALLMENT_NAMES: Readonly<Record<InstallmentChoice, InstallmentNames>> = {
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

/** The name on screens, from one of the server's words. */
export function installmentName(word: string): string {
  const choice = INSTALLMENT_CHOICES.find((each) => each === word || INSTALLMENT_NAMES[each].planLabel === word);
  return choice ? INSTALLMENT_NAMES[choice].name : word;
}
