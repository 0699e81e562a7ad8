// @ts-check

/** @typedef {import('./bundleModules').Artifact} Artifact */

/**
 * Allows a part of the app to be split into several files. Its modules are only defined once all files have loaded,
 * because a module that runs before one of its imports exists would stay broken.
 *
 * @param {Artifact} first The file that runs before any part is loaded.
 * @param {Artifact[]} scripts
 * @param {Map<string, string[]>} needs The additional files of each part.
 */
function bringTogether(first, scripts, needs) {
  const held = new Set([...needs].flatMap(([file, others]) => [file, ...others]));
  for (const script of scripts) {
    const file = `/${script.filename}`;
    if (held.has(file)) script.source = `__hold(${JSON.stringify(file)},()=>{${script.source}\n});`;
  }
  first.source = `(${loadTogether})(${JSON.stringify(Object.fromEntries(needs))});\n${first.source}`;
}

/**
 * This function runs in the browser.
 *
 * @param {Record<string, string[]>} needs
 */
function loadTogether(needs) {
  /** @type {Map<string, () => void>} */
  const held = new Map();
  /** @type {((file: string) => Promise<void>) | undefined} */
  let load;
  Object.assign(globalThis, {
    __hold: (/** @type {string} */ file, /** @type {() => void} */ define) => held.set(file, define),
  });
  // The bundler's runtime sets this function once, and reads it each time a part is loaded.
  Object.defineProperty(globalThis, '__loadBundleAsync', {
    set(loadFile) {
      load = loadFile;
    },
    get() {
      const loadFile = load;
      if (!loadFile) return undefined;
      return async (/** @type {string} */ part) => {
        const files = [...(needs[part] ?? []), part];
        await Promise.all(files.map(loadFile));
        for (const file of files) held.get(file)?.();
        for (const file of files) held.delete(file);
      };
    },
  });
}

module.exports = { bringTogether };
