const { getDefaultConfig } = require("expo/metro-config");

const config = getDefaultConfig(__dirname);
const serialize = config.serializer.customSerializer;

// The web build holds its settings inside transformed files, so each set of them has its own cache.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith("TARVO_"));
config.cacheVersion = JSON.stringify(settings.sort());

config.transformer.asyncRequireModulePath = require.resolve("./scripts/asyncRequire");

/**
 * Expo gathers what two screens share in one script, which every start of the web app would load. Here it
 * comes with the first screen that is opened: the home page needs none of it.
 */
config.serializer.customSerializer = async (...input) => {
  const output = await serialize(...input);
  const { artifacts, ...rest } = typeof output === "string" ? { artifacts: [] } : output;
  const shared = artifacts.find(({ filename }) => filename.includes("/__common-"));
  if (!shared) return output;
  const arrange = (artifact) => {
    const { isAsync, requires = [] } = artifact.metadata;
    const metadata = {
      ...artifact.metadata,
      isAsync: isAsync || artifact === shared,
      requires: requires.filter((name) => name !== shared.filename),
    };
    const isEntry = !isAsync && requires.includes(shared.filename);
    return { ...artifact, metadata, ...(isEntry && withShared(artifact, shared)) };
  };
  return { ...rest, artifacts: artifacts.map(arrange) };
};

/** The entry goes by the name of the shared script too, as browsers keep a file for as long as its name. */
const withShared = ({ source, filename }, shared) => ({
  source: `${source}
;globalThis.loadSharedScript = () => globalThis.__loadBundleAsync("/${shared.filename}");`,
  filename: filename.replace(/\.js$/, shared.filename.replace(/^.*__common/, "")),
});

module.exports = config;
