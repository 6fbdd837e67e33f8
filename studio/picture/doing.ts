import type { Pose } from "../figures/body";
import type { Person } from "../figures/person";
import { type PoseName, poses } from "../figures/poses";
import { indoors } from "../places/indoors";
import type { Random } from "../renderer/random";
import { type Grip, holdOf } from "../things/holding";
import { heapsOf, isBig, isVehicle, type ThingName } from "../things/things";
import type { Word } from "../words/readWish";
import { drawn } from "../words/seen";
import { isAt } from "./spots";
import { isOnFeet } from "./wardrobe";

/** What someone does, and what they have for it. */
export interface Doing {
  pose: PoseName;
  /** They do it sitting, or on the way. */
  legs?: Legs;
  holds?: ThingName;
  /** In their other hand. */
  also?: ThingName;
  /** Too large to be held: it stands there, or carries them. */
  near?: ThingName;
  /** What else there is: on a table before them, on the ground, or further off. */
  laid?: readonly ThingName[];
  /** It is told to be at their feet or beside them. */
  isLow?: boolean;
  /** What the basket in their hands is full of. */
  inside?: ThingName;
}

/** How someone carries another: "背着女儿", "把儿子扛在肩上", "骑在爸爸的肩膀上", "把女儿举过头顶". */
export function carryingIn(words: readonly Word[]): "bear" | "shoulder" | "hoist" | undefined {
  const isBody = (sign: RegExp) =>
    words.some(({ kind, text }) => kind === "body" && sign.test(text));
  const isChild = ({ draws }: Word) => draws.people?.some((age) => /girl|boy/.test(age));
  const act = words.find(({ text }) => /^[背驮扛骑坐趴举]/.test(text));
  const { by, what, text = "" } = act ?? {};
  // No child carries its mother.
  const isStrong = by?.kind === "person" && !isChild(by);
  const isOther = words.some((word) => word !== by && isChild(word));
  if (text.startsWith("举")) return isStrong && isOther && !what?.draws.thing ? "hoist" : undefined;
  if (act && words.some(isChild) && isBody(/[肩脖]/)) return "shoulder";
  if (isStrong && text.startsWith("扛") && what && isChild(what)) return "shoulder";
  const isOnBack = isStrong && /^[背驮]/.test(text) && what?.kind === "person";
  // Nobody is there on whose back they sit, but an elephant.
  const isPair = words.filter(({ kind }) => kind === "person").length > 1;
  return isOnBack || (act && isPair && isBody(/^后?背(?!后)/)) ? "bear" : undefined;
}

/** What people do with a thing that has a use of its own. */
// biome-ignore format: a short table
const habits: Partial<Record<ThingName, PoseName>> = { laptop: "type", rod: "fish", dumbbell: "lift", bouquet: "carry", sunflowers: "carry", daisies: "carry", tulips: "carry", "toy 🥁": "drum", "toy 🪁": "wave", "toy 🎈": "wave",
  "toy 🥂": "toast", "toy 🏆": "toast", "toy 🎤": "sing", "toy 🔭": "shoot", "toy 🛹": "board",
};

/** Who does this has their hands free for something else. */
const legs = [
  "sleep",
  "climb",
  "stool",
  "lie",
  "rock",
  "sit",
  "meditate",
  "lounge",
  "squat",
  "run",
  "walk",
] as const;
/** In a boat they sit as rowers do, and who is told to stand does so. */
export type Legs = (typeof legs)[number] | "row" | "rest";

/** How someone is who only has a thing. */
// biome-ignore format: a short table
const postures: Record<Grip, PoseName> = { fist: "show", both: "carry", table: "carry", hang: "dangle", long: "sweep", strap: "strum",
  chin: "fiddle", lips: "lips", mouth: "blow", open: "read", oar: "row", back: "wear", blade: "guard",
  rod: "fish", neck: "rest", rope: "skip", push: "push", foot: "kick", ground: "plant", keys: "play",
};

/** Someone may do this and something else that says more. */
const vague = /^(?:lie|away|stretch|upward|walk|show|bite|chat|speak|sing|aside|lowered)$/;

/** Nobody pushes a car alone, and over the edge of an open boat one sees no hands. */
const afoot: Partial<Record<ThingName, ThingName>> = { car: "toy 🛵", "toy 🛶": "toy ⛵" };

