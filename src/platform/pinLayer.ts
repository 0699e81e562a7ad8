import { DomUtil, type LatLng, type Map as LeafletMap, type Point, point, type ZoomAnimEvent } from 'leaflet';

import type { MapPin } from './pinMapTypes';

/**
 * How far beyond the map's edges pins are drawn, as a share of its size. Users can drag the map this far without gaps.
 */
const BEYOND = 0.3;
const DOT = 7;
const HIT = 16;
const LABEL = { width: 118, height: 30, top: 10 } as const;
const FULL_CIRCLE = 2 * Math.PI;

export interface PinLayer {
  draw(pins: readonly MapPin[]): void;
  /** The pin at this point of the map, if any. */
  pinAt(place: Point): MapPin | undefined;
}

interface PlacedPin {
  readonly pin: MapPin;
  readonly x: number;
  readonly y: number;
}

/**
 * Draws thousands of pins on one canvas, because an element for each would make the map slow. Every truck has a dot,
 * and those with enough room also have their name.
 */
export function addPinLayer(map: LeafletMap): PinLayer {
  const canvas = DomUtil.create('canvas', 'leaflet-zoom-animated', map.getPanes().overlayPane);
  // Lets presses through to the map below.
  canvas.style.pointerEvents = 'none';
  const context = canvas.getContext('2d');
  let pins: readonly MapPin[] = [];
  let placed: readonly PlacedPin[] = [];
  let corner: LatLng = map.getCenter();
  let drawnAt = point(0, 0);

  function redraw(): void {
    if (!context) return;
    const size = map.getSize();
    const margin = size.multiplyBy(BEYOND);
    const [width, height] = [size.x + 2 * margin.x, size.y + 2 * margin.y];
    fitCanvas(context, width, height);
    drawnAt = map.containerPointToLayerPoint(margin.multiplyBy(-1));
    corner = map.layerPointToLatLng(drawnAt);
    DomUtil.setTransform(canvas, drawnAt, 1);
    placed = pins.flatMap((pin) => {
      const { x, y } = map.latLngToLayerPoint([pin.latitude, pin.longitude]).subtract(drawnAt);
      return x > -LABEL.width && y > -LABEL.height && x < width + LABEL.width && y < height ? [{ pin, x, y }] : [];
    });
    drawLabels(context, labelsWithRoom(placed));
    context.lineWidth = 2;
    for (const { pin, x, y } of placed) {
      context.beginPath();
      context.arc(x, y, DOT - 1, 0, FULL_CIRCLE);
      context.fillStyle = pin.fill;
      context.fill();
      context.strokeStyle = pin.border;
      context.stroke();
    }
  }

  /** While the map is zooming, scales the last drawing with it. */
  function follow({ center, zoom }: ZoomAnimEvent): void {
    const pane = DomUtil.getPosition(map.getPanes().mapPane);
    const origin = map.project(center, zoom).subtract(map.getSize().divideBy(2)).add(pane).round();
    DomUtil.setTransform(canvas, map.project(corner, zoom).subtract(origin), map.getZoomScale(zoom));
  }

  /** Redraws during a long drag, before the user sees a gap. */
  function keepCovered(): void {
    const size = map.getSize();
    const moved = map.containerPointToLayerPoint([0, 0]).subtract(drawnAt).subtract(size.multiplyBy(BEYOND));
    if (Math.abs(moved.x) > size.x * BEYOND || Math.abs(moved.y) > size.y * BEYOND) redraw();
  }

  map.on('moveend viewreset resize', redraw);
  map.on('zoomanim', follow);
  map.on('drag', keepCovered);
  redraw();

  return {
    draw(next) {
      pins = next;
      redraw();
    },
    pinAt(place) {
      const { x, y } = map.containerPointToLayerPoint(place).subtract(drawnAt);
      let nearest: MapPin | undefined;
      let distance = HIT;
      for (const each of placed) {
        const away = Math.hypot(each.x - x, each.y - y);
        if (away < distance) [nearest, distance] = [each.pin, away];
      }
      return nearest;
    },
  };
}

/** Clears the canvas. A new size would make the browser allocate new memory. */
function fitCanvas(context: CanvasRenderingContext2D, width: number, height: number): void {
  const { canvas } = context;
  const sharpness = Math.min(devicePixelRatio, 2);
  const [columns, lines] = [Math.round(width * sharpness), Math.round(height * sharpness)];
  if (canvas.width !== columns || canvas.height !== lines) {
    canvas.width = columns;
    canvas.height = lines;
    canvas.style.width = `${width}px`;
    canvas.style.height = `${height}px`;
  }
  context.setTransform(sharpness, 0, 0, sharpness, 0, 0);
  context.clearRect(0, 0, width, height);
}

/** Leaves out labels that would cover a dot or another label. They appear when the user zooms in. */
function labelsWithRoom(placed: readonly PlacedPin[]): readonly PlacedPin[] {
  const dots = createGrid();
  const labels = createGrid();
  for (const { x, y } of placed) dots.add(x, y);
  return placed.filter(({ x, y }) => {
    const middle = y + LABEL.top + LABEL.height / 2;
    // Checks labels first, because there are fewer of them.
    const isTaken =
      labels.has(x, middle, LABEL.width, LABEL.height) ||
      dots.has(x, middle, LABEL.width / 2 + DOT, LABEL.height / 2 + DOT);
    if (!isTaken) labels.add(x, middle);
    return !isTaken;
  });
}

/** A grid that quickly finds out whether a place is taken, even among thousands of pins. */
function createGrid() {
  const cells = new Map<number, (readonly [x: number, y: number])[]>();
  const cellAt = (column: number, line: number) => column * 10_000 + line;
  const columnOf = (x: number) => Math.floor(x / LABEL.width);
  const lineOf = (y: number) => Math.floor(y / LABEL.height);
  return {
    add(x: number, y: number) {
      const cell = cellAt(columnOf(x), lineOf(y));
      const there = cells.get(cell);
      if (there) there.push([x, y]);
      else cells.set(cell, [[x, y]]);
    },
    /** Whether a point is closer than `beside` horizontally and `above` vertically. */
    has(x: number, y: number, beside: number, above: number): boolean {
      for (let right = -1; right <= 1; right += 1) {
        for (let down = -1; down <= 1; down += 1) {
          const there = cells.get(cellAt(columnOf(x) + right, lineOf(y) + down));
          if (there?.some(([left, top]) => Math.abs(left - x) < beside && Math.abs(top - y) < above)) return true;
        }
      }
      return false;
    },
  };
}

/** Draws all texts in one font before those in the next, because changing the font is slow. */
function drawLabels(context: CanvasRenderingContext2D, labels: readonly PlacedPin[]): void {
  context.textAlign = 'center';
  context.textBaseline = 'middle';
  context.fillStyle = 'rgba(255, 255, 255, 0.92)';
  for (const { x, y } of labels) context.fillRect(x - LABEL.width / 2, y + LABEL.top, LABEL.width, LABEL.height);
  context.fillStyle = '#122033';
  context.font = '700 11px system-ui, sans-serif';
  for (const { pin, x, y } of labels) context.fillText(pin.title, x, y + LABEL.top + 9, LABEL.width - 6);
  for (const isUnknown of [false, true]) {
    context.fillStyle = isUnknown ? '#64748B' : '#334155';
    context.font = `${isUnknown ? 'italic ' : ''}10px system-ui, sans-serif`;
    for (const { pin, x, y } of labels) {
      if (pin.isPlaceUnknown === isUnknown) context.fillText(pin.place, x, y + LABEL.top + 21, LABEL.width - 6);
    }
  }
}
