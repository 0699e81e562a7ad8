import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { useAutoLoad } from '@/core/server-calls/useAutoLoad';
import { useAuth } from '@/core/session/useAuth';
import { accentTextColour } from '@/core/theme/accentTextColour';
import type { PremiumPalette } from '@/core/theme/palette';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { ChromePressable } from '@/navigation/chrome/ChromePressable';
import type { OpenModule } from '@/navigation/workspace/moduleTab';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import {
  buildPlannerTodayContent,
  type PlannerAttention,
  type PlannerTodayLine,
  readPlannerAttention,
} from './plannerAttention';

interface PlannerTodayCardProps {
  readonly onOpen: OpenModule;
}

/** The user's tasks and documents for today. Reloaded whenever the user returns to the home screen. */
export function PlannerTodayCard({ onOpen }: PlannerTodayCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const { token } = useAuth();
  const { isWide } = useLayoutBreakpoint();
  const day = usePlannerAttention(token);
  if (!day) return null;
  const card = buildPlannerTodayContent(day);
  const openTasks = (query?: string) => onOpen('planner', query ? { query } : undefined);
  return (
    <View role="group" aria-label="Today" style={[styles.card, isWide && { flex: 3 }]}>
      <Text role="heading" style={styles.heading}>
        Today
      </Text>
      {card ? (
        <>
          <Text style={styles.text}>{card.summary}</Text>
          {card.attention.length > 0 && <Text style={styles.strong}>My attention</Text>}
          {[...card.attention, ...card.notices].map((line) => (
            <Line key={line.text} line={line} onOpen={openTasks} />
          ))}
          <View style={styles.row}>
            <ActionButton tone="plain" label="Tasks" onPress={() => openTasks(card.taskQuery)} />
            <ActionButton tone="plain" label="Documents" onPress={() => onOpen('document-inbox')} />
          </View>
        </>
      ) : (
        <Text style={styles.text}>Tasks and Document Inbox are not available yet.</Text>
      )}
    </View>
  );
}

function Line({ line: { text, query }, onOpen }: { readonly line: PlannerTodayLine; onOpen(query: string): void }) {
  const page = useStyles(buildCardPageStyles);
  const styles = useStyles(buildStyles);
  if (!query) return <Text style={page.text}>{text}</Text>;
  return (
    <ChromePressable onPress={() => onOpen(query)} style={styles.press}>
      <Text style={styles.link}>{text}</Text>
    </ChromePressable>
  );
}

/** Null if loading fails, which hides the card. */
function usePlannerAttention(token: string | null): PlannerAttention | null {
  const [day, setDay] = useState<PlannerAttention | null>(null);
  const [gate] = useState(createLatestRequestGuard);
  const read = () => {
    const pass = gate.enter();
    const show = (next: PlannerAttention | null) => pass.current && setDay(next);
    if (!token) return show(null);
    fetchAuthedResource('/planner/attention', token).then(
      (answer) => show(readPlannerAttention(answer)),
      () => show(null),
    );
  };
  useAutoLoad(['/planner/attention'], read, token ?? '');
  return day;
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    press: { minHeight: 44, justifyContent: 'center' },
    link: { fontSize: 14, lineHeight: 20, fontWeight: '700', color: accentTextColour(palette) },
  });