/** What words tell of one person, or of all who are there. */
export function doingOf(words: readonly Word[], isAlone: boolean): Partial<Doing> {
  const pushed = words.find(({ text }) => text.startsWith("推"))?.what?.draws.thing;
  if (pushed && isVehicle(pushed)) return { pose: "push", holds: afoot[pushed] ?? pushed };
  const { act, below: told } = actIn(words);
  // Whoever lies on somebody's back is carried.
  const below = carryingIn(words) && told === "lie" ? undefined : told;
  const things = thingsIn(words, below === "sit");
  const near = things.find(({ thing }) => isBig(thing) && !isBrought(thing, words))?.thing;
  const ride = near && rideOn(near, act, isAboard(near, words));
  const free = things.filter(
    (one) => (canHold(one) || isBrought(one.thing, words)) && !isApart(act ?? below, one.thing),
  );
  // Whoever pushes a pram has no hand free for a bag, and nobody needs one for a necklace.
  const first = isBusy(ride ?? act)
    ? free.find(({ thing }) => /neck|back/.test(holdOf(thing).grip))?.thing
    : (free.find(({ thing }) => thing === pushed) ?? free[0])?.thing;
  const taken = inUse(act, things, words) ?? first ?? mealIn(act, words);
  // Nobody reads the books in their arms.
  const holds = taken === "book" && act === "hug" ? "volume" : taken;
  const inside = things.find(({ thing }) => thing === holds)?.inside;
  // Whoever is in a boat may do anything there but stand.
  const isAfloat = ride === "row" && act !== undefined && !vague.test(act) && !/row|push/.test(act);
  const isAtPiano = near === "piano" && below === "sit";
  const pose = isAtPiano
    ? "play"
    : ((isAfloat ? act : ride) ?? poseWith(act, holds, isAlone, words) ?? below);
  // What is too large for one takes two.
  if (act === "carry" && near && !ride && !isAlone)
    return { pose: "haul", near, ...(below === "walk" && { legs: below }) };
  const isUpright = words.some(({ text }) => text.startsWith("站"));
  const seat = pose && !below && !near && (poses[pose](0) as Pose).on === "seat";
  const seen = new Map(things.map(({ thing, count }) => [thing, count]));
  const rest = [...seen].flatMap(([thing, count]) =>
    Array.from({ length: thing === near || thing === taken ? count - 1 : count }, () => thing),
  );
  // Whoever walks or runs has no table for it.
  const isOnTheWay = below === "walk" || below === "run" || rest.length === 1;
  const isFree = isOnTheWay && pose && !isTwoHanded(pose);
  // What hangs around a neck needs none.
  const worn = rest.find((name) => name !== holds && holdOf(name).grip === "neck");
  const also =
    worn ??
    (isFree
      ? rest.find(
          (name) =>
            !heavy.test(name) &&
            /fist|hang/.test(holdOf(name).grip) &&
            !things.some(({ thing, isThere }) => isThere && thing === name),
        )
      : undefined);
  // Whoever sings and plays has no hand for a microphone, and tea is poured from one pot.
  const isSpare = (thing: ThingName) =>
    thing === also ||
    // Nobody rides two bicycles.
    (ride && thing === near) ||
    (holds && thing === "toy 🎤") ||
    (holds === "toy 🎂" && thing === "candle") ||
    // What people buy is in their cart.
    holds === "toy 🛒" ||
    (holds === "pouring" && thing === "tea") ||
    (holds === "buns" && thing === "soup") ||
    (holds === "can" && thing === "thermos");
  const laid = rest.filter((thing) => !isSpare(thing));
  return {
    ...(pose && { pose }),
    ...(isAfloat ? { legs: "row" as const } : below && below !== pose && { legs: below }),
    ...(seat && isUpright && { legs: "rest" as const }),
    ...(holds && { holds }),
    ...(inside && { inside }),
    ...(also && { also }),
    ...(near && { near: openIn(ride, near) }),
    ...(words.some(isAside) && { isLow: true }),
    ...(laid.length > 0 && {
      laid: oneOfEach(laid).slice(0, ride && !words.some(isWithRider) ? 1 : 4),
    }),
  };
}

