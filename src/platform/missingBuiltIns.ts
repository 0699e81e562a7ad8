/** Hermes, the JavaScript engine of phones, lacks some built-ins. The app starts with this file. */

if (!('toSorted' in Array.prototype)) {
  type Compare = (first: unknown, second: unknown) => number;
  addMethod(Array.prototype, 'toSorted', function (this: readonly unknown[], compare?: Compare) {
    return [...this].sort(compare);
  });
}

// In Hermes, the matches of `matchAll` have no named groups. A copy of the pattern would be slow, because Hermes compiles
// it again.
if (!/(?<name>a)/g[Symbol.matchAll]?.('a').next().value?.groups) {
  addMethod(RegExp.prototype, Symbol.matchAll, function (this: RegExp, text: string) {
    const { lastIndex } = this;
    const matches: RegExpExecArray[] = [];
    for (let match = this.exec(text); match; match = this.exec(text)) {
      matches.push(match);
      if (match[0]) continue;
      const isPair = this.unicode && (text.codePointAt(this.lastIndex) ?? 0) > 0xffff;
      this.lastIndex += isPair ? 2 : 1;
    }
    this.lastIndex = lastIndex;
    return matches.values();
  });
}

/** Loops over the keys of an array must not find its methods. */
function addMethod(owner: object, name: PropertyKey, value: unknown): void {
  Object.defineProperty(owner, name, { value, configurable: true, writable: true });
}
