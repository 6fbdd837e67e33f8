// Prints how the studio reads a wish for a picture: each word with its meaning, its part in the
// sentence, and whether the picture shows it. From the studio's folder: npx tsx why.ts "冬天，一家人吃火锅"
import { readBrief } from "./picture/brief";
import { idleOn } from "./picture/canDraw/idle";
import { isShown } from "./picture/canDraw/isShown";
import { planOf } from "./picture/canDraw/plan";
import { readWish } from "./words/readWish";

for (const wish of process.argv.slice(2)) {
  const telling = readWish(wish);
  const brief = readBrief(telling, 0);
  const plan = planOf(brief);
  const idle = idleOn(brief, plan, telling);
  console.log(wish, "→", brief.subject.kind, brief.setting, brief.room ?? "");
  for (const word of telling.words) {
    const notes = [
      isShown(word, plan, telling) ? "" : "not shown",
      idle(word) ? "changes nothing" : "",
    ];
    console.log("  ", word.text, word.kind, word.part ?? "", ...notes.filter(Boolean));
  }
}
process.exit(0);
