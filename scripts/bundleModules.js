// @ts-check

/**
 * @typedef {{ filename: string, type: string, source: string, metadata: { requires?: string[], isAsync?: boolean } }} Artifact
 * @typedef {{ id: number, text: string, uses: number[], loads: Map<number, string> }} Module `loads` has
 * the lazily imported modules with their files. The file is empty if the bundler has put the module into the first page.
 */

const DEFINITION = /^__d\((.*),(\d+),(\[[^\]]*\]|\{.*\})(\);\s*)$/s;
/** A dynamic import in the bundled code. */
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
 * The code of a module, with new files for its lazily imported modules.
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
 * All modules that the given ones import, directly or not. Lazy imports don't count.
 *
 * @param {Map<number, Module>} modules
 * @param {number[]} start
 */
function reach(modules, start) {
  const reached = new Set(start);
  for (const id of reached) for (const use of modules.get(id)?.uses ?? []) reached.add(use);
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
 * Puts each module's function in brackets. Browsers take that as a sign that it will be called at once, and compile it
 * while the file is still loading.
 *
 * @param {string} source
 */
function withModulesCompiledAhead(source) {
  return definitions(source)
    .map((text) => text.replace(DEFINITION, (_all, code, id, places, end) => `__d((${code}),${id},${places}${end}`))
    .join('\n');
}

module.exports = { reach, readModules, startingModules, textWithLoads, withModulesCompiledAhead, withoutModules };
