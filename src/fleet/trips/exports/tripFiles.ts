/** What makes the files of the trips screen: fetched with the first of them. */
export { shareFleet } from './fleetExport';
export { shareTripsScreenTripPdf, shareTripsScreenTripXlsx } from './tripFile';
export { withPartiesAndPayments } from './tripLedger';
