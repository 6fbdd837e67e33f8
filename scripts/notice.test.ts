import { readFileSync } from "node:fs";

const free = new Set([
  "0BSD",
  "Apache-2.0",
  "BlueOak-1.0.0",
  "BSD-2-Clause",
  "BSD-3-Clause",
  "CC-BY-4.0",
  "CC0-1.0",
  "ISC",
  "MIT",
  "MPL-2.0",
  "Python-2.0",
  "Unlicense",
  "Zlib",
]);

/** "(MIT OR GPL-3.0)" leaves the choice, "MIT AND Zlib" asks for both. */
const isFree = (terms: string) =>
  terms
    .replace(/[()]/g, "")
    .split(" OR ")
    .some((choice) => choice.split(" AND ").every((one) => free.has(one)));

test("each package is free to use, or stands in the notice", () => {
  const notice = readFileSync("NOTICE.md", "utf8");
  const { packages } = JSON.parse(readFileSync("package-lock.json", "utf8"));
  const unknown = Object.entries<{ license?: string; dev?: true; link?: true }>(packages).flatMap(
    ([path, { license = "", dev, link }]) => {
      const name = path.split("node_modules/")[1] ?? "";
      const isNamed =
        notice.includes(`\`${name}\``) || notice.includes(`\`${name.split("/")[0]}\``);
      return name === "" || dev || link || isNamed || isFree(license)
        ? []
        : [`${name}: ${license}`];
    },
  );
  expect(unknown).toEqual([]);
});
