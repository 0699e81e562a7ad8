import type { PropsWithChildren } from 'react';
import { Text, View } from 'react-native';

import type { Loaded } from '@/core/actions/loaded';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useStyles } from '@/core/theme/useStyles';
import { FigureCards } from '@/ui/figures/FigureCards';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { HrText } from './hrWords';
import { type MissingAmountsMode, type MyHrWorkspace, nextPaymentLine, payslipInstallmentLine } from './myHr';

/** A card on the pages where employees see their own HR records. */
export function HrCard({ title, children }: PropsWithChildren<{ readonly title: string }>) {
  const styles = useStyles(buildCardPageStyles);
  return (
    <View role="group" aria-label={title} style={styles.card}>
      <Text role="heading" style={styles.heading}>
        {title}
      </Text>
      {children}
    </View>
  );
}

interface MySalaryProps {
  readonly workspace: Loaded<MyHrWorkspace>;
  readonly missing: MissingAmountsMode;
}

export function MySalary({ workspace, missing }: MySalaryProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  const payslip = workspace.value?.payslip;
  return (
    <HrCard title={t('Mshahara wangu', 'My salary')}>
      {payslip ? (
        <>
          <Text style={styles.strong}>{nextPaymentLine(payslip, t)}</Text>
          <FigureCards figures={payslip.figures.map(({ sw, en, text }) => ({ label: t(sw, en), text }))} />
          {payslip.payments.map((payment) => (
            <Text key={payment.label} style={styles.text}>
              {payslipInstallmentLine(payment, missing, t)}
            </Text>
          ))}
        </>
      ) : (
        <Lines
          of={workspace}
          lines={() => []}
          none={t(
            'Utaona mshahara wako hapa baada ya HR kuunganisha akaunti yako na kuandaa mishahara.',
            'Your salary appears after your user is linked and payroll is calculated.',
          )}
        />
      )}
    </HrCard>
  );
}

interface LinesProps {
  readonly of: Loaded<MyHrWorkspace>;
  lines(workspace: MyHrWorkspace, t: HrText): readonly string[];
  /** Shown if the loaded workspace has no such records. A failed load is not shown as empty. */
  readonly none: string;
}

export function Lines({ of, lines, none }: LinesProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  if (!of.value) return of.status === 'loading' ? <Text style={styles.hint}>{t('Inafungua…', 'Loading…')}</Text> : null;
  const shown = lines(of.value, t);
  if (shown.length === 0) return <Text style={styles.hint}>{none}</Text>;
  return shown.map((line, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: two of them may read the same
    <Text key={index} style={styles.text}>
      {line}
    </Text>
  ));
}
