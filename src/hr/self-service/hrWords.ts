import type { useDriverLanguage } from '@/core/language/DriverLanguage';
import { driverRequestStatusLabel } from '@/core/language/driverTexts';
import { codeToWords } from '@/core/text/codeToWords';

/** Chooses between the Swahili text (first) and the English one (second), depending on the user's language. */
export type HrText = ReturnType<typeof useDriverLanguage>['t'];

/** Fixed words in the server's answers. `driverRequestStatusLabel` translates the statuses of requests. */
const IN_SWAHILI: ReadonlyMap<string, string> = new Map([
  ['calculated', 'Imekokotolewa'],
  ['reviewed', 'Imekaguliwa'],
  ['partially_paid', 'Imelipwa sehemu'],
  ['First installment', 'Awamu ya kwanza'],
  ['Second installment', 'Awamu ya pili'],
  ['15th', 'Tarehe 15'],
  ['Month end', 'Mwisho wa mwezi'],
  ['salary', 'Mshahara'],
  ['recovery', 'Makato'],
  ['Payroll deduction', 'Kwenye mshahara'],
  ['employment_contract', 'Mkataba wa kazi'],
  ['nida_passport', 'NIDA au pasipoti'],
  ['driving_licence', 'Leseni ya udereva'],
  ['certificate', 'Cheti'],
  ['bank', 'Benki au malipo'],
  ['training', 'Mafunzo'],
  ['warning', 'Onyo'],
  ['promotion', 'Kupandishwa cheo au uhamisho'],
  ['other', 'Nyaraka nyingine'],
]);

/** Words without a translation are returned unchanged. */
export function hrWordsToSwahili(words: string): string {
  return words && codeToWords(IN_SWAHILI.get(words) ?? driverRequestStatusLabel(words).sw);
}

export function hrCodeToWords(code: string, t: HrText): string {
  return t(hrWordsToSwahili(code), codeToWords(code));
}
