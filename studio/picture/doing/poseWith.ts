import type { PoseName } from "../../figures/poses";
import { indoors } from "../../places/indoors";
import { type Grip, holdOf } from "../../things/holding";
import { isBig, type ThingName } from "../../things/things";
import type { Word } from "../../words/readWish";
import { drawn } from "../../words/seen";
import { meaningOf } from "../../words/vocabulary";
import { isRidden } from "./belongings";
import { carryingIn } from "./carrying";

/** What people do with a thing that has a use of its own. */
// biome-ignore format: a short table
const habits: Partial<Record<ThingName, PoseName>> = { laptop: "type", rod: "fish", cane: "lean", pole: "show", dumbbell: "lift", bouquet: "carry", sunflowers: "carry", daisies: "carry", tulips: "carry", "toy 🥁": "drum", "toy 🪁": "wave", "toy 🎈": "wave",
  "toy 🥂": "toast", "toy 🏆": "toast", "toy 🎤": "sing", "toy 🔭": "shoot", "toy 🛹": "board",
};

/** How someone is who only has a thing. */
// biome-ignore format: a short table
const postures: Record<Grip, PoseName> = { fist: "show", top: "show", both: "carry", table: "carry", hang: "dangle", tip: "water", lap: "bow", palm: "bounce", shoulder: "heave", drag: "drag", long: "sweep", strap: "strum",
  chin: "fiddle", lips: "lips", ear: "call", mouth: "blow", open: "read", oar: "row", back: "wear", yoke: "yoke", blade: "guard",
  rod: "fish", neck: "rest", rope: "skip", push: "push", foot: "kick", ground: "plant", keys: "play",
};

/** Someone may do this and something else that says more. */
export const vague = /^(?:lie|away|stretch|upward|walk|show|bite|chat|speak|sing|aside|lowered)$/;

/** What someone is told to do, and with what. */
interface Acting {
  act?: PoseName | undefined;
  holds?: ThingName | undefined;
  grip?: Grip | undefined;
  isAlone: boolean;
  /** Something is done for somebody: "给新娘化妆". */
  isFor: boolean;
  words: readonly Word[];
}

type Look = PoseName | ((acting: Acting) => PoseName | undefined);

const held = ({ grip }: Acting) => grip && postures[grip];

/** What is pulled, dug out or picked is still on the ground, but for what hangs above it. */
const isRooted = ({ text, what }: Word) =>
  what?.draws.thing !== undefined &&
  ((/^[拔挖刨]/.test(text) && /^(?:food|plant)$/.test(what.kind ?? "")) ||
    (/^[摘采]/.test(text) && what.kind === "food" && !/[🍇🍌🥥🥝]/u.test(what.draws.thing)));

const isOnTree = ({ text, what }: Word) =>
  /^[摘采]/.test(text) && meaningOf(`${what?.text}树`)?.draws.thing === "fruitTree";

const isUnderSky = ({ kind, part, draws: { setting } }: Word) =>
  kind === "place" && part === "where" && setting !== undefined && !(setting in indoors);

const isGift = ({ text, whom, what, draws: { pose } }: Word) =>
  whom !== undefined &&
  what?.draws.thing !== undefined &&
  (/^(?:show|carry|dine)$/.test(pose ?? "") || /^(?:[买带留挑选取送端]|准备)/.test(text));

const isSmallThing = (name?: ThingName) => name !== undefined && !isBig(name);

/** What is written there stands upright. */
const isOnWall = ({ text, part }: Word) =>
  /where|object/.test(part) && /^(?:[黑白]板|墙)/.test(text);

const isTeaching = ({ kind, text }: Word) => kind === "act" && /^(?:教|辅导|指导)/.test(text);

const isForFaces = (thing = "") => /^(?:cream|serum|lipstick)$/.test(thing);

const isDressing = ({ text }: Word) => /^试?[穿戴系围披](?!着)/.test(text);

