import { type PropsWithChildren, useState } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { installmentPart, payExclusion, selectedPayRows } from '@/records/payroll/payEligibility';
import { payrollHeadcount } from '@/records/payroll/payrollHeadcount';
import type { PayrollPlanRow } from '@/records/payroll/planRow';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { useScrollIntoView } from '@/ui/keyboard/useScrollIntoView';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { formatPayExclusion } from './installmentTotals';
import { PayrollCorrectionForm } from './PayrollCorrectionForm';
import { PayrollExport } from './PayrollExport';
import { PayrollPreparation } from './PayrollPreparation';
import { PayrollTotals } from './PayrollTotals';
import type { PayrollPlan } from './payrollPlan';
import type { PayrollViewModel } from './payrollViewModel';

interface PayrollToolsProps {
  readonly viewModel: PayrollViewModel;
  readonly plan: PayrollPlan;
  readonly visible: readonly PayrollPlanRow[];
}

/** Everything for a payroll month except its payment. All sections are collapsed at first. */
export function PayrollTools({ viewModel, plan, visible }: PayrollToolsProps) {
  const styles = useStyles(buildCardPageStyles);
  const { isCompact } = useLayoutBreakpoint();
  const state = useStore(viewModel.store);
  const correction = useScrollIntoView(state.toShow === 'correction', () => viewModel.change(() => ({ toShow: null })));
  const Tools = isCompact ? OneFold : Folds;
  return (
    <Tools viewModel={viewModel}>
      <ExpandableDetails label="Payroll preparation and diagnostics">
        <PayrollPreparation viewModel={viewModel} />
      </ExpandableDetails>
      <ExpandableDetails label="Payroll totals, allocation and export">
        <View style={styles.section}>
          <PayrollTotals
            plan={plan}
            visible={visible}
            withQa={state.withQa}
            salaryAccount={state.salaryAccount.value}
            batch={state.batch.value}
          />
          <PayrollExport viewModel={viewModel} plan={plan} />
        </View>
      </ExpandableDetails>
      <ExpandableDetails label="Advanced details">
        <Exclusions plan={plan} state={state} />
      </ExpandableDetails>
      <View ref={correction} style={state.isCorrecting && { width: '100%' }}>
        <ExpandableDetails
          label="Owner-confirmed correction"
          isOpen={state.isCorrecting}
          onToggle={(isCorrecting) => viewModel.change(() => ({ isCorrecting }))}
        >
          <PayrollCorrectionForm viewModel={viewModel} />
        </ExpandableDetails>
      </View>
    </Tools>
  );
}

type ToolsProps = PropsWithChildren<Pick<PayrollToolsProps, 'viewModel'>>;

function Folds({ children }: ToolsProps) {
  const styles = useStyles(buildCardPageStyles);
  return <View style={styles.folds}>{children}</View>;
}

/** On a phone, all tools are inside one section. */
function OneFold({ viewModel, children }: ToolsProps) {
  const [isOpen, setOpen] = useState(false);
  const isCorrecting = useStore(viewModel.store, (state) => state.isCorrecting);
  return (
    <ExpandableDetails
      label="Payroll tools"
      isOpen={isOpen || isCorrecting}
      onToggle={(isNowOpen) => {
        setOpen(isNowOpen);
        if (!isNowOpen) viewModel.change(() => ({ isCorrecting: false }));
      }}
    >
      {children}
    </ExpandableDetails>
  );
}

interface ExclusionsProps {
  readonly plan: PayrollPlan;
  readonly state: Pick<ReturnType<PayrollViewModel['store']['getState']>, 'installment' | 'selected'>;
}

/** Employees who can't be paid with this installment, and why. */
function Exclusions({ plan, state: { installment, selected } }: ExclusionsProps) {
  const styles = useStyles(buildCardPageStyles);
  const excluded = plan.rows.filter((row) => installmentPart(row, installment) && payExclusion(row, installment));
  return (
    <View>
      <Text style={styles.text}>{`Excluded employees: ${excluded.length}`}</Text>
      <Text style={styles.text}>{payrollHeadcount(selectedPayRows(plan.rows, selected, installment)).copy}</Text>
      <ShownInParts
        items={excluded}
        renderItem={(row) => (
          <Text key={row.employeeId} style={styles.hint}>
            {formatPayExclusion(row, installment)}
          </Text>
        )}
      />
    </View>
  );
}
