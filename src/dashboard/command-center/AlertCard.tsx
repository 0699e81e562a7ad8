import { createContext, use } from 'react';
import { Pressable, Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';
import { pressWithBubbleStop } from '@/ui/inputs/pressBubble';

import { type DetailLine, LOCATION_PENDING } from './cardTexts';
import { createPremiumStyles } from './commandCenterStyles';
import { LinkButton } from './LinkButton';
import type { TruckStatus } from './presentedTruck';

/** Asks the server again, for cards whose truck has no place yet. */
export const ReloadContext = createContext<(() => void) | null>(null);

export interface AlertCardContent {
  readonly title: string;
  readonly status?: string;
  readonly statusTone?: TruckStatus;
  readonly place?: string;
  readonly summary: string;
  readonly notice?: string;
  readonly lines?: readonly DetailLine[];
  /** The words of the link to the record. */
  readonly action: string;
  onOpen(): void;
  onMap?(): void;
  onCall?(): void;
  readonly links?: readonly { readonly label: string; onPress(): void }[];
}

interface AlertCardProps extends AlertCardContent {
  readonly expanded?: boolean;
  /** For a press anywhere on the words. */
  onToggle(): void;
}

/** One exception or one truck: what it is, where, and the way to its record. */
export function AlertCard({ expanded = false, onToggle, lines = [], links = [], ...card }: AlertCardProps) {
  const styles = useStyles(createPremiumStyles);
  const reload = use(ReloadContext);
  const { title, place, notice } = card;
  const isPending = place === LOCATION_PENDING || place?.startsWith(`${LOCATION_PENDING} ·`);
  return (
    <View style={styles.cell}>
      {/* The words take a press anywhere; whoever has no pointer uses the button among them. */}
      <Pressable accessible={false} focusable={false} onPress={onToggle}>
        <Text style={styles.strong}>{title}</Text>
        {card.status !== undefined && (
          <Text style={[styles.strong, card.statusTone && styles[card.statusTone]]}>{card.status}</Text>
        )}
        {place !== undefined && <Text style={styles.text}>{keepFactsTogether(place)}</Text>}
        {isPending && reload && <LinkButton label="Retry location" onPress={reload} />}
        <Text style={styles.text}>{card.summary}</Text>
        {notice ? <Text style={styles.alarm}>{notice}</Text> : null}
        {expanded &&
          lines.map(({ label, value }) => <Text key={label} style={styles.hint}>{`${label}. ${value}`}</Text>)}
        <Pressable
          role="button"
          aria-label={`${expanded ? 'Hide details' : 'Details'} ${title}`}
          aria-expanded={expanded}
          onPress={pressWithBubbleStop(onToggle)}
          hitSlop={12}
          style={{ alignSelf: 'flex-start' }}
        >
          <Text style={styles.linkText}>{expanded ? 'Hide details' : 'Details'}</Text>
        </Pressable>
      </Pressable>
      <View style={styles.links}>
        <LinkButton label={card.action} accessibilityLabel={`${card.action} ${title}`} onPress={card.onOpen} />
        {card.onCall && <LinkButton label="Call Driver" onPress={card.onCall} />}
        {card.onMap && <LinkButton label="Open in Map" onPress={card.onMap} />}
        {links.map(({ label, onPress }) => (
          <LinkButton key={label} label={label} onPress={onPress} />
        ))}
      </View>
    </View>
  );
}
