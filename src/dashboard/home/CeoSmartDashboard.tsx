import { useState } from 'react';
import { Text, useWindowDimensions, View } from 'react-native';

import type { ModuleId } from '@/core/navigation/moduleIds';

import { useStyles } from '@/core/theme/useStyles';
import { ChromePressable } from '@/navigation/chrome/ChromePressable';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { Spinner } from '@/ui/icons/Spinner';
import { DatePickField } from '@/ui/inputs/DatePickField';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { FigureBox } from '../FigureBox';
import { CEO_PERIOD_OPTIONS, type CeoPeriod, type CeoSmartDashboardPayload } from './ceoSmart';
import { useCeoSmartDashboard } from './useCeoSmartDashboard';

interface CeoSmartDashboardProps {
  readonly token: string;
  readonly onOpen: (moduleId: ModuleId, searchText?: string) => void;
}

const KEY_FIGURES = 6;

/** The company's finances in the chosen period, and the balance of each account. */
export function CeoSmartDashboard({ token, onOpen }: CeoSmartDashboardProps) {
  const styles = useStyles(buildCardPageStyles);
  const [period, setPeriod] = useState<CeoPeriod>({ preset: 'this_month', from: '', to: '' });
  const [showsAll, setShowsAll] = useState(false);
  const { status, value, message } = useCeoSmartDashboard(token, period);
  return (
    <View role="group" aria-label="CEO smart dashboard" style={styles.card}>
      <Text role="heading" style={styles.heading}>
        CEO dashboard
      </Text>
      <Text style={styles.hint}>
        Cash, bank, receivables, liabilities, expenses and profit stay separate. TZS and USD are never added together.
      </Text>
      <FilterChips
        withoutMargin
        label="Period"
        wraps
        choices={CEO_PERIOD_OPTIONS}
        chosen={period.preset}
        onChoose={(preset) => setPeriod({ ...period, preset })}
      />
      {period.preset === 'custom' && (
        <View style={styles.fields}>
          <View style={styles.field}>
            <DatePickField label="From" value={period.from} onChange={(from) => setPeriod({ ...period, from })} />
          </View>
          <View style={styles.field}>
            <DatePickField label="To" value={period.to} onChange={(to) => setPeriod({ ...period, to })} />
          </View>
        </View>
      )}
      {status === 'loading' && <Spinner />}
      {message && (
        <Text role="status" style={styles.error}>
          {message}
        </Text>
      )}
      {value && <Figures payload={value} showsAll={showsAll} onShowAll={setShowsAll} onOpen={onOpen} />}
    </View>
  );
}

interface FiguresProps extends Pick<CeoSmartDashboardProps, 'onOpen'> {
  readonly payload: CeoSmartDashboardPayload;
  readonly showsAll: boolean;
  onShowAll(showsAll: boolean): void;
}

function Figures({ payload: { figures, accounts, source }, showsAll, onShowAll, onOpen }: FiguresProps) {
  const styles = useStyles(buildCardPageStyles);
  const { width } = useWindowDimensions();
  return (
    <>
      {source !== '' && <Text style={styles.hint}>{source}</Text>}
      <View style={[styles.row, { alignItems: 'stretch' }]}>
        {(showsAll ? figures : figures.slice(0, KEY_FIGURES)).map(({ openModuleId, ...figure }) => (
          <FigureBox
            key={figure.id}
            label={figure.label}
            text={figure.text}
            isNegative={figure.isNegative}
            note={figure.statusLabel}
            warning={figure.incompleteReason}
            basis={boxBasis(width)}
            {...(openModuleId && { link: 'Open records →', onPress: () => onOpen(openModuleId) })}
          />
        ))}
      </View>
      {figures.length > KEY_FIGURES && (
        <ActionButton
          tone="quiet"
          label={showsAll ? 'Show key figures' : `Show all ${figures.length} financial figures`}
          onPress={() => onShowAll(!showsAll)}
        />
      )}
      <ExpandableDetails label={`Bank and cash accounts (${accounts.length})`}>
        {accounts.map(({ id, name, title, detail }) => (
          <ChromePressable key={id} onPress={() => onOpen('banks', name)} style={styles.card}>
            <Text style={styles.strong}>{title}</Text>
            <Text style={styles.text}>{detail}</Text>
          </ChromePressable>
        ))}
      </ExpandableDetails>
    </>
  );
}

function boxBasis(windowWidth: number): `${number}%` {
  if (windowWidth >= 1100) return '31%';
  return windowWidth >= 600 ? '47%' : '100%';
}
