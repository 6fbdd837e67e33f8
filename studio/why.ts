import { readBrief } from "./picture/brief";
import { undrawable } from "./picture/canDraw";
import { idleOn } from "./picture/canDraw/idle";
import { ruleFor } from "./picture/canDraw/isDone";
import { isShown } from "./picture/canDraw/isShown";
import { planOf } from "./picture/canDraw/plan";
import { readWish } from "./words/readWish";

/** Prints how wishes for a picture are read, word by word, and why one is refused: tsx why.ts "冬天，一家人吃火锅" */
for (const wish of process.argv.slice(2)) {
  const telling = readWish(wish);
  const brief = readBrief(telling, 0);
  const plan = planOf(brief);
  const isIdle = idleOn(brief, plan, telling);
  const missing = undrawable(telling);
  console.log(`${wish} → ${missing ? `refused for ${missing.name}` : "drawn"}`);
  console.log(
    `  ${brief.subject.kind} at ${[brief.setting, brief.room].filter(Boolean).join(", ")}`,
  );
  for (const word of telling.words) {
    const isAct = word.kind === "act" || word.kind === "feat";
    const notes = [
      !isShown(word, plan, telling) && "not shown",
      isAct && `by the rule “${ruleFor(word, plan, telling).name}”`,
      isIdle(word) && "changes nothing",
    ];
    console.log(`  ${[word.text, word.kind, word.part, ...notes].filter(Boolean).join(" · ")}`);
  }
}
