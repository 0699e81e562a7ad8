// @ts-check

/**
 * @typedef {import('./bundleModules').Module} Module
 * @typedef {{ starts: Set<number>, needs: Set<number>, has: Set<number> | null }} Part `has`
 * contains the modules that are always loaded before this part.
 * @typedef {{ users: Set<string>, modules: Module[], size: number, isCopied: boolean }} CodeGroup
 */

/** Up to this many extra characters, shared code is copied into each part instead of getting its own file. */
const MOST_COPIED = 20_000;
/** One more request takes about as long as loading this many characters of code. */
const COST_OF_FILE = 12_000;

/**
 * The lazily loaded files, each with all modules that it needs.
 *
 * @param {Map<number, Module>} modules
 * @param {Set<number>} first The modules of the first page.
 * @param {(file: string, files: string[]) => string | undefined} companionOf Returns the file that is always loaded together with the given one.
 * @returns {Map<string, Part>}
 */
function lazyParts(modules, first, companionOf) {
  /** @type {Map<string, Part>} */
  const parts = new Map();
  for (const { loads } of modules.values()) {
    for (const [start, file] of loads) {
      if (!file || first.has(start)) continue;
      const part = parts.get(file) ?? { starts: new Set(), needs: new Set(), has: null };
      parts.set(file, part);
      part.starts.add(start);
      part.needs.add(start);
    }
  }
  for (const { needs } of parts.values()) {
    for (const id of needs) for (const use of modules.get(id)?.uses ?? []) if (!first.has(use)) needs.add(use);
  }

  // When a part is loaded, the code that loads it is already there. So the part can leave out all modules that every one
  // of its loaders has.
  const files = [...parts.keys()];
  /** @type {{ ids: Set<number>, there: Set<number> }[]} */
  const loaders = [{ ids: first, there: new Set() }];
  for (const { ids, there } of loaders) {
    for (const file of new Set([...ids].flatMap((id) => [...(modules.get(id)?.loads.values() ?? [])]))) {
      const part = parts.get(file);
      if (!part || part.needs === ids) continue;
      const { has: before, needs } = part;
      const common = before ? [...before].filter((id) => there.has(id)) : there;
      part.has = new Set([...common, ...(parts.get(companionOf(file, files) ?? '')?.needs ?? [])]);
      if (part.has.size !== before?.size) loaders.push({ ids: needs, there: new Set([...part.has, ...needs]) });
    }
  }
  return parts;
}

/**
 * Groups the modules that leave the first page by the parts that need them. Similar groups are joined into one file, even
 * if some parts then load code they don't need. The first module of a part is never joined with others: it could run
 * before its imports are loaded, and would then stay broken.
 *
 * @param {Module[]} late
 * @param {Map<string, Part>} parts
 * @returns {CodeGroup[]}
 */
function groupCode(late, parts) {
  /** @type {Map<string, CodeGroup>} */
  const groups = new Map();
  const starts = new Set([...parts.values()].flatMap((part) => [...part.starts]));
  for (const module of late) {
    const users = [...parts].filter(([, { needs, has }]) => needs.has(module.id) && !has?.has(module.id));
    const files = users.map(([file]) => file).sort();
    const key = `${files} ${starts.has(module.id)}`;
    const group = groups.get(key) ?? { users: new Set(files), modules: [], size: 0, isCopied: false };
    groups.set(key, group);
    group.modules.push(module);
    group.size += module.text.length;
  }
  for (const group of groups.values()) group.isCopied = group.size * (group.users.size - 1) <= MOST_COPIED;
  const mayJoin = (/** @type {CodeGroup} */ { isCopied, modules }) =>
    !isCopied && !modules.some(({ id }) => starts.has(id));
  const all = [...groups.values()];
  // Groups that are still small are copied into each part, because that is faster than one more request. Code that many
  // parts need is only loaded once, with the first of them.
  const few = joined(all.filter(mayJoin)).map((group) => ({
    ...group,
    isCopied: group.size <= COST_OF_FILE && group.users.size <= parts.size / 4,
  }));
  return [...all.filter((group) => !mayJoin(group)), ...few];
}

/**
 * @param {CodeGroup[]} groups
 * @returns {CodeGroup[]}
 */
function joined(groups) {
  let best = { gain: 0, one: groups[0], other: groups[0] };
  for (const [place, one] of groups.entries()) {
    for (const other of groups.slice(place + 1)) {
      const gain = gainOfJoining(one, other);
      if (gain > best.gain) best = { gain, one, other };
    }
  }
  const { gain, one, other } = best;
  if (gain === 0 || !one || !other) return groups;
  const whole = {
    users: new Set([...one.users, ...other.users]),
    modules: [...one.modules, ...other.modules],
    size: one.size + other.size,
    isCopied: false,
  };
  return joined([...groups.filter((group) => group !== one && group !== other), whole]);
}

/**
 * What joining two groups saves, in characters: fewer requests, minus the code that some parts load without needing it.
 *
 * @param {CodeGroup} one
 * @param {CodeGroup} other
 */
function gainOfJoining(one, other) {
  const both = [...one.users].filter((file) => other.users.has(file)).length;
  return both * COST_OF_FILE - (other.users.size - both) * one.size - (one.users.size - both) * other.size;
}

module.exports = { groupCode, lazyParts };