/** The same act looks different with a bowl than with an apple, alone, or for somebody: the first that fits counts. */
const looks: readonly (readonly [Look, (acting: Acting) => boolean | undefined])[] = [
  // "背着吉他" tells of no music.
  [
    "sling",
    ({ act, grip, holds, words }) =>
      (/strap|chin/.test(grip ?? "") || holds === "toy 🧺") &&
      (!act || vague.test(act)) &&
      words.some(({ text, what }) => /^背着?$/.test(text) && what?.draws.thing === holds),
  ],
  [
    "heave",
    ({ holds, words }) =>
      holds && words.some(({ text, what }) => /^扛/.test(text) && what?.kind !== "person"),
  ],
  ["chalk", ({ act = "", words }) => /write|paint/.test(act) && words.some(isOnWall)],
  ["lead", ({ holds }) => holds === "leash"],
  ["repair", ({ holds, words }) => holds === "toy 🔧" && words.some(isRidden)],
  // What is small is mended on a table.
  [
    "mend",
    ({ holds, words }) =>
      holds === "toy 🔧" &&
      words.some(({ draws, what }) => draws.thing === holds && isSmallThing(what?.draws.thing)),
  ],
  [held, ({ act, grip }) => act === "sing" && grip && grip !== "fist"],
  // "喂宝宝吃饭" is done to a person, "喂鸡" on the ground.
  [
    "spoon",
    ({ words }) =>
      words.some(({ draws, what }) => draws.pose === "feed" && what?.kind === "person"),
  ],
  // Alone they only have it.
  [held, ({ act, isAlone, words }) => act === "give" && isAlone && !words.some(({ whom }) => whom)],
  ["shave", ({ act, isFor, holds }) => isFor && (act === "lips" || (!act && isForFaces(holds)))],
  ["treat", ({ act, isFor, holds = "" }) => !act && isFor && /[🌡📏🩺💉🩹]/u.test(holds)],
  // "给泰迪剪毛", "给小猫打针"
  [
    "groom",
    ({ act, grip = "", words }) =>
      (/comb|treat/.test(act ?? "") || (!act && /fist|top/.test(grip))) &&
      words.some(({ kind, part }) => kind === "animal" && part === "for"),
  ],
  ["serve", ({ act, isFor }) => act === "pour" && isFor],
  ["aim", ({ act, isFor }) => act === "shoot" && isFor],
  // "教儿子写字", "陪女儿写作业"
  ["guide", ({ act, isAlone, words }) => act === "write" && !isAlone && words.some(isTeaching)],
  ["footbath", ({ act, isFor }) => act === "soak" && isFor],
  [
    "feel",
    ({ act, words }) => act === "pat" && words.some(({ draws }) => draws.shape === "expecting"),
  ],
  // "给女儿擦眼泪"
  ["pat", ({ act = "", isFor }) => /^(?:cover|dab)$/.test(act) && isFor],
  ["pick", ({ words }) => words.some(isOnTree)],
  ["plant", ({ act, words }) => /^(?:squat|show)$/.test(act ?? "show") && words.some(isRooted)],
  [
    "join",
    ({ act, words }) =>
      act === "give" &&
      words.some(({ text, what }) => text.startsWith("送") && what?.kind === "person"),
  ],
  // A ring is put on a hand.
  [
    ({ holds = "" }) => (/[💍⌚]|bangle/u.test(holds) ? "give" : "rub"),
    ({ act, isFor, words }) => !act && isFor && words.some(isDressing),
  ],
  // "给孙子买糖葫芦" and "给客人端来一碗面" end in somebody else's hands.
  [
    "give",
    ({ act = "show", words }) => /^(?:show|carry|dine|speak)$/.test(act) && words.some(isGift),
  ],
  // What is long would be before their eyes.
  [
    "show",
    ({ act, grip, holds }) =>
      act === "bite" && grip === "fist" && holds && holdOf(holds).size > 0.7,
  ],
  // On the steps of a house there is no table.
  ["carry", ({ act, grip, words }) => act === "bite" && grip === "table" && words.some(isUnderSky)],
  ["dine", ({ act, grip }) => act === "bite" && grip === "table"],
  // What takes both hands leaves none to speak with.
  ["carry", ({ act, grip }) => act === "speak" && grip === "both"],
  [({ holds }) => (holds ? "show" : "speak"), ({ act, isAlone }) => act === "chat" && isAlone],
  ["chat", ({ act, isAlone }) => act === "speak" && !isAlone],
  [
    "meet",
    ({ act, words }) =>
      act === "chat" && /cafe|restaurant|kitchen|office/.test(drawn(words, "room") ?? ""),
  ],
  ["lift", ({ act, holds = "" }) => act === "leap" && /[🏀🏐⚽]/u.test(holds)],
  [({ act }) => act, ({ act, holds }) => act && act !== "show" && !(act === "hug" && holds)],
  [({ holds }) => holds && habits[holds], ({ holds }) => holds && holds in habits],
  [held, ({ grip }) => grip !== undefined],
];

/** How someone looks who does that with what they have. */
export function poseWith(
  act: PoseName | undefined,
  holds: ThingName | undefined,
  isAlone: boolean,
  words: readonly Word[],
): PoseName | undefined {
  const carrying = carryingIn(words);
  // There is nothing that carries them.
  if (carrying || /^(?:ride|drive|row)$/.test(act ?? "")) return carrying;
  const grip = holds && holdOf(holds).grip;
  const isFor = words.some(({ kind, part }) => kind === "person" && part === "for");
  const acting = { act, holds, grip, isAlone, isFor, words };
  const [look = act] = looks.find(([, fits]) => fits(acting)) ?? [];
  return typeof look === "function" ? look(acting) : look;
}
