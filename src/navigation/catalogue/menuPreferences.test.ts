import { setApiEnvironment } from '@/core/environment/apiEnvironment';
import { beginAuthSessionChange } from '@/core/http/sessionEpoch';
import type { ModuleId } from '@/core/navigation/moduleIds';

import { setBuildConfig } from '../../../test/platform/buildConfig';
import { type Answer, answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { storedTexts } from '../../../test/platform/keyValueStore';
import { type MenuEdit, readMenuPreferences, type UserMenuPreferences } from './applyMenuEdit';
import { getUserMenuPreferences, loadUserMenuPreferences, saveUserMenuPreferences } from './menuPreferences';

const DEFAULTS = ['trips', 'expenses'];

/** The lists on the server. Tests can delay the server's answers or make them fail. */
let onServer: UserMenuPreferences;
let beforeAnswer: () => Promise<unknown>;

beforeEach(async () => {
  storedTexts.clear();
  setBuildConfig({ settings: { defaultApiBase: 'https://live.test', reviewApiBase: 'https://review.test' } });
  await setApiEnvironment('live');
  beginAuthSessionChange();
  onServer = { pinnedModuleIds: [], recentModuleIds: [] };
  beforeAnswer = async () => {};
  answerRequests(async ({ method, body }): Promise<Answer> => {
    const lists = onServer;
    await beforeAnswer();
    if (method === 'PUT') onServer = readMenuPreferences(body);
    return { data: { success: true, data: lists } };
  });
});

function pins(userId = 'u1'): string {
  return getUserMenuPreferences(userId).pinnedModuleIds.join(' ');
}

function storedPins(userId = 'u1', suffix = ''): string | undefined {
  return storedTexts.get(`qim_module_favorites.${userId}${suffix}`);
}

function writes(): number {
  return sentRequests.filter(({ method }) => method === 'PUT').length;
}

/** Delays the server's answers until the returned function is called. */
function holdAnswers(): () => void {
  let release = () => {};
  const held = new Promise<void>((resolve) => {
    release = resolve;
  });
  beforeAnswer = () => held;
  return () => {
    beforeAnswer = async () => {};
    release();
  };
}

const change = (type: 'pin' | 'unpin' | 'open', moduleId: ModuleId): MenuEdit => ({ type, moduleId });

it('keeps default pins only when the server has none', async () => {
  const answer = holdAnswers();
  const loading = loadUserMenuPreferences('t', 'u1', DEFAULTS);
  await saveUserMenuPreferences('t', 'u1', change('open', 'invoices'));
  expect([pins(), storedPins(), writes()]).toEqual(['', '[]', 0]);
  answer();
  await loading;
  expect([pins(), storedPins()]).toEqual(['trips expenses', '["trips","expenses"]']);
  expect(onServer).toEqual({ pinnedModuleIds: DEFAULTS, recentModuleIds: ['invoices'] });
});

it('sends nothing while the server fails, and keeps what the device holds', async () => {
  storedTexts.set('qim_module_favorites.u1', '[" hr ","","hr","balance-transfer-hub"]');
  storedTexts.set('qim_module_recent.u1', '{broken');
  const replies: readonly Answer[] = [{ status: 500 }, { data: { success: false, message: 'Not now' } }];
  for (const reply of replies) {
    answerRequests(() => reply);
    await loadUserMenuPreferences('t', 'u1', DEFAULTS);
    await saveUserMenuPreferences('t', 'u1', change('open', 'trucks'));
    expect([pins(), writes()]).toEqual(['hr bank-transfers', 0]);
  }
});

it('applies what was changed meanwhile to the lists that arrive', async () => {
  onServer = { pinnedModuleIds: ['hr', 'trips', 'banks'], recentModuleIds: [] };
  const answer = holdAnswers();
  const loading = loadUserMenuPreferences('t', 'u1', DEFAULTS);
  const edits: readonly MenuEdit[] = [
    change('pin', 'planner'),
    change('unpin', 'trips'),
    { type: 'move', moduleId: 'planner', step: -1 },
  ];
  for (const edit of edits) await saveUserMenuPreferences('t', 'u1', edit);
  expect([pins(), writes()]).toEqual(['planner expenses', 0]);
  answer();
  await loading;
  expect([pins(), onServer.pinnedModuleIds, writes()]).toEqual(['hr planner banks', ['hr', 'planner', 'banks'], 1]);
});

it('never lets an older answer or write replace a newer change', async () => {
  onServer = { pinnedModuleIds: ['hr'], recentModuleIds: [] };
  await loadUserMenuPreferences('t', 'u1');
  const answer = holdAnswers();
  const calls = [
    loadUserMenuPreferences('t', 'u1'),
    saveUserMenuPreferences('t', 'u1', change('pin', 'trips')),
    saveUserMenuPreferences('t', 'u1', change('unpin', 'hr')),
  ];
  answer();
  await Promise.all(calls);
  expect([pins(), storedPins(), onServer.pinnedModuleIds]).toEqual(['trips', '["trips"]', ['trips']]);
});

it('sends a change again that the server could not take', async () => {
  await loadUserMenuPreferences('t', 'u1', DEFAULTS);
  beforeAnswer = () => Promise.reject(new Error('offline'));
  await saveUserMenuPreferences('t', 'u1', change('pin', 'hr'));
  beforeAnswer = async () => {};
  await loadUserMenuPreferences('t', 'u1', DEFAULTS);
  expect([pins(), onServer.pinnedModuleIds]).toEqual(['trips expenses hr', ['trips', 'expenses', 'hr']]);
});

it('hands no list to another user, session or environment', async () => {
  onServer = { pinnedModuleIds: ['hr'], recentModuleIds: [] };
  const answer = holdAnswers();
  const loading = loadUserMenuPreferences('t', 'u1');
  const saving = saveUserMenuPreferences('t', 'u1', change('pin', 'users'));
  beginAuthSessionChange();
  await saveUserMenuPreferences(null, 'u2', change('pin', 'trips'));
  answer();
  await Promise.all([loading, saving]);
  expect([pins('u1'), pins('u2'), storedPins('u2'), writes()]).toEqual(['', 'trips', '["trips"]', 0]);

  await setApiEnvironment('synthetic');
  expect(pins('u2')).toBe('');
  await saveUserMenuPreferences(null, 'u2', change('pin', 'banks'));
  expect([storedPins('u2'), storedPins('u2', '.review')]).toEqual(['["trips"]', '["banks"]']);
});

it('gives the lists of the device itself to the first user only', async () => {
  storedTexts.set('qim_module_favorites', '["planner"]');
  await loadUserMenuPreferences(null, 'u1');
  expect([pins(), storedPins()]).toEqual(['planner', '["planner"]']);
  await loadUserMenuPreferences(null, 'u2');
  expect(pins('u2')).toBe('');
});
