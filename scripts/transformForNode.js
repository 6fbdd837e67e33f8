// Comes with tsx.
const { transformSync } = require("esbuild");

/** Tests run the service and the studio as Node does. What phones are given runs several times slower. */
module.exports = {
  process: (source, path) =>
    transformSync(source, {
      loader: "ts",
      format: "cjs",
      target: `node${process.versions.node}`,
      sourcefile: path,
      sourcemap: true,
    }),
};
