/*
 * Pins the style table, because stored ids must go on meaning the same style.
 */
import { createHash } from "node:crypto";
import { portraitTemplates } from "@/templates/rows/portraits";
import { portraitStyles } from "./portraitStyles";

test("every style keeps its id, title and channels: stored forms and records are checked by them", () => {
  const rows = portraitStyles.map(({ id, title, categoryIds }) => [id, title, categoryIds]);
  expect(rows).toHaveLength(114);
  // The digest covers the order of the rows as well as their contents, so a moved, renamed or
  // rechannelled style changes it.
  const digest = createHash("sha256").update(JSON.stringify(rows)).digest("hex");
  expect(digest.slice(0, 16)).toBe("49b812e9f865be52");
});

test("every template of the portrait tool is one of its styles", () => {
  const titles = new Map(portraitStyles.map(({ id, title }) => [id, title]));
  const templates = portraitTemplates.flatMap(({ rows }) => rows);
  // A template missing from the styles yields undefined here, which equals no title.
  expect(templates.map(({ id }) => titles.get(id))).toEqual(templates.map(({ title }) => title));
});
