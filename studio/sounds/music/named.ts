import type { InstrumentName } from "./instruments";
import type { Style } from "./styles";

/** What people call instruments. */
const names: Partial<Record<InstrumentName | "drum", string>> = {
  piano: "钢琴",
  electricPiano: "电钢琴 电子琴",
  guitar: "吉他 木吉他 尤克里里",
  electricGuitar: "电吉他",
  guzheng: "古筝",
  guqin: "古琴",
  pipa: "琵琶 三弦 柳琴 阮",
  harp: "竖琴 箜篌",
  accordion: "手风琴 口琴",
  organ: "风琴 管风琴",
  musicBox: "八音盒 音乐盒",
  marimba: "木琴 马林巴",
  synth: "合成器",
  violin: "小提琴",
  cello: "大提琴",
  strings: "弦乐",
  erhu: "二胡 马头琴",
  flute: "笛 箫 笛子 竹笛 长笛 葫芦丝 尺八",
  suona: "唢呐",
  saxophone: "萨克斯 单簧管",
  brass: "小号 长号 圆号 铜管",
  bell: "风铃 编钟 铃铛",
  drum: "鼓 打击乐",
};
const instruments = new Map(
  Object.entries(names).flatMap(([instrument, words]) =>
    words.split(" ").map((word) => [word, instrument as keyof typeof names]),
  ),
);
/** The longest name counts: a 电钢琴 is no 钢琴. */
const anyName = new RegExp(
  [...instruments.keys()].sort((one, other) => other.length - one.length).join("|"),
  "g",
);

/** These have one voice, and leave the chords to others. */
const singing = new Set("violin cello strings erhu flute suona saxophone brass bell".split(" "));

/** Who asks for one instrument alone wants no band. */
const alone = /独奏|[纯只仅](?!音乐)|\bsolo\b/i;
const denied = /(?:不要|没有|不带|别用|无)[^，。\n]{0,4}$/;

/** Gives the parts of a piece to the instruments that its wish names. */
export function withNamed(style: Style, wish: string): Style {
  const all = [...wish.matchAll(anyName)].map(({ 0: name, index }) => ({
    instrument: instruments.get(name)!,
    isWanted: !denied.test(wish.slice(0, index)),
  }));
  const named = [...new Set(all.flatMap((one) => (one.isWanted ? one.instrument : [])))];
  const { drums = beaten, ...quiet } = style;
  const isBeaten = all.find(({ instrument }) => instrument === "drum")?.isWanted;
  const band = isBeaten === undefined ? style : isBeaten ? { ...quiet, drums } : quiet;
  const players = named.filter((one) => one !== "drum");
  const leads = players.filter((one) => singing.has(one));
  const chords = players.filter((one) => !singing.has(one));
  const [lead = chords[0], answer = chords[leads.length > 0 ? 0 : 1] ?? lead] = leads;
  if (!lead || !answer) return band;
  const [harmony, pattern] = style.harmony;
  if (!alone.test(wish)) return { ...band, lead, answer, harmony: [chords[0] ?? harmony, pattern] };
  const { carpet: _, bass: __, ...few } = isBeaten ? band : quiet;
  return { ...few, lead, answer, harmony: [chords[0] ?? lead, chords[0] ? pattern : "."] };
}

const beaten = { boom: "x.....x.x.......", tom: "....x.......x.xx" };
