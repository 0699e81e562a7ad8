// @ts-check

/**
 * @typedef {import('./bundleModules').Module} Module
 * @typedef {{ starts: Set<number>, needs: Set<number>, has: Set<number> | null }} Part `has`: what is there before it
 * in any case.
 * @typedef {{ users: Set<string>, modules: Module[], size: number, isCopied: boolean }} CodeGroup
 */

/** In letters of code: so much is rather loaded twice than asked for by itself. */
const MOST_COPIED = 20_000;
/** Asking for a file takes as long as loading so much code. */
const COST_OF_FILE = 12_000;

/**
 * The files that are loaded on first use, each with the modules that must be there before it runs.
 *
 * @param {Map<number, Module>} modules
 * @param {Set<number>} first The modules of the first page.
 * @param {(file: string, files: string[]) => string | undefined} companionOf The file that always comes along with one.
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

  // Whoever loads a part is there already: what all who may load it have, the part need not bring.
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
 * Which modules leave together, and for which parts. Parts that share much get it in few files, at the price of
 * some code that not each of them needs. Not so a module with which a part starts: whoever has it may start it at any
 * time, and fails for good where something that it uses is missing.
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
  // What is still short then is cheaper loaded once more by each of its parts than asked for by itself.
  const few = joined(all.filter(mayJoin)).map((group) => ({ ...group, isCopied: group.size <= COST_OF_FILE }));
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
 * The files that the parts save, against the code that some of them load in vain.
 *
 * @param {CodeGroup} one
 * @param {CodeGroup} other
 */
function gainOfJoining(one, other) {
  const both = [...one.users].filter((file) => other.users.has(file)).length;
  return both * COST_OF_FILE - (other.users.size - both) * one.size - (one.users.size - both) * other.size;
}

module.exports = { groupCode, lazyParts };
