import { answerCustomerIntel } from '../fleet/customerAnswer';
import { answerFreeTrucks } from '../fleet/freeTrucks';
import { answerTripCompare } from '../fleet/tripComparison';
import { answerTruckIntel } from '../fleet/truckAnswer';
import { answerOwedToUs, answerSpentToday, answerUnpaidInvoices, answerWeOwe } from '../money/moneyAnswers';
import { answerDailySummary } from '../overview/dailySummary';
import { answerSmartAlerts } from '../overview/smartAlerts';
import type { CeoIntelRequest } from './ceoIntelRequest';

const ANSWERS: ReadonlyMap<string, (token: string, query: string) => Promise<string>> = new Map([
  ['daily_summary', answerDailySummary],
  ['truck', answerTruckIntel],
  ['customer', answerCustomerIntel],
  ['we_owe', answerWeOwe],
  ['owed_to_us', answerOwedToUs],
  ['unpaid_invoices', answerUnpaidInvoices],
  ['spent_today', answerSpentToday],
  ['trip_compare', answerTripCompare],
  ['free_trucks', answerFreeTrucks],
  ['smart_alerts', answerSmartAlerts],
]);

/**
 * Works out the answer on the device, from the company's lists. Throws if a list that the answer needs can't be loaded.
 */
export async function answerCeoIntel(token: string, { topic, query }: Fields): Promise<string> {
  return (await ANSWERS.get(topic)?.(token, query)) ?? 'Sijaelewa ombi hilo.';
}

/** `topic` can be any text, because a saved request may come from another version of the app. */
type Fields = Omit<CeoIntelRequest, 'topic'> & { readonly topic: string };

const SUMMARY = 'Nipe summary ya leo';
const CHIPS: ReadonlyMap<string, readonly string[]> = new Map([
  ['daily_summary', ['Smart alerts', 'Gari gani liko free?', 'Nani anatudai?']],
  ['customer', ['Nani tunamdai?', 'Cargo delay', SUMMARY]],
  ['free_trucks', ['Safari zinaendelea', 'Hati inaisha', SUMMARY]],
  ['operations', ['Magari gani yako wazi?', 'Hati inaisha', SUMMARY]],
  ['smart_alerts', ['Hati inaisha', 'Angalia safari', SUMMARY]],
]);

/** Questions that the user may want to ask next. */
export function ceoIntelSuggestions({ topic, query }: Fields): readonly string[] {
  if (topic === 'truck') return [`Linganisha gharama za ${query}`, 'Smart alerts', SUMMARY];
  return CHIPS.get(topic) ?? [SUMMARY, 'Smart alerts', 'Nipe ushauri'];
}
