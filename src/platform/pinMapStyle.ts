/**
 * Only the styles that our map needs. The map library's own style sheet would load with the app's first page, but these
 * load with the first map.
 */
const RULES = `
.leaflet-container { overflow: hidden; font: 12px/1.5 system-ui, sans-serif; -webkit-tap-highlight-color: transparent; }
.leaflet-pane, .leaflet-tile, .leaflet-tile-container, .leaflet-pane > canvas, .leaflet-layer { position: absolute; left: 0; top: 0; }
.leaflet-pane { z-index: 400; }
.leaflet-tile-pane { z-index: 200; }
.leaflet-popup-pane { z-index: 700; cursor: auto; }
.leaflet-tile { visibility: hidden; user-select: none; -webkit-user-drag: none; }
.leaflet-tile-loaded { visibility: inherit; }
.leaflet-container .leaflet-tile { max-width: none !important; max-height: none !important; padding: 0; mix-blend-mode: plus-lighter; }
.leaflet-tile-container { pointer-events: none; }
.leaflet-container.leaflet-touch-drag.leaflet-touch-zoom { touch-action: none; }
.leaflet-zoom-animated { transform-origin: 0 0; }
.leaflet-zoom-anim .leaflet-zoom-animated { transition: transform 0.25s cubic-bezier(0, 0, 0.25, 1); }
.leaflet-zoom-anim .leaflet-tile, .leaflet-pan-anim .leaflet-tile { transition: none; }
.leaflet-zoom-anim .leaflet-zoom-hide { visibility: hidden; }
.leaflet-grab { cursor: grab; }
.leaflet-dragging .leaflet-grab { cursor: grabbing; }
.leaflet-top, .leaflet-bottom { position: absolute; z-index: 1000; pointer-events: none; }
.leaflet-top { top: 0; }
.leaflet-bottom { bottom: 0; }
.leaflet-left { left: 0; }
.leaflet-right { right: 0; }
.leaflet-control { position: relative; z-index: 800; pointer-events: auto; }
.leaflet-bar { margin: 10px; border-radius: 10px; overflow: hidden; box-shadow: 0 1px 5px rgba(0, 0, 0, 0.4); }
.leaflet-bar a { display: block; width: 40px; height: 40px; background: #fff; color: #122033; font-size: 22px; line-height: 40px; text-align: center; text-decoration: none; }
.leaflet-bar a + a { border-top: 1px solid #d5e0ea; }
.leaflet-bar a.leaflet-disabled { color: #94a3b8; cursor: default; }
.leaflet-control-attribution { padding: 0 5px; background: rgba(255, 255, 255, 0.8); color: #334155; }
.leaflet-popup { position: absolute; margin-bottom: 20px; }
.leaflet-popup-content-wrapper { border-radius: 12px; background: #fff; color: #122033; box-shadow: 0 3px 14px rgba(0, 0, 0, 0.4); }
.leaflet-popup-content { min-height: 1px; margin: 12px 40px 12px 16px; line-height: 1.5; }
.leaflet-popup-tip-container { position: absolute; left: 50%; width: 40px; height: 20px; margin: -1px 0 0 -20px; overflow: hidden; pointer-events: none; }
.leaflet-popup-tip { width: 17px; height: 17px; margin: -10px auto 0; background: #fff; transform: rotate(45deg); }
.leaflet-popup-close-button { position: absolute; top: 0; right: 0; width: 40px; height: 40px; color: #5c6b80; font-size: 20px; line-height: 40px; text-align: center; text-decoration: none; }
`;

let isThere = false;

export function addPinMapStyle(): void {
  if (isThere) return;
  isThere = true;
  const sheet = document.createElement('style');
  sheet.textContent = RULES;
  document.head.append(sheet);
}
