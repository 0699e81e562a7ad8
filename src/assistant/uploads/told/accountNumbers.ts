/*
 * Finds the accounts that a sentence names by their number or its last digits, and the words for
 * the payout wallet, each with the range of text it takes.
 */
import { isPayoutWallet } from '@/assistant/money/names/accounts';
import { fieldText } from '@/core/json/jsonRecord';
import type { NamedRecord } from '../../money/order-frame/recordNames';
import type { Known, Place } from './fact';

/** "Akaunti namba 06619236980", "inayoishia 6980" */
export function accountPlacesByNumber(
  words: string,
  records: readonly NamedRecord[],
): readonly (Extract<Known, { is: 'party' }> & Place)[] {
  // A dot that ends the sentence may follow the digits, but "5000.50" and "2024/05" give nothing.
  return [...words.matchAll(/(?<![\p{L}\d.,/-])\d{4,}(?![\p{L}\d/-]|[.,]\d)/gu)].flatMap(
    ({ 0: digits, index: from }) => {
      // If two accounts end in 6980, these digits name neither.
      const [account, another] = records.filter(
        ({ sort, row }) => sort === 'account' && fieldText(row.account_number).endsWith(digits),
      );
      return account && !another
        ? { is: 'party', named: { account: { records: [account], doubt: 0 } }, from, to: from + digits.length }
        : [];
    },
  );
}

export const walletPlacesIn = (words: string): readonly (Extract<Known, { is: 'wallet' }> & Place)[] =>
  [...words.matchAll(/\p{L}+/gu)].flatMap(({ 0: word, index: from }) =>
    isPayoutWallet(word) ? { is: 'wallet', from, to: from + word.length } : [],
  );
