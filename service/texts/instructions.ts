import { readFileSync } from "node:fs";
import { join } from "node:path";
import { createPartReader } from "../../studio/studio";

const partsOf = createPartReader({
  marks: { told: "", order: "" },
  order: "order",
  quoted: ["told"],
  examples: readFileSync(join(__dirname, "instructions.txt"), "utf8").replace(/[，：]/g, "\n"),
  doubt: 12,
});

/** The part that a clause tells, without what is said to the tool: "我爸学跳舞" of "拍了我爸学跳舞的视频", and nothing of "帮我改改". */
export function toldPart(clause: string): string {
  const told = partsOf(clause).filter(({ role }) => role === "told");
  const [first, last] = [told[0], told.at(-1)];
  return first && last ? clause.slice(first.at, last.at + last.text.length) : "";
}
