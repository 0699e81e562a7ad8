/**
 * A box, text or picture in an element of a web page. Positions are in CSS pixels from the element's top left corner.
 */
export type PageMark = BoxMark | TextMark | PictureMark;

export interface PageArea {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

export interface BoxMark extends PageArea {
  readonly kind: 'box';
  readonly fill: RgbColour | null;
  readonly outline: { readonly colour: RgbColour; readonly width: number; readonly dashed: boolean } | null;
  readonly radius: number;
}

export interface TextMark extends PageArea {
  readonly kind: 'text';
  readonly text: string;
  readonly size: number;
  readonly weight: number;
  readonly family: string;
  readonly letterSpacing: number;
  readonly colour: RgbColour;
}

export interface PictureMark extends PageArea {
  readonly kind: 'picture';
  readonly picture: HTMLImageElement;
}

/** Red, green and blue, from 0 to 255. */
export type RgbColour = readonly [number, number, number];

const BLACK: RgbColour = [0, 0, 0];
const SIDES = ['top', 'right', 'bottom', 'left'] as const;

export function readPageMarks(root: HTMLElement): PageMark[] {
  const { ownerDocument: page } = root;
  const origin = root.getBoundingClientRect();
  const range = page.createRange();
  const marks: PageMark[] = [];

  function readElement(element: Element): void {
    const style = getComputedStyle(element);
    if (style.display === 'none' || style.visibility === 'hidden') return;
    addBoxes(element, style);
    if (isPicture(element)) addPicture(element);
    // A shortened text has more, hidden lines. They are left out, and the last visible line ends in "…".
    const end = style.overflowY === 'visible' ? Number.POSITIVE_INFINITY : element.getBoundingClientRect().bottom;
    for (const child of element.childNodes) {
      if (isElementNode(child)) readElement(child);
      else if (isText(child) && /\S/.test(child.data)) addLines(child, style, end);
    }
  }

  function areaOf({ left, top, width, height }: DOMRect): PageArea {
    return { left: left - origin.left, top: top - origin.top, width, height };
  }

  function addBoxes(element: Element, style: CSSStyleDeclaration): void {
    const fill = readColour(style.backgroundColor);
    const hasLines = style.borderWidth !== '0px';
    if (!fill && !hasLines) return;
    const area = areaOf(element.getBoundingClientRect());
    if (area.width < 0.5 || area.height < 0.5) return;

    const outline = hasLines ? readOutline(style) : null;
    if (fill || outline) {
      // Table cells with a shared border overlap by half its width.
      const share = outline && style.borderCollapse === 'collapse' ? outline.width / 2 : 0;
      const radius = Number.parseFloat(style.borderTopLeftRadius) || 0;
      marks.push({ kind: 'box', ...grown(area, share), fill, outline, radius });
    }
    if (hasLines && !outline) addSideLines(area, style);
  }

  function addSideLines(area: PageArea, style: CSSStyleDeclaration): void {
    const { left, top, width, height } = area;
    const [above = 0, right = 0, below = 0, before = 0] = SIDES.map((side) =>
      Number.parseFloat(style.getPropertyValue(`border-${side}-width`)),
    );
    const lines: Readonly<Record<(typeof SIDES)[number], PageArea>> = {
      top: { left, top, width, height: above },
      right: { left: left + width - right, top, width: right, height },
      bottom: { left, top: top + height - below, width, height: below },
      left: { left, top, width: before, height },
    };
    for (const side of SIDES) {
      const line = lines[side];
      const fill = readColour(style.getPropertyValue(`border-${side}-color`));
      if (fill && line.width > 0 && line.height > 0)
        marks.push({ kind: 'box', ...line, fill, outline: null, radius: 0 });
    }
  }

  function addPicture(element: HTMLImageElement): void {
    if (!element.naturalWidth) return;
    const area = grown(areaOf(element.getBoundingClientRect()), -element.clientLeft);
    const scale = Math.min(area.width / element.naturalWidth, area.height / element.naturalHeight);
    const width = element.naturalWidth * scale;
    const height = element.naturalHeight * scale;
    const left = area.left + (area.width - width) / 2;
    const top = area.top + (area.height - height) / 2;
    marks.push({ kind: 'picture', left, top, width, height, picture: element });
  }

  function addLines(node: Text, style: CSSStyleDeclaration, end: number): void {
    const { data } = node;
    let last: TextMark | null = null;
    const addLine = (box: DOMRect, text: string) => {
      if (box.top >= end) {
        if (last) marks.splice(-1, 1, { ...last, text: `${[...last.text].slice(0, -2).join('').trimEnd()}…` });
        last = null;
        return;
      }
      last = {
        kind: 'text',
        ...areaOf(box),
        text: shownText(text, style.textTransform),
        size: Number.parseFloat(style.fontSize),
        weight: Number(style.fontWeight),
        family: style.fontFamily,
        letterSpacing: Number.parseFloat(style.letterSpacing) || 0,
        colour: readColour(style.color) ?? BLACK,
      };
      marks.push(last);
    };

    range.selectNodeContents(node);
    const boxes = range.getClientRects();
    let start = wordAfter(data, 0);
    if (start === 0 && boxes[0] && boxes.length === 1) {
      addLine(boxes[0], data);
      return;
    }
    while (start < data.length) {
      const next = boxes.length < 2 ? data.length : lineEnd(node, start);
      range.setStart(node, start);
      range.setEnd(node, next);
      // In Safari, a line may also have an empty box at the end of the line above.
      const box = [...range.getClientRects()].find(({ width }) => width > 0);
      if (box) addLine(box, data.slice(start, next));
      start = wordAfter(data, next);
    }
  }

  /** Finds the end of the line that contains the character at `start`. */
  function lineEnd(node: Text, start: number): number {
    const first = characterBox(node, start);
    if (!first) return node.length;
    // In Safari, the boxes of two lines may overlap.
    const lineMiddle = first.top + first.height / 2;
    let low = start + 1;
    let high = node.length;
    while (low < high) {
      const middle = (low + high) >> 1;
      const box = characterBox(node, middle);
      if (!box || box.top > lineMiddle) high = middle;
      else low = middle + 1;
    }
    return low;
  }

  /** Box of the first character at or after `from` that has one. Spaces at the end of a line have none. */
  function characterBox(node: Text, from: number): DOMRect | null {
    for (let index = from; index < node.length; index += 1) {
      range.setStart(node, index);
      range.setEnd(node, index + 1);
      const box = range.getClientRects()[0];
      if (box && box.width > 0) return box;
    }
    return null;
  }

  readElement(root);
  return marks;
}

function grown({ left, top, width, height }: PageArea, by: number): PageArea {
  return { left: left - by, top: top - by, width: width + 2 * by, height: height + 2 * by };
}

/** Also works for elements in another frame, where `instanceof` would be false. */
export function isElementNode(node: Node): node is Element {
  return node.nodeType === Node.ELEMENT_NODE;
}

function isText(node: Node): node is Text {
  return node.nodeType === Node.TEXT_NODE;
}

function isPicture(element: Element): element is HTMLImageElement {
  return element.tagName === 'IMG';
}

const BLANKS = /\s*/y;

function wordAfter(text: string, index: number): number {
  BLANKS.lastIndex = index;
  BLANKS.test(text);
  return BLANKS.lastIndex;
}

function shownText(text: string, transform: string): string {
  const shown = text.replace(/\s+/g, ' ').trim();
  if (transform === 'uppercase') return shown.toUpperCase();
  return transform === 'lowercase' ? shown.toLowerCase() : shown;
}

/** The border of a box. Null if its sides differ. */
function readOutline({ borderWidth, borderStyle, borderColor }: CSSStyleDeclaration): BoxMark['outline'] {
  const isEven = !/ /.test(borderWidth + borderStyle) && borderColor.lastIndexOf('rgb') <= 0;
  const colour = isEven ? readColour(borderColor) : null;
  return colour && { colour, width: Number.parseFloat(borderWidth), dashed: borderStyle === 'dashed' };
}

const knownColours = new Map<string, RgbColour | null>();

/** A CSS colour as it looks on white paper. Null if it is invisible. */
function readColour(css: string): RgbColour | null {
  const known = knownColours.get(css);
  if (known !== undefined) return known;
  const [red = 0, green = 0, blue = 0, alpha = 1] = (css.match(/[\d.]+/g) ?? []).map(Number);
  const onWhite = (part: number) => Math.round(255 - (255 - part) * alpha);
  const colour: RgbColour | null =
    css.startsWith('rgb') && alpha > 0 ? [onWhite(red), onWhite(green), onWhite(blue)] : null;
  knownColours.set(css, colour);
  return colour;
}
