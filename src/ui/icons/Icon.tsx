import Ionicons from '@expo/vector-icons/Ionicons';

import type firstShapes from './firstIconShapes.json';
import type homeShapes from './homeIconShapes.json';
import type otherShapes from './iconShapes.json';

/** `npm run icon -- rocket-outline` adds one of Ionicons. */
export type IconName = keyof typeof firstShapes | keyof typeof homeShapes | keyof typeof otherShapes;

export interface IconProps {
  readonly name: IconName;
  readonly size?: number;
  readonly color: string;
}

/** A picture beside a text or inside a labelled button: screen readers pass over it. */
export function Icon({ name, size = 20, color }: IconProps) {
  return <Ionicons name={name} size={size} color={color} aria-hidden />;
}
