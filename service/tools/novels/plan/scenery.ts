import { type Role, readWish, type Telling, type Word } from "../../../../studio/studio";

/** What was said last of place and hour. */
export interface Setting {
  place: string;
  hour: string;
  /** Where somebody is on the way to. */
  next?: string;
}

/** What stood there before there were street lamps. */
const inOldTimes: Partial<Record<NonNullable<Word["draws"]["setting"]>, string>> = {
  street: "古城",
  city: "古城",
  alley: "古城",
  room: "庭院",
};

/** A table stands in a place, and is none. */
const isPlace = ({ kind, draws, isDenied, part, text }: Word) =>
  kind === "place" &&
  draws.setting !== undefined &&
  !isDenied &&
  part !== "like" &&
  // Who stands in the water is still at the beach.
  !/[桌床凳椅柜]|^水/.test(text);
const isHour = ({ kind, draws, isDenied }: Word) =>
  kind === "hour" && draws.mood !== undefined && !isDenied;

/** Who goes to a place isn't there yet: "背着学生去医院". */
const goal = /(?:[去回往]|前往|赶往|来自|送到|送往)[^，。到]{0,4}$/;

/** Places that a story only lets one guess. */
const guessed: [sign: RegExp, place: string][] = [
  [/沙发|桌边|饭桌|到家|家里|屋里|炕|床上|敲开.{0,6}门/, "客厅"],
  [/帐篷|高原|牧场|毡房|羊群/, "草原"],
  [/课桌/, "教室"],
  [/病床|点滴|急救/, "医院"],
  [/插秧|收麦/, "田野"],
  [/(?<![柜灶窗阳平])台[上下]|观众/, "舞台"],
  [/城门|城墙|侯府|出城/, "古城"],
  [/甲板|船头|船舱/, "海上"],
];

/** Time goes on in words that name no hour of their own. */
const laterHours: [sign: RegExp, hour: string][] = [
  [/第二天|次日|隔天/, "早上"],
  [/[年月]后|后来|多年以后/, "白天"],
];

/** What people say, plan or remember can't be seen now: "他说明天就回老家". */
const elsewhere =
  /[^，。！？]*(?:明天(?!早)|以后[要就会]|将来|从前|当年|小时候|刚才?在|说自己|找不到|[想打]算|准备去|约好)[^，。！？]*/g;
export const seenNow = (text: string) =>
  text.replace(/“[^”]*”/g, "").replace(elsewhere, (clause) => " ".repeat(clause.length));

/** Whether a story tells of anybody or anything that pictures can show: talk alone doesn't, nor does English. */
export const isVisible = (story: string) =>
  readWish(seenNow(story)).words.some(
    ({ draws }) => !draws.isPlain && Object.keys(draws).length > 0,
  );

/** Acts that can be seen. */
const isSeen = ({ draws: { pose, thing, isPlain } }: Word) =>
  !isPlain && (thing !== undefined || pose !== undefined);

/** In characters. */
const longestDeed = 12;

/**
 * What each of them does, in the words of the story. Whoever was named last before it does it, but "抱着吉他的年轻人"
 * is named behind.
 */
export function deedsOf(
  { text, words, deeds }: Telling,
  roles: readonly Role[],
): Map<Role, string> {
  const done = new Map<Role, string>();
  for (const { act, what } of deeds.filter((deed) => isSeen(deed.act) && !deed.act.isDenied)) {
    const [clause = ""] = /^[^，。！？；：]+/.exec(text.slice(act.at)) ?? [];
    // "赶来的时候" only tells when.
    if (/时候?$/.test(clause)) continue;
    const object = [what, ...words].find(
      (word) => word && word.at > act.at && word.at < act.at + clause.length && isThing(word),
    );
    const end = object ? object.at + object.text.length - act.at : act.text.length;
    const behind = roles.find(({ name }) => clause.slice(end).startsWith(`的${name}`));
    // "把小猫抱进怀里" is done to the cat.
    const [, before = "", taken = ""] =
      /^(.*?)((?:把|(?<![递送交留])给)[^，。！？；：]*)?$/s.exec(text.slice(0, act.at)) ?? [];
    const places = roles.map(({ name }) => before.lastIndexOf(name));
    const who = behind ?? roles[Math.max(0, places.indexOf(Math.max(...places)))];
    const told = clause.length > longestDeed || behind ? clause.slice(0, end) : clause;
    if (who && !done.has(who)) done.set(who, taken + told.replace(/来?了$/, ""));
  }
  return done;
}
const isThing = ({ kind, draws }: Word) =>
  /^(?:thing|food|animal|person)$/.test(kind ?? "") && !draws.isPlain;

/** Where a story begins. */
export const openingOf = ({ words }: Telling): Setting => ({
  // Animals without people live in the woods.
  place:
    words.find(isPlace)?.text ??
    (words.find(({ kind }) => /person|animal/.test(kind ?? ""))?.kind === "animal"
      ? "森林"
      : "城市"),
  hour: "白天",
});

/** Where a part of a story plays, by the last words that tell of it. What it doesn't say is as it was before. */
export function settingOf({ text, words }: Telling, before: Setting, isOld: boolean): Setting {
  const places = words.filter(isPlace);
  const isGoal = ({ at }: Word) => goal.test(text.slice(0, at));
  const place = places.findLast((word) => !isGoal(word));
  const next = places.findLast(isGoal)?.text;
  const hour = words.findLast(isHour);
  const old = isOld && place?.draws.setting ? inOldTimes[place.draws.setting] : undefined;
  return {
    place:
      old ??
      (place && nameOf(place, text)) ??
      guessed.find(([sign]) => sign.test(text))?.[1] ??
      before.next ??
      before.place,
    hour: hour?.text ?? laterHours.find(([sign]) => sign.test(text))?.[1] ?? before.hour,
    ...(next && { next }),
  };
}

/** From near and far in turn, so that no picture looks like the one before it. */
const views = ["半身", "特写", "全身", "半身", "全身"];

/** "门卫室" is known by its last sign. */
const nameOf = ({ at, text: name }: Word, text: string) =>
  name === "室" ? text.slice(Math.max(0, at - 2), at + 1) : name;

/** What the picture of a part shows, in words that the user can correct. */
export function describeScene(
  { words }: Telling,
  { place, hour }: Setting,
  [name = "", ...others]: readonly string[],
  deed: string | undefined,
  index: number,
) {
  const view = name ? views[index % views.length] : "风景";
  const subject = name === "我" ? "主角" : name;
  const weather = words.findLast(
    ({ kind, draws, isDenied }) => kind === "weather" && draws.mood && !isDenied,
  );
  return [subject, ...others, deed, place, hour, weather?.text, view].filter(Boolean).join("，");
}
