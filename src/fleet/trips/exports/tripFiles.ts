/** The code that creates the trips screen's files. It loads with the first export. */
export { shareFleet } from './fleetExport';
export { shareTripsScreenTripPdf, shareTripsScreenTripXlsx } from './tripFile';
export { withPartiesAndPayments } from './tripLedger';
