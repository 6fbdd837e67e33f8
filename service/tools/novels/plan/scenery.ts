import type { Telling, Word } from "../../../../studio/studio";

/** What was said last of place and hour. */
export interface Setting {
  place: string;
  hour: string;
}

/** What stood there before there were street lamps. */
const inOldTimes: Partial<Record<NonNullable<Word["draws"]["setting"]>, string>> = {
  street: "古城",
  city: "古城",
  office: "宫殿",
  room: "庭院",
};

/** A table stands in a place, and is none. */
const isPlace = ({ kind, draws, isDenied, part, text }: Word) =>
  kind === "place" &&
  draws.setting !== undefined &&
  !isDenied &&
  part !== "like" &&
  !/[桌床凳椅柜]/.test(text);
const isHour = ({ kind, draws, isDenied }: Word) =>
  kind === "hour" && draws.mood !== undefined && !isDenied;

/** What someone does something with: "骑着摩托车". */
const isHeld = ({ kind, draws, isDenied, part }: Word) =>
  kind === "thing" && draws.thing !== undefined && !isDenied && part === "object";

/** Where a story begins. */
export const openingOf = ({ words }: Telling): Setting => ({
  place: words.find(isPlace)?.text ?? "城市",
  hour: "白天",
});

/** Where a part of a story plays, by the last words that tell of it. What it doesn't say is as it was before. */
export function settingOf({ words }: Telling, before: Setting, isOld: boolean): Setting {
  const place = words.findLast(isPlace);
  const hour = words.findLast(isHour);
  const old = isOld && place?.draws.setting ? inOldTimes[place.draws.setting] : undefined;
  return { place: old ?? place?.text ?? before.place, hour: hour?.text ?? before.hour };
}

/** From near and far in turn, so that no picture looks like the one before it. */
const views = ["半身", "特写", "全身", "半身", "远景"];

/** What the picture of a part shows, in words that the user can correct. */
export function describeScene(
  { words, deeds }: Telling,
  { place, hour }: Setting,
  [name = "", ...others]: readonly string[],
  index: number,
) {
  const view = name ? views[index % views.length] : "风景";
  const subject = name === "我" ? "主角" : name;
  const weather = words.findLast(({ kind, draws }) => kind === "weather" && draws.mood);
  const deed = deeds.find(
    ({ who, act: { draws } }) => draws.pose && draws.pose !== "show" && who?.text === name,
  );
  const thing = words.find(isHeld);
  return [subject, ...others, deed?.act.text, thing?.text, place, hour, weather?.text, view]
    .filter(Boolean)
    .join("，");
}
