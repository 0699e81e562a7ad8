import { useEffect, useImperativeHandle } from 'react';

import type { EmbeddedWebViewProps } from '../../src/platform/EmbeddedWebView';

/** The properties of the web view on screen. Tests call its event handlers, as a phone would. */
export let shownWebView: EmbeddedWebViewProps | null = null;

/** The app's calls to the web view, oldest first: "back", "reload" or the script to run. */
export const webViewCalls: string[] = [];

export function EmbeddedWebView(props: EmbeddedWebViewProps) {
  useImperativeHandle(props.ref, () => ({
    goBack: () => webViewCalls.push('back'),
    reload: () => webViewCalls.push('reload'),
    run: (script) => webViewCalls.push(script),
  }));
  useEffect(() => {
    shownWebView = props;
    return () => {
      shownWebView = null;
    };
  });
  return null;
}
