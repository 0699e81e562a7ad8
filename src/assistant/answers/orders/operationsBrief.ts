/*
 * Sends a brief's topic to the function that answers it. The answers share one signature, token
 * and query in, text out, so a topic needs only an entry in the table.
 */
import type { OpsBriefTopic } from '../../requests/assistantAction';
import { answerCustomerCargoDelay } from '../logistics/cargoDelay';
import { answerAllocateNearDestination } from '../logistics/nearDestination';
import { answerTripWatch } from '../logistics/tripWatch';
import { answerDocumentExpiry } from '../logistics/truckDocuments';
import { answerInstallments } from './installments';
import { answerPayFit } from './payFit';
import { answerLongDue, answerUnpaidOrders } from './unpaidOrders';

type Answer = (token: string, query: string) => Promise<string>;

/**
 * The Record type makes the compiler refuse a topic without an answer, so the lookup below needs
 * no fallback.
 */
const ANSWERS: Readonly<Record<OpsBriefTopic, Answer>> = {
  installments: answerInstallments,
  long_due: answerLongDue,
  unpaid_orders: answerUnpaidOrders,
  pay_fit: answerPayFit,
  customer_delay: answerCustomerCargoDelay,
  allocate_truck: answerAllocateNearDestination,
  documents: answerDocumentExpiry,
  trip_watch: answerTripWatch,
};

export function answerOpsBrief(token: string, topic: OpsBriefTopic, query: string): Promise<string> {
  return ANSWERS[topic](token, query);
}
