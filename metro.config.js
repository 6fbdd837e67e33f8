const { getDefaultConfig } = require("expo/metro-config");

const config = getDefaultConfig(__dirname);

// The web build holds its settings inside transformed files, so each set of them has its own cache.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith("TARVO_"));
config.cacheVersion = JSON.stringify(settings.sort());

// A module runs when it is first used: whoever opens one tool doesn't wait for the others.
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: true, inlineRequires: true },
});

module.exports = config;