/** What someone does, and how they sit or go while they do it. */
function actIn(words: readonly Word[]): { act?: PoseName; below?: Legs } {
  // Whoever is washed sits in the tub: an animal, or a child.
  const isBath = words.some(({ draws, part }) => draws.animal || (draws.people && part === "for"));
  // "刚烤好的饼干" tells of the cookies.
  const told = words.flatMap(({ kind, text, by, what, draws: { pose } }) =>
    by?.kind === "food" ||
    // A crane that lies there is a thing.
    (by === undefined && what?.kind === "thing" && pose === "lie") ||
    // On that bench there is something else.
    (kind === "thing" &&
      words.some(({ kind: sort, spot }) => sort === "thing" && spot?.includes(text))) ||
    (pose === "bathe" && !isBath)
      ? []
      : (pose ?? []),
  );
  const isOnSofa = words.some(
    ({ draws: { thing }, isBeside }) => thing === "sofa" && !isBeside && !told.includes("walk"),
  );
  const isOnGround = words.some(
    ({ part, text }) =>
      /where|object/.test(part) && /^(?:.?[草沙雪]地|草坪|沙滩|地[上面板]|[屋房]顶上?)$/.test(text),
  );
  const own = isOnSofa ? "sit" : legs.find((name) => told.includes(name));
  const below = own === "sit" && isOnGround ? "meditate" : own;
  // Whoever runs needs their arms for it, and "坐火车回家" tells of no walk.
  const isFree = (pose: PoseName) =>
    (below !== "run" || !/^(?:raise|wave)$/.test(pose)) && (below !== "sit" || pose !== "walk");
  const others = told.filter((pose) => pose !== below && pose !== "sit" && isFree(pose));
  const act =
    others.find((pose) => !vague.test(pose)) ?? others.find((pose) => pose === "bite") ?? others[0];
  return { ...(act && { act }), ...(below && { below }) };
}

/** Who cooks has a pan, and what is fried lies beside it; who leads an animal has it on a leash. */
function inUse(act: PoseName | undefined, things: readonly Named[], words: readonly Word[]) {
  if (act === "join" && words.some(({ what }) => what?.kind === "animal")) return "leash";
  if (act === "selfie") return things.find(({ thing }) => thing === "phone")?.thing;
  if (act !== "cook") return undefined;
  // What is steamed has its own basket.
  const pan =
    things.find(({ thing }) => thing === "buns")?.thing ??
    things.find(({ thing }) => /^(?:wok|soup|grill|oven)$/.test(thing))?.thing;
  return pan ?? (words.some(({ text }) => text.startsWith("烤")) ? "grill" : "wok");
}

/** Nobody eats or drinks nothing. */
function mealIn(act: PoseName | undefined, words: readonly Word[]): ThingName | undefined {
  if (act !== "bite" || words.some(({ text }) => /^[闻嗅]/.test(text))) return undefined;
  return words.some(({ text }) => /^[喝饮品]/.test(text)) ? "toy 🥤" : "toy 🍚";
}

const isAboard = (near: ThingName, words: readonly Word[]) =>
  words.some(
    ({ kind, text, part, what, of, isBeside, draws: { thing } }) =>
      (part === "where" && kind !== "place" && thing === near && !isBeside) ||
      (thing === near && /骑手|司机|车手/.test(of?.text ?? "")) ||
      (/^[坐乘][着在]?$/.test(text) && what?.draws.thing === near) ||
      isDriven(text, what),
  );

/** What has no roof and no sail before those who are in it. */
const openIn = (ride: PoseName | undefined, near: ThingName): ThingName =>
  ride === "drive" && near === "car" ? "cabrio" : ride === "row" ? "toy 🛶" : near;

/** "开" is said of flowers too. */
export const isDriven = (act: string, what?: Word) =>
  /^开着?$/.test(act) && what?.draws.thing !== undefined && isVehicle(what.draws.thing);

/** Whoever rides sits on it, whoever drives in it. */
function rideOn(near: ThingName, act: PoseName | undefined, isIn: boolean) {
  if (
    act !== "ride" &&
    act !== "drive" &&
    act !== "row" &&
    !(isIn && (isVehicle(near) || near === "toy 🦽"))
  )
    return;
  if (near === "toy 🦽") return "roll";
  if (/[⛵🛶🚤]/u.test(near)) return "row";
  // Other animals are too broad for their legs.
  if (/🐎|[🚲🏍🛵🛴]/u.test(near)) return "ride";
  // A bus or a plane would hide whoever is in it.
  return /^car|[🚜🛺]/u.test(near) ? "drive" : undefined;
}

