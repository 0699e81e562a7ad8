import { type LazyCode, lazyCode } from '@/ui/lazy/lazyCode';
import { useLazyCode } from '@/ui/lazy/useLazyCode';

import firstShapes from './firstIconShapes.json';
import type { IconName, IconProps } from './Icon';

export type { IconName, IconProps } from './Icon';

type Shapes = Partial<Readonly<Record<IconName, string>>>;

/** Icons of the sign-in and the lists load with the page. */
const FIRST: Shapes = firstShapes;
/** Icons of the first screens load after the sign-in, all others when one of them is needed. */
const HOME = lazyCode<Shapes>(async () => (await import('./homeIconShapes.json')).default);
const OTHERS = lazyCode<Shapes>(async () => (await import('./iconShapes.json')).default);

/** Draws outlines in browsers, because the icon font is a third as large as the app's whole code. */
export function Icon(props: IconProps) {
  const shape = FIRST[props.name];
  return shape ? <Outline {...props} shape={shape} /> : <LaterIcon {...props} source={HOME} />;
}

/** The icon's place stays empty until the outlines have loaded. */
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
