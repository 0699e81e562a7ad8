import type { Row } from './requestRow';
import { DEBT_ROWS } from './rows/debtRows';
import { FILE_ROWS } from './rows/fileRows';
import { FLEET_ROWS } from './rows/fleetRows';
import { MONEY_ROWS } from './rows/moneyRows';
import { OFFICE_ROWS } from './rows/officeRows';
import { PARTY_ROWS } from './rows/partyRows';
import { ROAD_ROWS } from './rows/roadRows';
import { TRUCK_ROWS } from './rows/truckRows';

/** From the first to the last: the first that fits answers. */
export const ROWS: readonly Row[] = [
  ...FILE_ROWS,
  ...TRUCK_ROWS,
  ...OFFICE_ROWS,
  ...ROAD_ROWS,
  ...DEBT_ROWS,
  ...MONEY_ROWS,
  ...FLEET_ROWS,
  ...PARTY_ROWS,
];
