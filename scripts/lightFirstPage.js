// @ts-check
const { createHash } = require('node:crypto');

/**
 * @typedef {{ filename: string, type: string, source: string, metadata: { requires?: string[] } }} Artifact
 * @typedef {{ id: number, text: string, uses: number[], loads: Map<number, string> }} Module
 */

/** What the browser loads for the sign-in screen, beside the entry itself. */
const FIRST_PARTS = /\/CompanyApp-/;
const COMMON = /\/__common-/;
/** So many parts may each bring their own copy of a module before it comes with the entrance to all of them. */
const MOST_COPIES = 3;

/**
 * The bundler loads with the first page whatever two lazily loaded parts share, so that every new feature makes the
 * sign-in slower. This moves what the first page has no use for into the parts that use it; what many parts behind
 * one entrance share, into that entrance. A module that is defined in several of them is taken from the first that
 * arrives.
 *
 * @param {Artifact[]} artifacts The files of a web build; changed in place.
 */
function lightenFirstPage(artifacts) {
  const scripts = artifacts.filter(({ type }) => type === 'js');
  const common = scripts.find(({ filename }) => COMMON.test(filename));
  // The maps of moved code would be wrong: a build with source maps stays as it is.
  if (!common || artifacts.some(({ type }) => type === 'map')) return;

  const modules = new Map(scripts.flatMap(({ source }) => readModules(source)).map((module) => [module.id, module]));
  const shared = readModules(common.source);
  const first = reach(modules, startingModules(scripts), (file) => FIRST_PARTS.test(file));
  const late = shared.filter(({ id }) => !first.has(id));
  common.source = withoutModules(common.source, late);

  const changed = [common];
  /** @param {string} file @param {Module[]} moved */
  const addTo = (file, moved) => {
    const script = scripts.find(({ filename }) => file.endsWith(filename));
    if (!script || moved.length === 0) return;
    script.source = [...moved.map(({ text }) => text), script.source].join('\n');
    changed.push(script);
  };
  for (const [entrance, parts] of partsLoadedBy(first, modules, first)) {
    const own = reach(modules, parts, () => false);
    const inner = [
      ...partsLoadedBy(
        reach(modules, parts, () => true),
        modules,
        first,
      ),
    ]
      .filter(([file]) => file !== entrance)
      .map(([file, started]) => ({ file, uses: reach(modules, started, () => false) }));
    const isShared = (/** @type {number} */ id) => inner.filter(({ uses }) => uses.has(id)).length > MOST_COPIES;
    const atEntrance = new Set(late.filter(({ id }) => own.has(id) || isShared(id)));
    addTo(entrance, [...atEntrance]);
    for (const { file, uses } of inner)
      addTo(
        file,
        late.filter((module) => uses.has(module.id) && !atEntrance.has(module)),
      );
  }
  renameChanged(scripts, changed);
}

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
    const [, id, places] = /^__d\(.*,(\d+),(\[[^\]]*\]|\{.*\})\);\s*$/s.exec(text) ?? [];
    if (!id || !places) return [];
    const { paths = {}, ...uses } = { ...JSON.parse(places) };
    const loads = new Map(Object.entries(paths).map(([part, file]) => [Number(part), String(file)]));
    return [{ id: Number(id), text, uses: Object.values(uses).filter((use) => !loads.has(use)), loads }];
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
 * The files that some modules load lazily, each with the modules that are started from it.
 *
 * @param {Set<number>} from
 * @param {Map<number, Module>} modules
 * @param {Set<number>} loaded What is there already.
 * @returns {Map<string, number[]>}
 */
function partsLoadedBy(from, modules, loaded) {
  const files = new Map();
  for (const id of from) {
    for (const [part, file] of modules.get(id)?.loads ?? []) {
      if (!loaded.has(part)) files.set(file, [...(files.get(file) ?? []), part]);
    }
  }
  return files;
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
 * Browsers keep a file for good under its name: other content needs another name, and so does whoever names it.
 *
 * @param {Artifact[]} scripts
 * @param {Artifact[]} changed
 */
function renameChanged(scripts, changed) {
  const digest = createHash('md5');
  for (const { source } of changed) digest.update(source);
  const mark = digest.digest('hex').slice(0, 8);
  const renamed = new Set(changed);
  for (const script of renamed) {
    for (const other of scripts) if (other.source.includes(script.filename)) renamed.add(other);
  }
  for (const script of renamed) {
    const name = script.filename;
    const newName = name.replace(/\.js$/, `-${mark}.js`);
    for (const other of scripts) {
      other.source = other.source.replaceAll(name, newName);
      other.metadata.requires = other.metadata.requires?.map((required) => (required === name ? newName : required));
    }
    script.filename = newName;
  }
}

module.exports = { lightenFirstPage };
