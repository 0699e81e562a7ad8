/** The code that creates the trips screen's files. It loads with the first export. */
export { shareFleetTrips as shareFleet } from './fleetExport';
export { shareTripsScreenTripPdf, shareTripsScreenTripXlsx } from './tripFile';
export { withSuppliersAndPayments as withPartiesAndPayments } from './tripLedger';
