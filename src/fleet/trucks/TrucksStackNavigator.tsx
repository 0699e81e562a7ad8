import { useIsFocused, useRoute } from '@react-navigation/native';
import { useContext, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStore } from 'zustand';

import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { NewVisitContext, useNewVisit } from '@/core/navigation/newVisit';
import { sessionUserKey } from '@/core/session/sessionUserRules';
import { useAuth } from '@/core/session/useAuth';
import { AppScreen } from '@/navigation/screens/AppScreen';
import { useAndroidBack } from '@/navigation/workspace/useAndroidBack';
import { useBrowserBack } from '@/navigation/workspace/useBrowserBack';
import { genericRecordId } from '@/records/genericRecordId';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { OpenTruckChips } from './tabs/OpenTruckChips';
import { createTruckTabsStore, withOpenTruck } from './tabs/openTrucks';

const TruckDetailScreen = createLazyComponent(
  async () => (await import('./workspace/TruckDetailScreen')).TruckDetailScreen,
);

/** The Trucks tab: the list of all trucks, and the workspaces of the trucks that the user has opened. */
export function TrucksStackNavigator() {
  const { token, user } = useAuth();
  // A new session starts without the state of the previous one.
  return token && <TrucksStack key={token} token={token} userId={user?.id ?? ''} userKey={sessionUserKey(user)} />;
}

interface TrucksStackProps {
  readonly token: string;
  readonly userId: string;
  readonly userKey: string;
}

function TrucksStack(session: TrucksStackProps) {
  const { top } = useSafeAreaInsets();
  const [tabs] = useState(createTruckTabsStore);
  const open = useStore(tabs.store);
  const [wantsTruck, setWantsTruck] = useState(false);
  const [editedId, setEditedId] = useState('');
  const isFocused = useIsFocused();
  const tab = open.tabs.find(({ truckId }) => truckId === open.activeTruckId) ?? open.tabs.at(-1);
  const showsTruck = wantsTruck && tab !== undefined;
  const showList = () => setWantsTruck(false);
  const showTruck = (truckId: string, summary: JsonRecord | null = null) => {
    tabs.change((now) => withOpenTruck(now, truckId, summary));
    setWantsTruck(true);
  };

  useNewVisit(showList);
  useEffect(() => void tabs.restore(), [tabs]);
  const request: unknown = useRoute().params;
  useEffect(() => {
    const wanted = readRequest(request);
    if (!wanted) return;
    tabs.change((now) => withOpenTruck(now, wanted.truckId, wanted.truckSummary));
    setWantsTruck(true);
    if (wanted.openEdit) setEditedId(wanted.truckId);
  }, [tabs, request]);
  useAndroidBack(showsTruck, showList);
  useBrowserBack(showsTruck, showList);

  return (
    <View style={styles.page}>
      {open.tabs.length > 0 && (
        <View style={{ paddingTop: top }}>
          <OpenTruckChips
            open={open}
            tabs={tabs}
            shownId={showsTruck ? tab.truckId : null}
            onShow={showTruck}
            onShowList={showList}
          />
        </View>
      )}
      <View style={showsTruck ? styles.covered : styles.page}>
        <AppScreen
          name="ResourceListScreen"
          props={{
            title: 'Trucks',
            endpoint: '/trucks',
            primaryKey: 'registration_number',
            secondaryKey: 'registration_name',
            newVisit: useContext(NewVisitContext),
            onTruckOpenFullDetail(truck) {
              const truckId = genericRecordId(truck);
              if (truckId) showTruck(truckId, truck);
            },
          }}
        />
      </View>
      {tab && (
        <View style={showsTruck ? styles.page : styles.covered}>
          <TruckDetailScreen
            {...session}
            tab={tab}
            isShown={showsTruck && isFocused}
            opensEditor={editedId === tab.truckId}
            onEditorOpened={() => setEditedId('')}
          />
        </View>
      )}
    </View>
  );
}

/** Reads which truck another screen wants to open in this tab. */
function readRequest(request: unknown) {
  const params = isJsonRecord(request) && request.screen === 'TruckDetail' ? nestedRecord(request, 'params') : null;
  const truckId = fieldText(params?.truckId);
  if (!params || !truckId) return null;
  return { truckId, truckSummary: nestedRecord(params, 'truckSummary'), openEdit: params.openEdit === true };
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  covered: { display: 'none' },
});