/** The same act looks different with a bowl than with an apple. */
function poseWith(
  act: PoseName | undefined,
  holds: ThingName | undefined,
  isAlone: boolean,
  words: readonly Word[],
): PoseName | undefined {
  const carrying = carryingIn(words);
  if (carrying) return carrying;
  // There is nothing that carries them.
  if (/^(?:ride|drive|row)$/.test(act ?? "")) return undefined;
  const grip = holds && holdOf(holds).grip;
  // "背着吉他" tells of no music.
  const isOnBack = words.some(
    ({ text, what }) => /^背着?$/.test(text) && what?.draws.thing === holds,
  );
  if (isOnBack && /strap|chin/.test(grip ?? "") && (!act || vague.test(act))) return "sling";
  // From the front nobody would see it.
  if (grip === "back" && /^(?:upward|aside|lowered|walk)$/.test(act ?? "")) return "wear";
  if (/write|paint/.test(act ?? "") && words.some(({ text }) => /黑板|墙/.test(text)))
    return "chalk";
  if (holds === "leash") return "lead";
  if (holds === "toy 🔧" && words.some(isRidden)) return "repair";
  if (act === "sing" && grip && grip !== "fist") return postures[grip];
  // "喂宝宝吃饭" is done to a person, "喂鸡" on the ground.
  if (words.some(({ draws, what }) => draws.pose === "feed" && what?.kind === "person"))
    return "spoon";
  // "给新娘化妆" is done to her, and "给孩子穿外套" to him.
  const isFor = words.some(({ kind, part }) => kind === "person" && part === "for");
  // Alone they only have it.
  if (act === "give" && isAlone && !words.some(({ whom }) => whom)) return grip && postures[grip];
  if (act === "lips" && isFor) return "shave";
  if (!act && isFor && /[🌡📏🩺💉🩹]/u.test(holds ?? "")) return "treat";
  if (act === "soak" && isFor) return "footbath";
  // "给女儿擦眼泪"
  if (/^(?:cover|dab)$/.test(act ?? "") && isFor) return "pat";
  // What is pulled or dug out is still in the ground.
  if ((!act || act === "squat") && words.some(isRooted)) return "plant";
  const isPets = words.some(({ kind, part }) => kind === "animal" && part === "for");
  if (act === "comb" && isPets) return "treat";
  const isSent = ({ text, what }: Word) => text.startsWith("送") && what?.kind === "person";
  if (act === "give" && words.some(isSent)) return "join";
  // What is mended isn't worn or carried.
  if (act === "craft" && grip && !/fist|both|table/.test(grip)) return "handle";
  // A ring is put on a hand.
  const isDressing = !act && isFor && words.some(({ text }) => /^[穿戴系围披](?!着)/.test(text));
  if (isDressing) return /[💍⌚]|bangle/u.test(holds ?? "") ? "give" : "rub";
  // "给孙子买糖葫芦" and "给客人端来一碗面" end in somebody else's hands.
  if (/^(?:show|carry|dine|speak|)$/.test(act ?? "") && words.some(isGift)) return "give";
  // What is long would be before their eyes.
  if (act === "bite" && grip === "fist" && holds && holdOf(holds).size > 0.7) return "show";
  // On the steps of a house there is no table.
  if (act === "bite" && grip === "table" && words.some(isUnderSky)) return "carry";
  if (act === "bite") return grip === "table" ? "dine" : "bite";
  // What takes both hands leaves none to speak with.
  if (act === "speak" && grip === "both") return "carry";
  if (act === "chat" && isAlone) return holds ? "show" : "speak";
  if (act === "speak" && !isAlone) return "chat";
  if (act === "chat" && /cafe|restaurant|kitchen|office/.test(drawn(words, "room") ?? ""))
    return "meet";
  if (act === "leap" && holds && /[🏀🏐⚽]/u.test(holds)) return "lift";
  if (act && act !== "show" && !(act === "hug" && holds)) return act;
  if (holds === "toy 📷" && words.some(({ text }) => text.startsWith("拍"))) return "shoot";
  const usual = holds && habits[holds];
  if (usual) return usual;
  return grip ? postures[grip] : act;
}

