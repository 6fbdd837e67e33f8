import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { openTestEyes } from "../photos/testing/openTestEyes";
import { blank } from "../renderer/paint";
import { edit } from "./edit";

/** What refusals tell people to say, as they would type it. */
const advice = readdirSync(__dirname)
  .filter((file) => /(?<!\.test)\.ts$/.test(file))
  .flatMap((file) => readFileSync(join(__dirname, file), "utf8").match(/"[^"\n]+"/g) ?? [])
  .flatMap((text) => /(?:可以|请说|例如|试试).*/.exec(text)?.[0] ?? [])
  .flatMap((text) => [...text.matchAll(/“([^”$]+)”/g)].map(([, said = ""]) => said));

beforeAll(openTestEyes);

test.each([...new Set(advice)])("the advice “%s” is understood", async (said) => {
  const pen = blank(300, 300);
  pen.fillStyle = "#b0a080";
  pen.fillRect(0, 0, 300, 300);
  // Nobody is on this photo, but that is another refusal.
  const refusal = await edit(pen.canvas, said, 1).then(
    () => "",
    (error: Error) => error.message,
  );
  expect(refusal).not.toMatch(/还不|请说说|换个说法/);
});
