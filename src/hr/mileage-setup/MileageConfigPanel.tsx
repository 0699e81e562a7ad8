import { useState } from 'react';
import { View } from 'react-native';
import { useStyles } from '@/core/theme/useStyles';
import { useAutoReload } from '@/core/view-models/useAutoReload';
import type { MileageConfigPanelProps } from '@/hr/shell/hrPanelProps';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { confirmDiscard } from '@/ui/dialogs/confirmAction';
import { useBeforeClose } from '@/ui/dialogs/useBeforeClose';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { DriverRates } from './DriverRates';
import { goToMileageField } from './mileageFields';
import { createMileageSetupViewModel } from './mileageSetupViewModel';
import { OfficeLoadingWaitConfig } from './OfficeLoadingWaitConfig';
import { OverstaySettings } from './OverstaySettings';
import { SavedTemplates } from './SavedTemplates';
import { TemplateEditor } from './TemplateEditor';

const TABS = { templates: 'Mileage templates', overstay: 'Overstay settings', loading: 'Loading-wait' } as const;
const TAB_ORDER = ['templates', 'overstay', 'loading'] as const;

/** Sets up what drivers earn for each stage of a route, and for waiting. */
export function MileageConfigPanel({ token, supplierOptions, onMessage }: MileageConfigPanelProps) {
  const styles = useStyles(buildCardPageStyles);
  const [viewModel] = useState(() => createMileageSetupViewModel(token, { onMessage, goTo: goToMileageField }));
  useAutoReload(viewModel);
  // The template stays when only the payroll month changes.
  useBeforeClose((isLeaving) => !isLeaving || !viewModel.store.getState().draft.isTyped || confirmDiscard('template'));
  const [tab, setTab] = useState<keyof typeof TABS>('templates');
  return (
    <View role="group" aria-label="Mileage set-up" style={styles.section}>
      <View style={styles.row}>
        {TAB_ORDER.map((each) => (
          <ChoiceChip key={each} label={TABS[each]} selected={each === tab} onPress={() => setTab(each)} />
        ))}
      </View>
      {tab === 'templates' && (
        <View style={styles.halves}>
          <View style={styles.half}>
            <SavedTemplates viewModel={viewModel} />
          </View>
          <View style={styles.half}>
            <TemplateEditor viewModel={viewModel} token={token} supplierOptions={supplierOptions} />
            <DriverRates viewModel={viewModel} />
          </View>
        </View>
      )}
      {tab === 'overstay' && <OverstaySettings viewModel={viewModel} />}
      {tab === 'loading' && <OfficeLoadingWaitConfig token={token} onMessage={onMessage} />}
    </View>
  );
}
