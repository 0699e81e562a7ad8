import { loadApiRows } from '../../reading/companyLists';
import { isOpenRoute, readRouteFacts } from '../../reading/routeFacts';
import type { RecordQuestionHandler } from '../recordsAnswer';
import { trips } from '../trips';
import { createOwnQuestionHandler, type OwnQuestionHandlers } from './createOwnQuestionHandler';

/** Open trips that carry the cargo of the customer who asks. */
const ownTrips = createOwnQuestionHandler(trips, 'Safari zenu', async (token) => {
  const routes = (await loadApiRows('/reports/tracking', token)).map(readRouteFacts).filter(isOpenRoute);
  return routes.map((route) => ({ ...route, owner: [], company: [], isOfPast: false }));
});

/** Customers can't see their invoices in the app, so the answer refers them to the office. */
const tellOffice: RecordQuestionHandler = async () => ({
  message: 'Kwa invoice na malipo yenu, uliza ofisi yetu. Hapa naweza kukuambia mizigo yenu ilipofika.',
});

export const CUSTOMER_QUESTION_HANDLERS: OwnQuestionHandlers = {
  trips: ownTrips,
  trucks: ownTrips,
  invoices: tellOffice,
  invoice: tellOffice,
  received: tellOffice,
  moves: tellOffice,
};
