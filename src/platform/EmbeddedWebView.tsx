import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { Platform } from 'react-native';
import { WebView } from 'react-native-webview';

export interface EmbeddedPage {
  goBack(): void;
  reload(): void;
  /** Runs a script in the page that is shown now. */
  run(script: string): void;
}

export interface EmbeddedWebViewProps {
  readonly ref: Ref<EmbeddedPage>;
  readonly address: string;
  /** Follows the phone's own text in the user agent. */
  readonly appName: string;
  /** Runs twice in each page: before its content loads and once it has loaded. */
  readonly script: string;
  /** A text that a page sent, with the address of that page or of its inner frame. */
  onMessage(pageAddress: string, text: string): void;
  /** Decides about each navigation, also of inner frames; some phones don't tell whose it is. */
  mayOpen(address: string, isTopFrame: boolean | undefined): boolean;
  onLoadStart(): void;
  onLoadEnd(): void;
  onLoadError(address: string): void;
  onHttpError(address: string, status: number): void;
  onCanGoBackChange(canGoBack: boolean): void;
}

const isAndroid = Platform.OS === 'android';
const drawNothing = () => <></>;

/** A web site inside the app. Phones only: a browser refuses to show most sites inside another. */
export function EmbeddedWebView({
  ref,
  address,
  appName,
  script,
  onMessage,
  mayOpen,
  onLoadStart,
  onLoadEnd,
  onLoadError,
  onHttpError,
  onCanGoBackChange,
}: EmbeddedWebViewProps) {
  const view = useRef<WebView>(null);
  const refusedAddress = useRef<string | null>(null);
  const [lostViews, setLostViews] = useState(0);
  useImperativeHandle(ref, () => ({
    goBack: () => view.current?.goBack(),
    reload: () => view.current?.reload(),
    run: (text) => view.current?.injectJavaScript(text),
  }));

  // Android reports a start late: after the answer's HTTP error, and also when a page only changes its own address.
  const isRealStart = (page: string, loading: boolean) => !isAndroid || (loading && page !== refusedAddress.current);

  return (
    <WebView
      key={lostViews}
      ref={view}
      source={{ uri: address, headers: { 'Cache-Control': 'no-cache' } }}
      applicationNameForUserAgent={appName}
      javaScriptEnabled
      domStorageEnabled
      sharedCookiesEnabled
      thirdPartyCookiesEnabled
      setSupportMultipleWindows={false}
      allowsBackForwardNavigationGestures
      originWhitelist={['*']}
      injectedJavaScriptBeforeContentLoaded={script}
      injectedJavaScript={script}
      renderLoading={drawNothing}
      renderError={drawNothing}
      onMessage={({ nativeEvent }) => onMessage(nativeEvent.url, nativeEvent.data)}
      onShouldStartLoadWithRequest={({ url, isTopFrame }) => mayOpen(url, isTopFrame)}
      onLoadStart={({ nativeEvent }) => {
        if (isRealStart(nativeEvent.url, nativeEvent.loading)) onLoadStart();
      }}
      onLoadEnd={() => {
        refusedAddress.current = null;
        onLoadEnd();
      }}
      onError={({ nativeEvent }) => onLoadError(nativeEvent.url)}
      onHttpError={({ nativeEvent }) => {
        refusedAddress.current = nativeEvent.url;
        onHttpError(nativeEvent.url, nativeEvent.statusCode);
      }}
      onNavigationStateChange={({ canGoBack }) => onCanGoBackChange(canGoBack)}
      onContentProcessDidTerminate={() => view.current?.reload()}
      // Android can't use a view again whose process has ended.
      onRenderProcessGone={() => setLostViews(lostViews + 1)}
    />
  );
}
