import type { Pet } from "../animals/pets";
import type { CostumeName } from "../clothes/costumes";
import type { HairStyle } from "../figures/hair";
import type { Age, Person } from "../figures/person";
import type { PoseName } from "../figures/poses";
import type { Random } from "../renderer/random";
import type { ThingName } from "../things/things";
import type { Shot, Subject } from "./brief";
import { scheme } from "./schemes";
import {
  ages,
  animalsIn,
  bearings,
  cuts,
  dyeIn,
  find,
  goods,
  groups,
  hats,
  nobody,
  outfits,
  places,
  rooms,
  shots,
  wear,
  withoutDye,
} from "./words";

const hairOf: Record<Age, readonly HairStyle[]> = {
  woman: ["long", "waves", "bangs", "bob", "ponytail", "bun", "curls"],
  man: ["short", "swept", "bowl"],
  girl: ["twins", "bob", "bangs", "ponytail"],
  boy: ["bowl", "short"],
  grandmother: ["bun", "bob"],
  grandfather: ["swept", "short"],
};
/** What a hat can be worn on. */
const flatHair: Record<Age, readonly HairStyle[]> = {
  woman: ["braids", "long", "braids", "bangs"],
  man: ["short"],
  girl: ["braids", "bangs"],
  boy: ["bowl"],
  grandmother: ["bob"],
  grandfather: ["short"],
};
const oldHair: Record<Age, readonly HairStyle[]> = {
  woman: ["court", "maiden", "bun"],
  man: ["topknot"],
  girl: ["twins"],
  boy: ["twins"],
  grandmother: ["bun"],
  grandfather: ["topknot"],
};

/** People come first; without one the words may name an animal, a product, a room or a view. */
export function chooseSubject(text: string, random: Random): Subject {
  const age = find(text, groups)?.[0] ?? find(text, ages);
  const costume = find(text, wear);
  const thing = find(text, goods);
  if (!age) {
    const [animal, other] = animalsIn(text);
    const friend = other ?? (text.includes("两只") ? animal : undefined);
    if (animal) return choosePet(text, { animal, ...(friend && { friend }) }, thing);
    if (/风景|景色|夜景|壁纸/.test(text)) return { kind: "view" };
    if (costume && /服装|平铺|上衣|裤|单品|衣服/.test(text)) return { kind: "garment", costume };
    if (thing) return { kind: "thing", thing };
    const isEmpty = text.includes(nobody);
    const room = (isEmpty || !costume) && find(text, rooms);
    if (room) return { kind: "room", room };
    if (isEmpty || (!costume && find(text, places))) return { kind: "view" };
  }
  return choosePerson(text, random, age ?? (random.chance(0.65) ? "woman" : "man"), costume, thing);
}

function choosePet(text: string, pet: Pet, beside: ThingName | undefined): Subject {
  const hat = find(text, hats),
    outfit = find(text, outfits),
    shot = find(text, shots);
  return {
    kind: "animal",
    ...pet,
    ...(hat && { hat }),
    ...(outfit && { outfit }),
    ...(beside && { beside }),
    ...(shot && { shot }),
  };
}

function choosePerson(
  text: string,
  random: Random,
  age: Age,
  named: CostumeName | undefined,
  thing: ThingName | undefined,
): Subject {
  const [, ...others] = find(text, groups) ?? [age];
  const isGroup = others.length > 0;
  const [pet] = thing || isGroup ? [] : animalsIn(text);
  const worn = named ?? (isGroup ? random.pick<CostumeName>(["knit", "coat", "tee"]) : undefined);
  const person = dressUp(text, random, age, worn);
  const isAlone = !thing && !isGroup && !pet;
  const shot =
    find(text, shots) ??
    (thing === "umbrella"
      ? "full"
      : isAlone
        ? random.pick<Shot>(["close", "close", "half", "full"])
        : "half");
  // Whoever has both hands free, and room for them, does something with them.
  const isFree = isAlone && shot !== "close";
  const pose =
    find(text, bearings) ??
    (isFree ? random.pick(stances(text, person, shot)) : thing ? "show" : "rest");
  const isGlad = thing || isGroup || age === "girl" || age === "boy";
  const [least, most] = isGlad ? [0.75, 1] : [age === "man" ? 0.3 : 0.4, 0.85];
  const smile = random.between(least, most);
  return {
    kind: "person",
    shot,
    person,
    pose,
    expression: { smile, ...(thing === "microphone" && { open: 0.5 }) },
    ...(thing && { holds: thing }),
    ...(pet && { pet }),
    ...(isGroup && { beside: others.map((other) => dressUp(text, random, other, worn)) }),
  };
}

const forWomen = ["dress", "hanfu", "knit", "qipao", "coat", "tee"] as const;
const wardrobe: Record<Age, readonly CostumeName[]> = {
  woman: forWomen,
  man: ["suit", "coat", "hoodie", "knit", "tee"],
  girl: forWomen,
  boy: ["hoodie", "knit", "tee"],
  grandmother: forWomen,
  grandfather: ["suit", "coat", "knit"],
};

/** What men wear where the words name something for women. */
const forMen: Partial<Record<CostumeName, CostumeName>> = {
  fairy: "hanfu",
  dress: "suit",
  gown: "suit",
  qipao: "suit",
  sarong: "suit",
};

function dressUp(text: string, random: Random, age: Age, named: CostumeName | undefined): Person {
  const isMale = age === "man" || age === "boy" || age === "grandfather";
  const wanted = named ?? random.pick(wardrobe[age]);
  const costume = (isMale && forMen[wanted]) || wanted;
  const isOldDress = /hanfu|fairy|armour|cloak/.test(costume);
  const headwear = find(text, hats);
  const dye = dyeIn(text);
  const usual = random.pick((headwear ? flatHair : isOldDress ? oldHair : hairOf)[age]);
  return {
    age,
    costume,
    ...(headwear && { headwear }),
    strong: /肌肉|增肌|健美/.test(text),
    hair: (!isMale && !headwear && find(text, cuts)) || usual,
    ...(dye && { dye }),
    ...(text.includes("眼镜") && { glasses: true }),
    colours: scheme(random, withoutDye(text), costume),
    seed: Math.floor(random.next() * 1e6),
  };
}

/** How someone could stand who has nothing to show and nobody beside them. */
function stances(text: string, { age, costume }: Person, shot: Shot): readonly PoseName[] {
  if (/跳舞|舞蹈|热舞/.test(text)) return ["dance", "leap"];
  if (costume === "hanfu" || costume === "fairy")
    return shot === "full" ? ["clasp", "wave", "show"] : ["rest", "clasp"];
  if (shot === "full") return ["walk", "hip", "wave"];
  return age === "man" ? ["crossed", "hip"] : ["hip", "wave", "think"];
}
