// @ts-check

/**
 * @typedef {{ filename: string, type: string, source: string, metadata: { requires?: string[], isAsync?: boolean } }} Artifact
 * @typedef {{ id: number, text: string, uses: number[], loads: Map<number, string> }} Module `loads`: the modules that it
 * fetches on first use, and their files; one that the bundler has put into the first page has none.
 */

const DEFINITION = /^__d\((.*),(\d+),(\[[^\]]*\]|\{.*\})(\);\s*)$/s;
/** A dynamic import, as the bundler leaves it. */
const IMPORT = /\((\w+)\[(\d+)\],\1\.paths/g;

/** @param {string} source */
function definitions(source) {
  return source.split(/\n(?=__d\(|__r\()/);
}

/**
 * @param {string} source
 * @returns {Module[]}
 */
function readModules(source) {
  return definitions(source).flatMap((text) => {
    const [, , id, places] = DEFINITION.exec(text) ?? [];
    if (!id || !places) return [];
    const { paths = {}, ...all } = { ...JSON.parse(places) };
    const imported = [...text.matchAll(IMPORT)].map(([, , place = '']) => Number(all[place]));
    const loads = new Map([...imported, ...Object.keys(paths).map(Number)].map((part) => [part, paths[part] ?? '']));
    return [{ id: Number(id), text, uses: Object.values(all).filter((use) => !loads.has(use)), loads }];
  });
}

/**
 * The module with other files for what it loads.
 *
 * @param {Module} module
 * @param {Map<number, string>} loads
 * @returns {string}
 */
function textWithLoads({ text }, loads) {
  return text.replace(DEFINITION, (_all, code, id, places, end) => {
    const { paths, ...uses } = { ...JSON.parse(places) };
    const all = JSON.stringify({ ...uses, paths: { ...paths, ...Object.fromEntries(loads) } });
    return `__d(${code},${id},${all}${end}`;
  });
}

/** @param {Artifact[]} scripts */
function startingModules(scripts) {
  return scripts.flatMap(({ source }) => [...source.matchAll(/^__r\((\d+)\);/gm)].map(([, id]) => Number(id)));
}

/**
 * Everything that some modules use, with the lazily loaded parts that `follows` accepts.
 *
 * @param {Map<number, Module>} modules
 * @param {number[]} start
 * @param {(file: string) => boolean} follows
 */
function reach(modules, start, follows) {
  const reached = new Set(start);
  for (const id of reached) {
    const module = modules.get(id);
    for (const use of module?.uses ?? []) reached.add(use);
    for (const [part, file] of module?.loads ?? []) if (follows(file)) reached.add(part);
  }
  return reached;
}

/**
 * @param {string} source
 * @param {Module[]} leaving
 */
function withoutModules(source, leaving) {
  const texts = new Set(leaving.map(({ text }) => text));
  return definitions(source)
    .filter((text) => !texts.has(text))
    .join('\n');
}

/**
 * The same code, for a browser to compile while it arrives: it takes a function in brackets for one that is called at
 * once.
 *
 * @param {string} source
 */
function withModulesCompiledAhead(source) {
  return definitions(source)
    .map((text) => text.replace(DEFINITION, (_all, code, id, places, end) => `__d((${code}),${id},${places}${end}`))
    .join('\n');
}

module.exports = { reach, readModules, startingModules, textWithLoads, withModulesCompiledAhead, withoutModules };