const isRooted = ({ text, what }: Word) =>
  /^[拔挖刨]/.test(text) && /^(?:food|plant)$/.test(what?.kind ?? "") && Boolean(what?.draws.thing);

const isUnderSky = ({ kind, part, text, draws: { setting } }: Word) =>
  kind === "place" &&
  part === "where" &&
  setting !== undefined &&
  !(setting in indoors) &&
  !/[桌摊店馆]/.test(text);

const isGift = ({ text, whom, what, draws: { pose } }: Word) =>
  whom !== undefined &&
  what?.draws.thing !== undefined &&
  (/^(?:show|carry|dine)$/.test(pose ?? "") || /^(?:[买带留挑选取送端]|准备)/.test(text));

const isTwoHanded = (name: PoseName) =>
  !/^(?:show|dangle|call|bite|selfie|sing|wave|toast|lead|join)$/.test(name);

/** Whoever does this has no hand free. */
const isBusy = (name: PoseName | undefined) =>
  name !== undefined &&
  /^(?:picnic|stretch|salute|embrace|kiss|join|ride|drive|play|pray|swim|surf)$/.test(name);

/** A phone or camera that someone uses is in their hand, whatever else there is. */
const isInUse = ({ kind, draws }: Word) => kind === "act" && draws.thing !== undefined;
/** Tools of a trade make room for what is named beside them. */
const orderOf = (word: Word, words: readonly Word[]) =>
  words.some(({ text, what }) => what === word && /^[提拎拿抱捧举端握]/.test(text))
    ? -2
    : word.kind === "person" || word.draws.pose === "sing"
      ? 1
      : isInUse(word)
        ? -1
        : 0;

interface Named {
  thing: ThingName;
  /** It is where they are, and not with them. */
  isThere: boolean;
  count: number;
  inside?: ThingName;
}

/** Who feeds hens has none in their arms, and an umbrella that someone makes stands before them. */
const isApart = (act: PoseName | undefined, thing: ThingName) =>
  (/feed|squat/.test(act ?? "") && thing.startsWith("beast")) ||
  (act === "craft" && thing === "umbrella");

/** A chair is carried by whoever gives it away or brings it. */
const isBrought = (thing: ThingName, words: readonly Word[]) =>
  /🪑/u.test(thing) &&
  words.some(
    ({ what, draws: { pose = "" } }) => what?.draws.thing === thing && /give|carry|show/.test(pose),
  );

const canHold = ({ thing, isThere }: Named) => !isThere && !isBig(thing) && !heavy.test(thing);
const heavy = /^(?:oven|espresso|cooker|blender|tower|rover|projector|sewer)$|[🔥🧱🖥🖨]/u;

/** What belongs to a place or a feast, or was put somewhere: "桌上摆着月饼和柚子". */
const isThere = (word: Word, words: readonly Word[]) =>
  word.kind === "place" ||
  (word.kind !== "act" && /[摊铺店]$/.test(word.of?.text ?? "")) ||
  (word.kind === "occasion" && words.some(({ kind }) => kind === "food")) ||
  // A hedgehog that is told of walks by itself.
  (word.kind === "animal" && /subject|for/.test(word.part)) ||
  (words.some(
    ({ text, at }) =>
      /^(?:摆|挂|放[着在满]?$|(?:桌子?|餐桌|茶几|柜台|地)上$)/.test(text) &&
      at < word.at &&
      word.at - at < 8,
  ) &&
    !words.some(({ what, draws }) => what === word && draws.pose));

const isRidden = ({ kind, draws: { thing } }: Word) =>
  kind === "thing" && thing !== undefined && isVehicle(thing);

/** What can be held of what grows. */
const bunches = [
  ["花", "bouquet"],
  ["竹", "bamboo"],
] as const;

