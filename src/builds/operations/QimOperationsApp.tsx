/*
 * Shows the operations site in a web view that fills the screen, and lays a cover over it while it
 * loads or when it can't be reached. The events of the web view drive the `connection` state,
 * which chooses the cover. Messages from the page go to the report handler, and its answer runs as
 * a script in the same page. Links pass through `mayOpen`, which keeps the site's own addresses
 * inside and hands some others to the phone.
 */
import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';

import { PREMIUM_CHROME } from '@/core/theme/palette';
import { registerBackButtonHandler } from '@/platform/backButton';
import { showAlert } from '@/platform/dialogs';
import { EmbeddedWebView, type EmbeddedWebViewHandle } from '@/platform/EmbeddedWebView';
import { openExternalUrl } from '@/platform/links';

import { OPERATIONS_PDF_SCRIPT } from './operationsPdfScript';
import { OPERATIONS_SITE_URL, OPERATIONS_USER_AGENT_NAME, operationsLinkTarget } from './operationsSite';
import { handleOperationsPageMessage } from './reportSharing';

export function QimOperationsApp() {
  const page = useRef<EmbeddedWebViewHandle>(null);
  const [canGoBack, setCanGoBack] = useState(false);
  // The web view stays mounted in all three states, so `page` can still reload it after a failure.
  // 'failed' survives the end of a load and is left only by a new load or by "Try again".
  const [connection, setConnection] = useState<'loading' | 'shown' | 'failed'>('loading');

  // The handler remembers the `canGoBack` of its render, so it is registered again whenever that
  // changes. Its result says whether the press was used up: with `false`, the press is left to the
  // app's normal back behaviour.
  useEffect(
    () =>
      registerBackButtonHandler(() => {
        if (canGoBack) page.current?.goBack();
        return canGoBack;
      }),
    [canGoBack],
  );

  return (
    <SafeAreaView edges={['top', 'bottom']} style={styles.screen}>
      <View style={styles.screen}>
        <EmbeddedWebView
          ref={page}
          address={OPERATIONS_SITE_URL}
          appName={OPERATIONS_USER_AGENT_NAME}
          script={OPERATIONS_PDF_SCRIPT}
          onMessage={async (pageAddress, data) => {
            const answer = await handleOperationsPageMessage(pageAddress, data);
            // There is no answer to a message that isn't a report. The web view may be gone by the
            // time sharing ends, hence the check on `page.current`.
            if (answer) page.current?.run(answer);
          }}
          mayOpen={mayOpen}
          onCanGoBackChange={setCanGoBack}
          onLoadStart={() => setConnection('loading')}
          onLoadEnd={() => setConnection((before) => (before === 'failed' ? before : 'shown'))}
          onLoadError={(address) => {
            // Some phones report an address that `mayOpen` has refused as a loading error.
            if (operationsLinkTarget(address) === 'web') setConnection('failed');
          }}
          onHttpError={(address, status) => {
            // Only a server error of the start page counts. A 503 for it shows the failure cover,
            // while a 404, or a 503 for `/reports`, leaves the site's own error page visible.
            if (address === OPERATIONS_SITE_URL && status >= 500) setConnection('failed');
          }}
        />
        {connection === 'loading' && (
          <View style={[styles.cover, styles.untouchable]}>
            <ActivityIndicator
              size="large"
              color={PREMIUM_CHROME.navyMid}
              accessible
              accessibilityLabel="Loading the site"
            />
          </View>
        )}
        {connection === 'failed' && (
          <View style={styles.cover}>
            <Text role="heading" style={styles.title}>
              Unable to connect
            </Text>
            <Text style={styles.message}>Check your internet connection and try again.</Text>
            <Pressable
              role="button"
              style={({ pressed }) => [styles.button, pressed && styles.pressed]}
              onPress={() => {
                // Leaving 'failed' first shows the spinner at once and lets the next `onLoadEnd`
                // reach 'shown'.
                setConnection('loading');
                page.current?.reload();
              }}
            >
              <Text style={styles.buttonText}>Try again</Text>
            </Pressable>
          </View>
        )}
      </View>
    </SafeAreaView>
  );
}

/**
 * Tells the web view whether it may go to the address. For `tel:` the answer is `false`, but the
 * phone is asked to open it as a side effect.
 */
function mayOpen(address: string, isTopFrame: boolean | undefined): boolean {
  const target = operationsLinkTarget(address);
  // Only a definite `false` marks an inner frame, so an embedded advert can't open other apps,
  // while a link with an unknown frame still works.
  if (target === 'external' && isTopFrame !== false) {
    openExternalUrl(address).catch(() =>
      showAlert('Unable to open link', 'Check that the required app is installed, then try again.'),
    );
  }
  return target === 'web';
}

/**
 * `cover` is opaque to hide the page beneath. `untouchable` goes only with the loading cover,
 * since the failure cover has to receive the press on its button.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: '#FFFFFF' },
  cover: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    padding: 24,
    backgroundColor: '#FFFFFF',
  },
  untouchable: { pointerEvents: 'none' },
  title: { fontSize: 20, fontWeight: '600', textAlign: 'center', color: PREMIUM_CHROME.navyMid },
  message: { fontSize: 16, lineHeight: 24, textAlign: 'center', color: PREMIUM_CHROME.muted },
  button: {
    minHeight: 48,
    justifyContent: 'center',
    marginTop: 12,
    paddingHorizontal: 24,
    borderRadius: 8,
    backgroundColor: PREMIUM_CHROME.navyMid,
  },
  pressed: { opacity: 0.88 },
  buttonText: { fontSize: 16, fontWeight: '600', color: '#FFFFFF' },
});
