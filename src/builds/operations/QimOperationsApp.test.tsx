import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';

import { pressBackButton } from '../../../test/platform/backButton';
import { shownWebView, webViewCalls } from '../../../test/platform/EmbeddedWebView';
import { openedOutside, refuseAddresses } from '../../../test/platform/links';
import { currentDialog } from '../../platform/dialogs';
import { QimOperationsApp } from './QimOperationsApp';

const SITE = 'https://operations.harbo.example/';

function openSite() {
  render(<QimOperationsApp />);
  if (!shownWebView) throw new Error('No web view is shown.');
  return shownWebView;
}

/**
 * The page has no text of its own here, so "page" means that neither cover is present.
 */
const shown = () => {
  if (screen.queryByText('Unable to connect')) return 'failed';
  return screen.queryByLabelText('Loading the site') ? 'loading' : 'page';
};

it('tells a failed connection from a page that the site sent', () => {
  const view = openSite();
  const after = (event: () => void) => {
    act(event);
    return shown();
  };
  expect(shown()).toBe('loading');
  expect(after(view.onLoadEnd)).toBe('page');
  // A 404 is an answer from a working server, and a 503 below counts only for the start address,
  // so both leave the page visible.
  expect(after(() => view.onHttpError(SITE, 404))).toBe('page');
  expect(after(() => view.onHttpError(`${SITE}reports`, 503))).toBe('page');
  // A refused `tel:` link may be reported as a load error, which must not cover the page.
  expect(after(() => view.onLoadError('tel:+255700000000'))).toBe('page');
  expect(after(() => view.onHttpError(SITE, 503))).toBe('failed');
  // The load also ends after a failure, and that must not uncover the broken page.
  expect(after(view.onLoadEnd)).toBe('failed');
  fireEvent.press(screen.getByText('Try again'));
  expect([shown(), webViewCalls.splice(0)]).toEqual(['loading', ['reload']]);
  expect(after(() => view.onLoadError(`${SITE}reports`))).toBe('failed');
});

it('opens foreign links outside, but none of an inner frame', async () => {
  const { mayOpen } = openSite();
  expect(mayOpen(`${SITE}reports`, true)).toBe(true);
  // An unknown frame counts as the top one: the link goes outside, although the web view itself
  // gets `false`.
  expect(mayOpen('tel:+255700000000', undefined)).toBe(false);
  expect(mayOpen('https://advert.example/', false)).toBe(false);
  expect(mayOpen('http://harbo.example/', true)).toBe(false);
  expect(openedOutside).toEqual(['tel:+255700000000']);

  refuseAddresses(new Error('No such app'));
  mayOpen('geo:-6.8,39.2', true);
  await waitFor(() => expect(currentDialog()?.title).toBe('Unable to open link'));
});

it('goes back in the site before it leaves the app', () => {
  const view = openSite();
  expect(pressBackButton()).toBe(false);
  // The changed state registers a new back handler, so it has to be applied before the next press.
  act(() => view.onCanGoBackChange(true));
  expect([pressBackButton(), webViewCalls.splice(0)]).toEqual([true, ['back']]);
});

it('answers the page', async () => {
  const view = openSite();
  const report = { type: 'qim-operations-pdf', id: 'a-1', mimeType: 'application/pdf', base64: btoa('%PDF-1.7.') };
  await act(async () => view.onMessage(SITE, JSON.stringify(report)));
  expect(webViewCalls.join()).toContain('("a-1", null)');
});