function thingsIn(words: readonly Word[], sits: boolean): Named[] {
  const isPhoned = words.some(({ kind, draws }) => kind === "thing" && draws.thing === "phone");
  return (
    words
      // Whoever takes pictures with a phone needs no other one, and no camera.
      // "刚煮好的汤圆" need no pot.
      .filter(({ kind, by }) => kind !== "act" || by?.kind !== "food")
      // Who pumps up a bicycle needs no car, though tyres are mostly those of cars.
      .filter(({ kind, draws }) => draws.thing !== "car" || kind !== "act" || !words.some(isRidden))
      // Whoever does something, or has something else, leaves the other tools of their trade.
      .filter(
        ({ kind }) =>
          kind !== "person" ||
          !words.some((word) => isInUse(word) || (word.kind === "act" && word.what?.draws.thing)),
      )
      .filter((word) => !(isPhoned && /phone|[📷]/u.test(word.draws.thing ?? "") && isInUse(word)))
      // On Father's Day nobody has to have a present who does something else.
      .filter(
        ({ kind }) =>
          kind !== "occasion" ||
          !words.some((word) => word.draws.pose || (word.kind === "thing" && word.draws.thing)),
      )
      // Who delivers has the bag that they are told to have, and no parcel.
      .filter(
        ({ kind, draws }) =>
          kind !== "act" ||
          draws.thing !== "toy 📦" ||
          draws.pose !== undefined ||
          !words.some(({ what }) => what?.draws.thing),
      )
      .toSorted((one, other) => orderOf(one, words) - orderOf(other, words))
      .flatMap((word) => {
        // Who sells flowers has some.
        const isTheirs = words.some(({ what, draws }) => what === word && !draws.isPlain);
        const bunch = isTheirs
          ? bunches.find(([sign]) => word.text.includes(sign))?.[1]
          : undefined;
        const isCup = words.some(({ what, text }) => what === word && /^[捧端喝握]/.test(text));
        const { thing: named = bunch } = word.draws;
        const own = named === "tea" && isCup ? "toy 🍵" : named;
        const isFull = words.some(({ isHeap }) => isHeap);
        if (isFull && own === "toy 🧺") return [];
        const thing = word.isHeap ? "basket" : own;
        // Whoever sits has a seat, and what is worn isn't held.
        return thing &&
          (!/earrings|bangle|🎧/u.test(thing) || isFetched(word, words)) &&
          !isOnFeet(word, words) &&
          !(sits && /[🪑🪨]/u.test(thing))
          ? [
              {
                thing,
                isThere: isThere(word, words),
                ...(word.isHeap && { inside: own }),
                count: word.isHeap ? 1 : heapsOf(thing, Math.min(3, word.count)),
              },
            ]
          : [];
      })
  );
}

/** An animal brings it, and nobody wears it. */
const isFetched = (word: Word, words: readonly Word[]) =>
  words.some(({ what, by }) => what === word && by?.kind === "animal");

/** One of each comes before more of them. */
export const oneOfEach = <Name>(all: readonly Name[]) => [
  ...new Set(all),
  ...all.filter((name, index) => all.indexOf(name) < index),
];

/** In the basket of a bicycle, or an animal beside it. */
const isWithRider = (word: Word) => isAt("basket")(word) || word.draws.thing?.startsWith("beast");

const isAside = ({ spot = "", draws }: Word) =>
  draws.thing && /(?:[旁边]|地[上下]|脚下)$/.test(spot);

export const isSeated = ({ pose = "rest", legs }: Partial<Doing>) =>
  /^(?:sit|meditate|lounge)$/.test(legs ?? "") ||
  /seat|ground|rug/.test((poses[pose](0) as Pose).on ?? "");

/** Whether all of someone has to be seen to tell what they do. */
export function isSeenWhole(name: PoseName): boolean {
  const { on, at, brings, grip, feet }: Pose = poses[name](0);
  return (
    Boolean(on || at === "table" || brings || /long|rope|foot|rod|push|ground/.test(grip ?? "")) ||
    /^(?:join|dance|squat|tie|chop)$/.test(name) ||
    feet.some(([x, y, z]) => x > 1.2 || y > 0.4 || Math.abs(z) > 1)
  );
}

/** How someone could stand who does nothing, has nothing and nobody beside them. */
export function idle({ age, costume }: Person, isWhole: boolean, random: Random): PoseName {
  if (/hanfu|fairy/.test(costume))
    return random.pick(isWhole ? ["clasp", "wave", "show"] : ["rest", "clasp"]);
  if (isWhole) return random.pick(["walk", "hip", "wave"]);
  return random.pick(age === "man" ? ["crossed", "hip"] : ["hip", "wave", "think"]);
}
