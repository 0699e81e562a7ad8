import { useEffect, useImperativeHandle } from 'react';

import type { EmbeddedWebViewProps } from '../../src/platform/EmbeddedWebView';

/** The web view on the screen; tests call its events as a phone would. */
export let shownWebView: EmbeddedWebViewProps | null = null;

/** What the app asked of the web view, oldest first: "back", "reload" and the scripts it ran in the page. */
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
