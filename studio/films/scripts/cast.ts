import { type Brief, readBrief } from "../../picture/brief";
import { namesSubject, roleIn, studioWords } from "../../picture/promptWords";
import { find, hours, nobody, places, wear } from "../../picture/words";

const changes = /换[上成]|变成|变为|化作|化成|穿上/;
/** Words for what can be seen without anyone in it. */
const wide = /远景|全景|整[条座片间]|天空|画面/;

/** What people wear where nothing is said of it. */
const old = /仙|古[代装风]|宫|江湖|朝廷|将军|公主|王[爷妃]|皇|剑客|书生|玉簪/;
const clothes = ["毛衣", "衬衫", "风衣", "卫衣", "T恤", "休闲西装"];

/**
 * Gives each part of a script its picture. People, animals and things stay the same from one to the next,
 * and so do place and hour until others are named. `lead` is the picture that the film begins with.
 */
export function createCast(seed: number, scene: string, lead?: Brief) {
  // Goods are shown in a studio; stories about them play elsewhere.
  const hasPlace = lead && lead.subject.kind !== "thing";
  const home = hasPlace ? lead : readBrief(studioWords(scene, nobody), lead?.seed ?? seed);
  const earlier: { brief: Brief; role?: string }[] = lead ? [{ brief: lead }] : [];

  function picture(text: string, role: string | undefined): Brief {
    const before = earlier.at(-1)?.brief;
    if (!namesSubject(text) && before) {
      const isView = find(text, places) !== undefined && wide.test(text);
      if (!isView) return before;
    }
    const words = studioWords(text, nobody);
    const usual = old.test(scene) ? "汉服" : clothes[(seed + earlier.length) % clothes.length];
    const isDressed = !namesSubject(text) || find(words, wear) !== undefined;
    const found = readBrief(isDressed ? words : `${words} ${usual}`, home.seed);
    const known = earlier.find(
      (other) => isSame(other.brief, found) && mayBe(role, other.role),
    )?.brief;
    const place = before && before !== lead ? before : home;
    // "女将军" stands for a helmet and for snow, but not for this place.
    const told = role ? words.replace(role, "") : words;
    return {
      ...(known && !changes.test(text) ? playedBy(known, found) : found),
      setting: find(told, places) ? found.setting : place.setting,
      mood: find(told, hours) ? found.mood : place.mood,
      side: place.side,
    };
  }

  return (text: string): Brief => {
    const role = roleIn(text);
    const brief = picture(text, role);
    earlier.push({ brief, role });
    return brief;
  };
}

/** "她" may be the general of the shot before, but a guard isn't the one whom he stops. */
const mayBe = (role = "女", other = role) => /^[男女]$/.test(role) || role === other;

const playedBy = ({ subject: known, colours }: Brief, scene: Brief): Brief => {
  const { subject } = scene;
  const isPerson = subject.kind === "person" && known.kind === "person";
  return { ...scene, colours, subject: isPerson ? { ...subject, person: known.person } : subject };
};

/** Whether two pictures show the same one: of each age, kind of animal or thing there is one in a film. */
function isSame({ subject: one }: Brief, { subject: other }: Brief): boolean {
  if (one.kind === "person" && other.kind === "person") return one.person.age === other.person.age;
  if (one.kind === "animal" && other.kind === "animal") return one.animal === other.animal;
  return one.kind === "thing" && other.kind === "thing" && one.thing === other.thing;
}
