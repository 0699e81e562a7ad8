import { memo, useCallback, useEffect, useRef, useState } from 'react';
import { StyleSheet, View, type ViewInstance } from 'react-native';

import { NewVisitContext } from '@/core/navigation/newVisit';
import { PanelOnView } from '@/core/navigation/useOnView';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import type { ModuleScreenInput } from '@/navigation/modules/moduleEntry';
import { ScreenErrorBoundary } from '@/navigation/screens/ScreenErrorBoundary';
import { getBrowserPage } from '@/platform/browserPage';
import { isFieldFocused } from '@/platform/keyboard';
import { type ClosingChecks, ClosingChecksContext, closeIfAllowed } from '@/ui/dialogs/useBeforeClose';
import { ScrollingHeadContext } from '@/ui/keyboard/scrollingHeadContext';

import { ModuleTabContent } from './ModuleTabContent';
import { ScrollingModuleChrome } from './ModuleWorkspaceChrome';
import type { EmbeddedModuleActions, HrNotice, ModuleTab, OpenModule } from './moduleTab';
import { findReplacedExpenseForms, type TabForms } from './tabForms';
import { isExpensePostingModule } from './tabModel';

/**
 * Properties shared by all panels. They must not change with the active tab, because that would render the hidden
 * panels again.
 */
interface PanelInput extends Pick<ModuleScreenInput, 'showAllModules' | 'token' | 'onOpenModule' | 'onOpenTruck'> {
  readonly onReport: (key: string, actions: EmbeddedModuleActions | null) => void;
  readonly onClearFocus: (key: string) => void;
  readonly tabForms: TabForms;
}

interface ModuleTabPanelsProps extends PanelInput {
  readonly tabs: readonly ModuleTab[];
  /** The visible tab; undefined while the catalogue is on screen. */
  readonly shownKey: string | undefined;
  readonly hrNotice: HrNotice | null;
}

/** The screens of all open module tabs. One is visible, and the others keep their state. */
export function ModuleTabPanels({ tabs, shownKey, hrNotice, ...input }: ModuleTabPanelsProps) {
  const { isWide } = useLayoutBreakpoint();
  return (
    <View style={shownKey === undefined ? styles.hidden : styles.shown}>
      {tabs.map((tab) => (
        <ModuleTabPanel
          key={tab.key}
          tab={tab}
          isActive={tab.key === shownKey}
          hrNotice={tab.moduleId === 'hr' ? hrNotice : null}
          chromeScrolls={!isWide && tab.key === shownKey}
          {...input}
        />
      ))}
    </View>
  );
}

interface ModuleTabPanelProps extends PanelInput, Pick<ModuleScreenInput, 'tab' | 'isActive' | 'hrNotice'> {
  /** On phones, the toolbar and the tabs scroll away with the module, to leave it more room. */
  readonly chromeScrolls: boolean;
}

const ModuleTabPanel = memo(function ModuleTabPanel({
  onReport,
  onClearFocus,
  tabForms,
  chromeScrolls,
  ...input
}: ModuleTabPanelProps) {
  const { key, moduleId, opening, newVisit } = input.tab;
  // A reload of the page restores all tabs, but each screen mounts only when it is first shown.
  const [started, setStarted] = useState(input.isActive);
  if (input.isActive && !started) setStarted(true);
  // These functions must not change, because screens depend on them in an effect.
  const report = useCallback((actions: EmbeddedModuleActions | null) => onReport(key, actions), [onReport, key]);
  const clearFocus = useCallback(() => onClearFocus(key), [onClearFocus, key]);
  const [checks] = useState((): ClosingChecks => new Set());
  useEffect(() => {
    if (input.isActive) tabForms.set(key, { moduleId, checks });
  }, [tabForms, key, moduleId, checks, input.isActive]);
  useEffect(() => () => void tabForms.delete(key), [tabForms, key]);
  const replaceModule: OpenModule = (next, options) => {
    const replaced = isExpensePostingModule(next) ? findReplacedExpenseForms(tabForms, next) : checks;
    void closeIfAllowed(replaced, () => input.onOpenModule(next, options), true);
  };
  const panel = useRef<ViewInstance>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a module on view may be opened again, from elsewhere
  useEffect(() => {
    // Moves the keyboard focus to the top of the module, unless the user is already typing in a field.
    if (input.isActive && getBrowserPage() && !isFieldFocused()) panel.current?.focus();
  }, [input.isActive, opening]);
  if (!started) return null;
  return (
    <View ref={panel} tabIndex={-1} style={input.isActive ? styles.shown : styles.hidden}>
      <PanelOnView value={input.isActive}>
        <ScreenErrorBoundary key={moduleId} label={moduleId}>
          <ScrollingHeadContext value={chromeScrolls && <ScrollingModuleChrome />}>
            <NewVisitContext value={newVisit}>
              <ClosingChecksContext value={checks}>
                <ModuleTabContent
                  {...input}
                  onOpenModule={replaceModule}
                  onEmbeddedModuleActions={input.isActive ? report : undefined}
                  onClearFocus={clearFocus}
                />
              </ClosingChecksContext>
            </NewVisitContext>
          </ScrollingHeadContext>
        </ScreenErrorBoundary>
      </PanelOnView>
    </View>
  );
});

const styles = StyleSheet.create({
  shown: { flex: 1 },
  hidden: { display: 'none' },
});
