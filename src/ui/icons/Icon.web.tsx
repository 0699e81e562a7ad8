import { type LazyCode, lazyCode } from '@/ui/lazy/lazyCode';
import { useLazyCode } from '@/ui/lazy/useLazyCode';

import firstShapes from './firstIconShapes.json';
import type { IconName, IconProps } from './Icon';

export type { IconName, IconProps } from './Icon';

type Shapes = Partial<Readonly<Record<IconName, string>>>;

/** What the sign-in and the lists show is there with them. */
const FIRST: Shapes = firstShapes;
/** Then come the icons of the first screens after the sign-in, and all others with the first of them. */
const HOME = lazyCode<Shapes>(async () => (await import('./homeIconShapes.json')).default);
const OTHERS = lazyCode<Shapes>(async () => (await import('./iconShapes.json')).default);

/** The browser's twin draws outlines: the icon font is as large as a third of the app's code. */
export function Icon(props: IconProps) {
  const shape = FIRST[props.name];
  return shape ? <Outline {...props} shape={shape} /> : <LaterIcon {...props} source={HOME} />;
}

/** Its place is empty until the outlines are here; the text beside it tells everything. */
function LaterIcon({ source, ...props }: IconProps & { readonly source: LazyCode<Shapes> }) {
  const shapes = useLazyCode(source);
  const shape = shapes.status === 'ready' ? shapes.code[props.name] : undefined;
  if (!shape && shapes.status !== 'loading' && source === HOME) return <LaterIcon {...props} source={OTHERS} />;
  return <Outline {...props} shape={shape} />;
}

function Outline({ size = 20, color, shape }: IconProps & { readonly shape: string | undefined }) {
  return (
    <svg aria-hidden="true" width={size} height={size} viewBox="0 0 512 512" fill={color}>
      <path d={shape} />
    </svg>
  );
}
