import { readFileSync } from "node:fs";
import { join } from "node:path";
import { canSpeak, createPartReader, readWish } from "../../../studio/studio";
import { refuse } from "../../refusal";
import { toldPart } from "../../texts/instructions";
import { withFullMarks } from "../../texts/wish";
import { isHeaded, isListed } from "./sellingText";

/**
 * Most clauses of a selling text praise the goods, and some tell how to film it. What is said to any writer is left to
 * `toldPart`.
 */
const partsOf = createPartReader({
  marks: { said: "", seen: "~", order: "" },
  order: "order",
  quoted: ["said"],
  examples: readFileSync(join(__dirname, "directions.txt"), "utf8"),
  // Nothing is worse than an order that is read aloud.
  doubt: -1,
});

/** Each clause with its sign, and what most of it is there for: behind a heading all of them praise the goods. */
export function clausesIn(text: string) {
  const parts = partsOf(text);
  return [...text.matchAll(/[^，。；！？\n]+[，。；！？\s]*/g)].map(({ 0: told, index }) => {
    const own = parts.filter(({ at }) => at >= index && at < index + told.length);
    const [most] = own.sort((one, other) => other.text.length - one.text.length);
    const [row = ""] = text.slice(text.lastIndexOf("\n", index) + 1).split("\n");
    const isPoint = isListed(told) || isHeaded(row);
    return { told, role: most && !isPoint ? most.role : "said", isPoint };
  });
}

type Clause = ReturnType<typeof clausesIn>[number];

const withoutEnd = (text: string) => text.replace(/[，。；！？\s]+$/, "");

/** "我家的水饺，" of "帮我推广一下我家的水饺，": the rest is said to the writer. */
function withoutOrder({ told, role, isPoint }: Clause): string {
  if (role === "order") return "";
  const bare = withoutEnd(told);
  const own = isPoint || role === "seen" ? bare : toldPart(bare);
  return own && own + told.slice(bare.length);
}

/** How a shop wants its film; each is empty where it says nothing of it. */
export interface Directions {
  speaker: string;
  place: string;
  music: string;
}

/** "请一位年轻妈妈在厨房里介绍": who is to speak, with all that describes them, and where. */
function readOrder(order: string): Directions & { order: string; isOpen: boolean } {
  const person = readWish(order).words.find(({ kind }) => kind === "person");
  const end = person ? person.at + person.text.length : 0;
  const rest = order.slice(end);
  const place = readWish(rest).words.find(({ kind }) => kind === "place")?.text ?? "";
  const speaker = order.slice(0, end).replace(asking, "");
  const music = /音乐|配乐|[歌曲]|BGM/i.test(order) ? order : "";
  // Nobody is to stand elsewhere than they were told to, nor to hear what they didn't want.
  const isLost = /不要|不用|^别/.test(order) || (place === "" && /[在到]./.test(rest));
  return { order, speaker, place, music, isOpen: isLost || !(speaker || place || music) };
}
const asking = /^(?:主播|人物|模特)?[请找让由要是用]{0,2}(?:[一两]?[个位名])?/;

/** How those who make films tell what is seen from what is said. */
const ofScripts =
  /(?:场景|景别|画面|旁白|画外音|口播|台词|配音|字幕)[：:]|镜头?\s*[\d一二三四五六七八九十]|【[^】]{2,6}】|[说道喊问：][，：:]?[“"「]/;
const speakers = /(?:^|[\s。！？；，])([^\s，。：:]{1,6}?)[说喊]?[：:]/g;
export const isScript = (text: string) =>
  ofScripts.test(text) || [...text.matchAll(speakers)].some(([, name = ""]) => canSpeak(name));

/** What is said in a film, and how. What can't be followed is refused, and never read aloud. */
export function readDirections(written: string): Directions & { said: string; unsaid: string } {
  const text = isScript(written) ? written : withFullMarks(written);
  const clauses = isScript(text) ? [] : clausesIn(text);
  const said = withoutEnd(clauses.map(withoutOrder).join(""));
  // A text of nothing but orders would leave nothing to say.
  const unsaid = said ? clauses.filter((clause) => !withoutOrder(clause)) : [];
  const orders = unsaid.filter(({ role }) => role === "order");
  const all = orders.map(({ told }) => readOrder(withoutEnd(told)));
  const open = all.filter(({ isOpen }) => isOpen);
  if (open.length > 0) {
    const names = open.map(({ order }) => `「${order}」`).join("");
    refuse(400, `还做不到${names}，请去掉。可以写由谁来讲、在哪里讲、配什么样的音乐`);
  }
  const told = (name: keyof Directions) => all.map((one) => one[name]).find(Boolean) ?? "";
  return {
    said: said && said !== withoutEnd(text) ? said : written,
    unsaid: unsaid.map(({ told }) => withoutEnd(told)).join("，"),
    speaker: told("speaker"),
    place: told("place"),
    music: told("music"),
  };
}

/** What a voice can say of it: nobody reads out what is seen. */
export function praiseIn(written: string): string {
  const { said } = readDirections(written);
  if (isScript(said)) return said;
  const spoken = clausesIn(said).map((one) => (one.role === "seen" ? "" : withoutOrder(one)));
  return withoutEnd(spoken.join("")) || said;
}

/** The same as a script. */
export function staged(text: string): string {
  const { said, speaker, place, music } = readDirections(text);
  if (said === text) return text;
  const where = place && `${place}${speaker ? "，" : "。\n"}`;
  return `${music && `${music}。\n`}${where}${speaker ? `${speaker}说` : "旁白"}：“${said}”`;
}
