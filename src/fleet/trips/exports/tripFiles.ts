/** The code that creates the trips screen's files. It loads with the first export. */
export { shareFleetTrips as shareFleet } from './fleetExport';
export { shareTripsScreenTripPdf, shareTripsScreenTripXlsx } from './tripDetailExport';
export { withSuppliersAndPayments } from './withSuppliersAndPayments';
