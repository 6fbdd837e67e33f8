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
  erhu: "二胡",
  horseFiddle: "马头琴",
  flute: "笛 笛子 竹笛 长笛",
  xiao: "箫 洞箫 尺八",
  reedPipe: "葫芦丝 巴乌 单簧管 黑管",
  suona: "唢呐",
  saxophone: "萨克斯",
  brass: "小号 长号 圆号 铜管",
  bell: "风铃 编钟 铃铛",
  drum: "鼓 打击乐",
};
const instruments = new Map(
  Object.entries(names).flatMap(([instrument, words]) =>
    words.split(" ").map((word) => [word, instrument as keyof typeof names]),
  ),
);
/** Instruments that sound like none of these. */
const absent =
  "扬琴 月琴 班卓琴 曼陀林 冬不拉 热瓦普 京胡 板胡 高胡 陶笛 笙 埙 双簧管 巴松 风笛 手碟 三角铁 口哨".split(
    " ",
  );
/** The longest name counts: a 电钢琴 is no 钢琴. Music that is 鼓舞人心 needs no drum. */
const anyName = new RegExp(
  `(?:${[...instruments.keys(), ...absent].sort((one, other) => other.length - one.length).join("|")})(?!(?<=鼓)[舞励掌起])`,
  "g",
);

/** An instrument that a wish names and that nobody here can play. */
export const unplayedIn = (wish: string): string | undefined =>
  [...wish.matchAll(anyName)].find(
    ({ 0: name, index }) => absent.includes(name) && !denied.test(wish.slice(0, index)),
  )?.[0];

/** These have one voice, and leave the chords to others. */
const singing = new Set(
  "violin cello strings erhu horseFiddle flute xiao reedPipe suona saxophone brass bell".split(" "),
);

/** Who asks for one instrument alone wants no band. */
const alone = /独奏|[纯只仅](?!音乐)|\bsolo\b/i;
const denied = /(?:不要|没有|不带|别用|无)[^，。\n]{0,4}$/;

/** Gives the parts of a piece to the instruments that its wish names. */
export function withNamed(style: Style, wish: string): Style {
  const all = [...wish.matchAll(anyName)].flatMap(({ 0: name, index }) => {
    const instrument = instruments.get(name);
    return instrument ? { instrument, isWanted: !denied.test(wish.slice(0, index)) } : [];
  });
  const named = [...new Set(all.flatMap((one) => (one.isWanted ? one.instrument : [])))];
  const { drums = beaten, ...quiet } = style;
  const isBeaten = all.find(({ instrument }) => instrument === "drum")?.isWanted;
  const band = isBeaten === undefined ? style : isBeaten ? { ...quiet, drums } : quiet;
  const players = named.filter((one) => one !== "drum");
  const leads = players.filter((one) => singing.has(one));
  const chords = players.filter((one) => !singing.has(one));
  const [lead = chords[0], answer = chords[leads.length > 0 ? 0 : 1] ?? lead] = leads;
  if (!lead || !answer) return isBeaten ? { ...band, named: "drums" } : band;
  const [harmony, pattern] = style.harmony;
  const parts = { lead, answer, named: "lead" } as const;
  if (!alone.test(wish)) return { ...band, ...parts, harmony: [chords[0] ?? harmony, pattern] };
  const { carpet: _, bass: __, ...few } = isBeaten ? band : quiet;
  return { ...few, ...parts, harmony: [chords[0] ?? lead, chords[0] ? pattern : "."] };
}

const beaten = { boom: "x.....x.x.......", tom: "....x.......x.xx" };
