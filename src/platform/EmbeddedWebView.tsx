import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { Platform } from 'react-native';
import { WebView } from 'react-native-webview';

export interface EmbeddedWebViewHandle {
  goBack(): void;
  reload(): void;
  run(script: string): void;
}

export interface EmbeddedWebViewProps {
  readonly ref: Ref<EmbeddedWebViewHandle>;
  readonly address: string;
  /** Added to the phone's own user agent. */
  readonly appName: string;
  /** Runs twice in each page: before its content loads and once it has loaded. */
  readonly script: string;
  /** Receives texts from the page or its inner frames. `pageAddress` says which of them has sent the text. */
  onMessage(pageAddress: string, text: string): void;
  /** Decides whether an address may open, in inner frames too. Some phones don't say which frame it is for. */
  mayOpen(address: string, isTopFrame: boolean | undefined): boolean;
  onLoadStart(): void;
  onLoadEnd(): void;
  onLoadError(address: string): void;
  onHttpError(address: string, status: number): void;
  onCanGoBackChange(canGoBack: boolean): void;
}

const isAndroid = Platform.OS === 'android';
const drawNothing = () => <></>;

/** Shows a web site inside the app. Phones only: browsers refuse to embed most sites. */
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
  // `object`, because the library's default type accepts no props.
  const view = useRef<WebView<object>>(null);
  const refusedAddress = useRef<string | null>(null);
  const [lostViews, setLostViews] = useState(0);
  useImperativeHandle(ref, () => ({
    goBack: () => view.current?.goBack(),
    reload: () => view.current?.reload(),
    run: (text) => view.current?.injectJavaScript(text),
  }));

  // Android reports the start of loading late: after an HTTP error, and even when a page only changes its own address.
  const isRealStart = (page: string, loading: boolean) => !isAndroid || (loading && page !== refusedAddress.current);

  return (
    <WebView<object>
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
      // Android can't reuse a view whose process has ended.
      onRenderProcessGone={() => setLostViews(lostViews + 1)}
    />
  );
}
