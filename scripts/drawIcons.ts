import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { type Path, parse } from 'opentype.js';

const PROJECT = join(__dirname, '..');
const SHAPES = join(PROJECT, 'src/ui/icons/iconShapes.json');
const FONT = join(PROJECT, 'node_modules/@expo/vector-icons/build/vendor/react-native-vector-icons');
const SIZE = 512;

/**
 * `npm run icon -- rocket-outline` adds an icon. Browsers draw icons as SVG shapes, because the icon font is as large
 * as all the code that loads before the first rows.
 */
function drawIcons(added: readonly string[]): void {
  const font = parse(new Uint8Array(readFileSync(join(FONT, 'Fonts/Ionicons.ttf'))).buffer);
  const codes: Record<string, number> = readJson(join(FONT, 'glyphmaps/Ionicons.json'));
  const names = [...new Set([...Object.keys(readJson(SHAPES)), ...added])].sort();
  const shapes = names.map((name) => {
    const code = codes[name];
    if (code === undefined) throw new Error(`There is no icon "${name}": see https://ionic.io/ionicons.`);
    const scale = SIZE / font.unitsPerEm;
    return [name, outline(font.charToGlyph(String.fromCodePoint(code)).getPath(0, font.ascender * scale, SIZE))];
  });
  writeFileSync(SHAPES, `${JSON.stringify(Object.fromEntries(shapes), null, 2)}\n`);
}

function readJson(file: string) {
  return JSON.parse(readFileSync(file, 'utf8'));
}

/** Returns the icon as an SVG path with relative coordinates, which is a third shorter. */
function outline({ commands }: Path): string {
  let last = { x: 0, y: 0 };
  return commands
    .map((command) => {
      // Filled shapes are closed automatically.
      if (command.type === 'Z') return '';
      const points = command.type === 'Q' ? [{ x: command.x1, y: command.y1 }, command] : [command];
      const way = points.flatMap(({ x, y }) => [Math.round(x) - last.x, Math.round(y) - last.y]);
      last = { x: Math.round(command.x), y: Math.round(command.y) };
      return way.some(Boolean) ? command.type.toLowerCase() + way.join(' ').replaceAll(' -', '-') : '';
    })
    .join('');
}

drawIcons(process.argv.slice(2));
