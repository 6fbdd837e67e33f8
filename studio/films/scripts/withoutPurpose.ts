import { createPeople, type People } from "../../words/people";
import { purposesIn } from "../../words/purposes";
import { readWish } from "../../words/readWish";
import { isAlive } from "../../words/roles";
import { canSpeak, isLabel } from "../../words/speakers";

const nobody = new Map();

/** Whether a part only tells whose film it is, or what for: there nobody does anything. A feast is when it plays. */
function isVain(part: string, people: People): boolean {
  const { words, deeds } = people.read(part);
  const isWhen = words.every(({ kind }) => /^(?:occasion|season|hour)$/.test(kind ?? ""));
  const isDone = deeds.some(
    ({ who, act }) => act.draws.thing || (isAlive(who) && who?.text !== "我"),
  );
  return !/^[把将]/.test(part) && !(isWhen && words.length > 0) && !isDone;
}

/** Whoever has done something first is still told of: "剪窗花，剪好贴在窗户上". */
const isGoingOn = (part: string, people: People) =>
  people.read(part).deeds.some(({ act: { draws } }) => !draws.isPlain && draws.pose !== "give");

/** "旁白：" and "林晓：" tell who says what follows, or what it is. */
const isHeading = (part: string, after: string) =>
  after.startsWith("：") && part.length < 6 && (isLabel(part) || canSpeak(part));

/** "我老公的汽修店发抖音用，师傅在换轮胎" happens in the garage, whoever wants to see it and where. */
export function withoutPurpose(script: string): string {
  const [wish = ""] = /^[^。！？：“”\n]*/.exec(script) ?? [];
  const vain = purposesIn(wish).filter(
    ({ at, text }) =>
      (at === 0 || at + text.length === script.length) &&
      !isHeading(text, script.slice(at + text.length)),
  );
  const people = vain.length > 0 ? createPeople(script) : undefined;
  return vain
    .filter(
      ({ at, text }) => people && isVain(text, people) && !(at > 0 && isGoingOn(text, people)),
    )
    .reduceRight((told, { at, text }) => {
      const place = readWish(text, nobody).words.findLast(
        ({ kind, draws }) => kind === "place" && draws.setting,
      )?.text;
      const rest = told.slice(at + text.length);
      // Nothing is left of a wish that only tells what it is for.
      if (at === 0 && !/\p{Script=Han}{2}/u.test(rest)) return told;
      return at > 0
        ? told.slice(0, at).replace(/，\s*$/, "")
        : `${place ? `${place.replace(/里$/, "")}里，` : ""}${rest.replace(/^[，：\s]+/, "")}`;
    }, script);
}
