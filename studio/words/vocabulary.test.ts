import { headwear } from "../clothes/headwear";
import { looks } from "../drawings/looks";
import { poses } from "../figures/poses";
import { plays } from "../films/plays";
import { readBrief } from "../picture/brief";
import { undrawable } from "../picture/canDraw";
import { type MoodName, moodOf } from "../picture/mood";
import { rooms } from "../places/rooms";
import { enriched, isWhole, type SettingName } from "../places/settings";
import { tone } from "../renderer/colour";
import { createRandom } from "../renderer/random";
import { shapeThing, type ThingName } from "../things/things";
import type { Draws } from "./meanings";
import { readWish } from "./readWish";
import { known, meaningOf } from "./vocabulary";

const random = createRandom(1);
const making = { main: tone(0.5, 0.1, 25), accent: tone(0.7, 0.1, 85), random };

/** The thing that a picture is about, or what there is in its landscape. */
const shown = (wish: string) => {
  const { subject, land = [] } = readBrief(wish, 1);
  return subject.kind === "thing" ? [subject.thing, ...(subject.others ?? [])] : land;
};

test.each([
  // Flowers grow, until somebody has a bunch of them.
  ["院子里的粉色月季", "roses"],
  ["一束绣球花", "hydrangeas"],
  // A sort of things is one heap of all kinds.
  ["几种水果", "fruitPlate"],
  ["各种蔬菜", "harvest"],
  // It snows where snowmen are built.
  ["两个女孩在院子里堆雪人", "snowfield"],
  ["老虎钳", "pliers"],
])("%s shows %s", (wish, name) => {
  expect(undrawable(readWish(wish))).toBeUndefined();
  expect(shown(wish).filter((one) => one === name)).toHaveLength(1);
});

/** They end as something else does. */
test.each(["爬山虎", "穿山甲", "不倒翁", "平衡车"])(
  "nobody draws something else for %s",
  (name) => {
    expect(undrawable(readWish(name))?.name).toBe(name);
  },
);

/** What the texts of the vocabulary name, with what knows it. */
const tables: { [Part in keyof Draws]: (name: string) => boolean } = {
  thing: (name) => shapeThing(name as ThingName, making).length > 0,
  setting: (name) =>
    isWhole(name as SettingName) || enriched(name as SettingName, [], random)[0] !== undefined,
  room: (name) => name in rooms,
  pose: (name) => name in poses,
  headwear: (name) => name in headwear,
  look: (name) => name in looks,
  play: (name) => name in plays,
  mood: (name) => moodOf({ mood: name as MoodName, side: 1 }).sky.length > 0,
};

test.each(Object.entries(tables))("every %s of the vocabulary is known", (part, isKnown) => {
  const named = known.flatMap((word) => {
    const { draws } = meaningOf(word) ?? {};
    return String(draws?.[part as keyof Draws] ?? []);
  });
  expect([...new Set(named)].filter((name) => name && !isKnown(name))).toEqual([]);
});
