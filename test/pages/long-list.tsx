/*
 * Shows a long invoice list in the app's real navigation stack, or fills the cache that the list
 * reads. The address picks one of the two modes when the module loads. Both modes share the
 * endpoint and the user, since the cache is saved under that pair. The saving mode generates its
 * rows from their index alone, so each run stores the same data.
 */
import { NavigationContainer } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { Text } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { saveModuleListCache } from '@/core/caches/listCaches';
import { AuthContext } from '@/core/session/useAuth';
import { AppScreen } from '@/navigation/screens/AppScreen';
import { type AppScreens, AppScreensContext } from '@/navigation/screens/appScreens';
import { firstWindowMetrics } from '@/platform/windowMetrics';
import { createLazyRecordList } from '@/root/createLazyRecordList';
import { RootStack } from '@/root/RootStack';
import { signedIn } from '../sessions';

const ENDPOINT = '/invoices';
/**
 * Used for the saved cache, the signed-in account and the stack's session. If they differed, the
 * list would look for another user's rows.
 */
const USER = '7';
const CUSTOMERS = ['Mwanza Cement', 'Kilimo Traders', 'Dodoma Steel', 'Ziwa Foods', 'Bandari Fuel'];

/**
 * Registers just the one screen that this page opens. The endpoint comes from the screen's props
 * and the user key from the caller.
 */
const SCREENS: AppScreens = { ResourceListScreen: ({ endpoint }, userKey) => createLazyRecordList(endpoint, userKey) };

/**
 * The whole query must be exactly "?save"; "?save=1" shows the list.
 */
const isSaving = globalThis.location.search === '?save';

/** A list of 5,000 invoices from the device's cache. Open the page with `?save` first to fill the cache. */
export default function LongListPage() {
  if (isSaving) return <SavingPage />;
  return (
    <SafeAreaProvider initialMetrics={firstWindowMetrics}>
      <AuthContext value={signedIn('Admin', USER)}>
        <AppScreensContext value={SCREENS}>
          <NavigationContainer>
            <RootStack screens={[{ name: 'Invoices', component: Invoices }]} session={USER} />
          </NavigationContainer>
        </AppScreensContext>
      </AuthContext>
    </SafeAreaProvider>
  );
}

/**
 * Opens the screen by its registered name, which must match the key in the screens table above.
 * Rows are identified by their invoice number here, not by their id.
 */
function Invoices() {
  return (
    <AppScreen
      name="ResourceListScreen"
      props={{ title: 'Invoices', endpoint: ENDPOINT, primaryKey: 'invoice_number' }}
    />
  );
}

function SavingPage() {
  const [isSaved, setSaved] = useState(false);
  // The empty dependency list makes the save run once per mount. "Saved." appears only after the
  // promise resolves, so a test can wait for that text before it opens the list.
  useEffect(() => {
    saveModuleListCache(ENDPOINT, Array.from({ length: 5000 }, invoice), USER).then(() => setSaved(true));
  }, []);
  return <Text>{isSaved ? 'Saved.' : 'Saving…'}</Text>;
}

/**
 * Spreads the states by index. Every third row is open and unpaid, the others are paid in full:
 * row 0 owes 1,000,000, and row 1 has paid 1,000,250. Paid and unpaid always add up to the total.
 * Invoice numbers fall from 20,000 to 15,001, so they are unique and follow the dates.
 */
function invoice(_: unknown, index: number) {
  // Five names and 97 numbers give 485 different customers, because 5 and 97 share no factor. The
  // customer id below uses the same 485, so one id always goes with one name.
  const customer = `${CUSTOMERS[index % CUSTOMERS.length]} ${index % 97}`;
  // Each row is one hour older than the row before: row 0 is midnight UTC on 1 January 2026, and
  // row 1 is 23:00 on 31 December 2025.
  const date = new Date(Date.UTC(2026, 0, 1) - index * 3_600_000).toISOString();
  return {
    id: `0b6f2d9c-7a11-4c3e-9d5e-${String(index).padStart(12, '0')}`,
    invoice_number: 20_000 - index,
    invoice_date: date.slice(0, 10),
    created_at: date,
    updated_at: date,
    customer_id: index % 485,
    customer_name: customer,
    invoice_person: 'Neema Joseph',
    status: index % 3 ? 'paid' : 'open',
    submission_status: index % 4 ? 'submitted' : 'not submitted',
    total_amount: 1_000_000 + index * 250,
    paid_amount: index % 3 ? 1_000_000 + index * 250 : 0,
    unpaid_amount: index % 3 ? 0 : 1_000_000 + index * 250,
    total_amount_usd: null,
    truck: { id: index % 60, registration_number: `T ${100 + (index % 60)} DKL` },
    route: { id: index % 900, route_name: 'Dar es Salaam - Lusaka', route_type: index % 2 ? 'going' : 'return' },
    trip: { id: index % 900, trip_number: `TRP-${index % 900}` },
    note: 'Delivered in full, papers with the clearing agent',
  };
}
