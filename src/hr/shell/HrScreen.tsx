import { use, useContext, useEffect, useState } from 'react';

import { OfficeLanguage } from '@/core/language/DriverLanguage';
import { NewVisitContext } from '@/core/navigation/newVisit';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import type { DailyMoneyAction } from '@/navigation/modules/dailyMoneyActions';
import { AppScreen } from '@/navigation/screens/AppScreen';
import type { HrScreenProps } from '@/navigation/screens/appScreens';
import { type ClosingChecks, ClosingChecksContext } from '@/ui/dialogs/useBeforeClose';
import { FormScrollView } from '@/ui/keyboard/FormScrollView';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PageHead } from '@/ui/pages/PageHead';

import { HrLists } from './HrLists';
import { HrMessageLine } from './HrMessageLine';
import { HrTabChips } from './HrTabChips';
import { HrTabs } from './HrTabs';
import { createHrShell, type HrEntry, type HrShell } from './hrShell';
import { HrShellContext, useHrState } from './hrShellContext';
import { buildHrRights } from './tabRights';

/** The HR module: HR and payroll for their staff, and every employee's own pay, leave and documents. */
export function HrScreen({ notice, initialQuery, opening, onOpenModule }: HrScreenProps) {
  const { token, currentRole, currentRoles, user } = useAuth();
  const isNewVisit = useContext(NewVisitContext) !== undefined;
  if (!token) return null;
  const rights = buildHrRights(currentRoles.length > 0 ? currentRoles : currentRole);
  const entry: HrEntry = { notice, query: initialQuery, opening, isNewVisit };
  return (
    <Hr
      // Starts the screen again if the user's rights change.
      key={[token, ...Object.values(rights)].join(' ')}
      entry={entry}
      createShell={() => createHrShell({ token, userId: user?.id ?? '', rights, entry })}
      onOpenModule={onOpenModule}
    />
  );
}

interface HrProps extends Pick<HrScreenProps, 'onOpenModule'> {
  readonly entry: HrEntry;
  createShell(): HrShell;
}

function Hr({ createShell, entry, onOpenModule }: HrProps) {
  const styles = useStyles(buildCardPageStyles);
  const [shell] = useState(createShell);
  // Typed salaries are also lost if another tab changes the month, or if the whole module closes.
  const [ownChecks] = useState((): ClosingChecks => new Set());
  const checks = use(ClosingChecksContext) ?? ownChecks;
  const { notice, query, opening, isNewVisit } = entry;
  useEffect(() => shell.follow({ notice, query, opening, isNewVisit }), [shell, notice, query, opening, isNewVisit]);

  function openAction({ id, moduleId, workflow, query }: DailyMoneyAction) {
    if (id === 'payroll_payment') shell.openSalaryPayments();
    else onOpenModule(moduleId, { expenseWorkflow: workflow, query });
  }

  return (
    <OfficeLanguage>
      <HrShellContext value={shell}>
        <ClosingChecksContext value={checks}>
          <FormScrollView
            style={styles.screen}
            contentContainerStyle={styles.content}
            onTouchStart={() => shell.store.setState({ isMessageRead: true })}
          >
            {!shell.rights.viewsSalaries && (
              <PageHead title="My HR" help="Your salary, leave, documents, and mileage." />
            )}
            <HrTabChips />
            <HrLists />
            <HrTabs />
            {shell.rights.recordsSalary && <DailyMoney onOpen={openAction} />}
          </FormScrollView>
          <HrMessageLine />
        </ClosingChecksContext>
      </HrShellContext>
    </OfficeLanguage>
  );
}

/** Links to other money tasks of the day. At the bottom, because users open this screen for HR. */
function DailyMoney({ onOpen }: { onOpen(action: DailyMoneyAction): void }) {
  const isPaying = useHrState((state) => state.tab === 'payroll');
  return (
    <AppScreen
      name="DailyMoneyWorkBar"
      props={isPaying ? { compact: true, active: 'payroll_payment', onOpen } : { active: '', onOpen }}
      whileLoading={null}
    />
  );
}
