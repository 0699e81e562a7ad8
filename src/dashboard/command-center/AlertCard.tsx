import { createContext, use } from 'react';
import { Pressable, Text, View } from 'react-native';

import { useStyles } from '@/core/theme/useStyles';
import { keepFactsTogether } from '@/resource-list/frame/keepFactsTogether';
import { pressWithBubbleStop } from '@/ui/inputs/pressBubble';

import { type DetailLine, LOCATION_PENDING_LABEL } from './cardTexts';
import { createPremiumStyles } from './commandCenterStyles';
import { LinkButton } from './LinkButton';
import type { TruckMovementStatus } from './presentedTruck';

/** Reloads the command center. For cards of trucks whose location isn't known yet. */
export const CommandCenterReloadContext = createContext<(() => void) | null>(null);

export interface AlertCardContent {
  readonly title: string;
  readonly status?: string;
  readonly statusTone?: TruckMovementStatus;
  readonly place?: string;
  readonly summary: string;
  readonly notice?: string;
  readonly lines?: readonly DetailLine[];
  /** Label of the link to the record. */
  readonly action: string;
  onOpen(): void;
  onMap?(): void;
  onCall?(): void;
  readonly links?: readonly { readonly label: string; onPress(): void }[];
}

interface AlertCardProps extends AlertCardContent {
  readonly expanded?: boolean;
  /** Runs on a press anywhere on the card's text. */
  onToggle(): void;
}

/** A card about an alert or a truck, with links to its record. */
export function AlertCard({ expanded = false, onToggle, lines = [], links = [], ...card }: AlertCardProps) {
  const styles = useStyles(createPremiumStyles);
  const reload = use(CommandCenterReloadContext);
  const { title, place, notice } = card;
  const isPending = place === LOCATION_PENDING_LABEL || place?.startsWith(`${LOCATION_PENDING_LABEL} ·`);
  return (
    <View style={styles.cell}>
      {/* Users can press anywhere on the text. With a keyboard or a screen reader, they use the button inside. */}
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
