const { getDefaultConfig } = require("expo/metro-config");

const config = getDefaultConfig(__dirname);
const serialize = config.serializer.customSerializer;

// The web build holds its settings inside transformed files, so each set of them has its own cache.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith("TARVO_"));
config.cacheVersion = JSON.stringify(settings.sort());

/**
 * Expo gathers what two screens share in one script, which every start of the web app would load. Here
 * each screen brings that script along instead; modules that are there already are not defined again.
 */
config.serializer.customSerializer = async (...input) => {
  const output = await serialize(...input);
  const { artifacts, ...rest } = typeof output === "string" ? { artifacts: [] } : output;
  const shared = artifacts.find(({ filename }) => filename.includes("/__common-"));
  if (!shared) return output;
  const bringAlong = (artifact) => {
    const { isAsync, requires = [] } = artifact.metadata;
    return {
      ...artifact,
      source: isAsync ? `${shared.source}\n${artifact.source}` : artifact.source,
      metadata: {
        ...artifact.metadata,
        requires: requires.filter((name) => name !== shared.filename),
      },
    };
  };
  return {
    ...rest,
    artifacts: artifacts.filter((artifact) => artifact !== shared).map(bringAlong),
  };
};

module.exports = config;
