/*
 * Reports pointer positions inside the drawing, measured from its top left corner, together with
 * its current width. It doesn't call onHold: touchAction 'none' already keeps a finger here from
 * scrolling the page.
 */
import type { CSSProperties, PointerEvent } from 'react';

import type { TouchAreaProps } from './TouchArea';

export function TouchArea({ label, onTouch, children }: TouchAreaProps) {
  const report = (event: PointerEvent<HTMLDivElement>) => {
    const { left, top, width } = event.currentTarget.getBoundingClientRect();
    onTouch({ x: event.clientX - left, y: event.clientY - top, width });
  };
  return (
    <div
      role="img"
      aria-label={label}
      style={style}
      onPointerDown={(event) => {
        // Capture keeps the moves coming when the pointer leaves the area.
        event.currentTarget.setPointerCapture(event.pointerId);
        report(event);
      }}
      onPointerMove={(event) => {
        // A mouse also moves without a pressed button. It has no capture then, so nothing is
        // painted.
        if (event.currentTarget.hasPointerCapture(event.pointerId)) report(event);
      }}
    >
      {children}
    </div>
  );
}

const style: CSSProperties = {
  width: '100%',
  height: '100%',
  display: 'flex',
  cursor: 'crosshair',
  touchAction: 'none',
};
