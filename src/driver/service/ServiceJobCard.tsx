import { Text, View } from 'react-native';
import { useStore } from 'zustand';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { useStyles } from '@/core/theme/useStyles';
import { NO_MESSAGE } from '@/core/view-models/shownMessage';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { Notice } from '@/ui/pages/Notice';

import { buildDriverStyles } from '../driverStyles';
import { RequestButton } from '../RequestButton';
import type { DriverServiceViewModel } from './driverServiceViewModel';
import { type FleetServiceRequestItem, serviceUrgencyLabel } from './serviceRequest';

interface ServiceJobCardProps {
  readonly viewModel: DriverServiceViewModel;
  readonly job: FleetServiceRequestItem;
}

export function ServiceJobCard({ viewModel, job }: ServiceJobCardProps) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildDriverStyles);
  const { reasons, toldOn, busy } = useStore(viewModel.store);
  const { id, sequence, description, step, stepLabel, urgency } = job;
  const title = `${stepLabel.tick || '☐'} ${t('Kazi', 'Item')} ${sequence} · ${description}`;
  const isBusy = busy.has(`tick ${id}`);
  return (
    <View role="group" aria-label={title} style={styles.card}>
      <View>
        <Text style={styles.heading}>{title}</Text>
        <Text style={styles.text}>
          {`${t(stepLabel.sw || step, [stepLabel.en || step, stepLabel.sw].filter(Boolean).join(' / '))} · ${serviceUrgencyLabel(urgency, t)}`}
        </Text>
        {job.addedAfterSubmit && <Text style={styles.muted}>Added later / Imeongezwa baadaye</Text>}
      </View>
      {job.canDriverTick && (
        <>
          <RequestButton
            label="Checked — completed / Nimehakiki — imefanyika"
            busy={isBusy}
            onPress={() => void viewModel.tick(id, true, t)}
          />
          <FormTextField
            label={t('Kwa nini haijakamilika?', 'Why it is not fixed')}
            value={reasons[id] ?? ''}
            onChangeText={(text) => viewModel.typeReason(id, text)}
          />
          <ActionButton
            tone="plain"
            label="Not fixed / Haijakamilika"
            disabled={isBusy}
            style={styles.big}
            onPress={() => void viewModel.tick(id, false, t)}
          />
          <Text style={styles.muted}>
            {t('Alama yako haimaanishi kwamba fundi amemaliza kazi.', 'Your tick is not mechanic completion.')}
          </Text>
        </>
      )}
      <Notice message={toldOn[id] ?? NO_MESSAGE} />
    </View>
  );
}
