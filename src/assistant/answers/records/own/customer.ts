import { readList } from '../../reading/companyLists';
import { isOpenRoute, readRouteFacts } from '../../reading/routeFacts';
import type { TellRecords } from '../recordsAnswer';
import { trips } from '../trips';
import { type OwnRecords, ownOf } from './ownList';

/** The loads that are on the road for a customer. */
const ownTrips = ownOf(trips, 'Safari zenu', async (token) => {
  const routes = (await readList('/reports/tracking', token)).map(readRouteFacts).filter(isOpenRoute);
  return routes.map((route) => ({ ...route, owner: [], company: [], isOfPast: false }));
});

/** The server shows them none of their invoices. */
const tellOffice: TellRecords = async () => ({
  message: 'Invoice na malipo yenu yapo kwa ofisi yetu: waulize wao. Hapa naweza kukuambia mizigo yenu ilipofika.',
});

export const OF_CUSTOMERS: OwnRecords = {
  trips: ownTrips,
  trucks: ownTrips,
  invoices: tellOffice,
  invoice: tellOffice,
  received: tellOffice,
  moves: tellOffice,
};
