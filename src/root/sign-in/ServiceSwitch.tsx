import { Pressable, StyleSheet, Text, View } from 'react-native';

import { type ApiEnvironment, buildForcesSynthetic, setApiEnvironment } from '@/core/environment/apiEnvironment';
import { useApiEnvironment } from '@/core/environment/useApiEnvironment';
import { readHostFromApiBaseUrl } from '@/core/http/apiBase';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { selectedStyle, selectedTextColour } from '@/core/theme/selectedStyle';
import { useStyles } from '@/core/theme/useStyles';
import { getDeviceInfo } from '@/platform/deviceInfo';
import { log } from '@/platform/log';

import { ReviewServiceBanner } from '../ReviewServiceBanner';

const SERVICES: readonly { readonly service: ApiEnvironment; readonly text: string; readonly label: string }[] = [
  { service: 'live', text: 'HARBO company (live)', label: 'HARBO company live' },
  { service: 'synthetic', text: 'App Review (synthetic)', label: 'App Review synthetic' },
];

const NO_SERVER =
  "App hii haina anwani ya server ya kampuni, kwa hiyo huwezi kuingia. Mwambie aliyeitengeneza. / This app doesn't have the address of the company's server, so you can't sign in. Tell the person who built it.";

/** On a phone, "localhost" is the phone itself. */
function knowsNoServer(): boolean {
  return getDeviceInfo().os !== 'web' && ['localhost', '127.0.0.1'].includes(readHostFromApiBaseUrl());
}

/** Switches between the company's records and the synthetic ones for app reviewers. */
export function ServiceSwitch({ disabled }: { readonly disabled: boolean }) {
  const styles = useStyles(buildStyles);
  const current = useApiEnvironment();

  if (buildForcesSynthetic()) {
    return (
      <ReviewServiceBanner
        text="App Review — synthetic records on reviewapi. Not company books."
        label="App Review synthetic"
        style={styles.banner}
      />
    );
  }

  const choose = (service: ApiEnvironment) => {
    if (service === current) return;
    setApiEnvironment(service).catch((error) =>
      log.warn("Couldn't save the chosen service for the next start.", error),
    );
  };

  return (
    <View style={styles.block}>
      <Text style={styles.title}>Huduma / Service</Text>
      <View role="tablist" style={styles.tabs}>
        {SERVICES.map(({ service, text, label }) => {
          const selected = service === current;
          return (
            <Pressable
              key={service}
              role="tab"
              aria-label={label}
              aria-selected={selected}
              disabled={disabled}
              onPress={() => choose(service)}
              style={[styles.tab, selected && styles.selectedTab]}
            >
              <Text style={[styles.tabText, selected && styles.selectedTabText]}>{text}</Text>
            </Pressable>
          );
        })}
      </View>
      {current === 'synthetic' ? (
        <ReviewServiceBanner
          text="App Review — synthetic records. Not company books. A failed sign-in stays on this service."
          style={styles.banner}
        />
      ) : (
        <Text style={styles.hint}>
          {knowsNoServer() ? NO_SERVER : 'Default is the company service. Staff do not need to change this.'}
        </Text>
      )}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    block: { gap: 6 },
    title: { fontSize: PREMIUM_TYPE.meta, fontWeight: '600', color: palette.ink },
    tabs: { flexDirection: 'row', gap: PREMIUM_SPACE.sm },
    tab: {
      flex: 1,
      minHeight: 48,
      justifyContent: 'center',
      paddingHorizontal: PREMIUM_SPACE.sm,
      paddingVertical: PREMIUM_SPACE.sm,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
    },
    selectedTab: selectedStyle(palette),
    tabText: { fontSize: PREMIUM_TYPE.meta, fontWeight: '600', textAlign: 'center', color: palette.muted },
    selectedTabText: { color: selectedTextColour(palette) },
    hint: { fontSize: PREMIUM_TYPE.caption, lineHeight: 17, color: palette.muted },
    banner: { lineHeight: 17, borderRadius: PREMIUM_SPACE.sm, overflow: 'hidden' },
  });
