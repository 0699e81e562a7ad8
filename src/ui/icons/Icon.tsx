import Ionicons from '@expo/vector-icons/Ionicons';

import type firstShapes from './firstIconShapes.json';
import type homeShapes from './homeIconShapes.json';
import type otherShapes from './iconShapes.json';

/** To add an icon from Ionicons, run `npm run icon -- rocket-outline`. */
export type IconName = keyof typeof firstShapes | keyof typeof homeShapes | keyof typeof otherShapes;

export interface IconProps {
  readonly name: IconName;
  readonly size?: number;
  readonly color: string;
}

/** Screen readers skip icons, because the text beside them says enough. */
export function Icon({ name, size = 20, color }: IconProps) {
  return <Ionicons name={name} size={size} color={color} aria-hidden />;
}
