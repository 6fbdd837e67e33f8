import type { Role, Telling, Word } from "../../../../studio/studio";

type Age = Role["age"];

/** What people look like, but for their clothes, in words that the user reads and the painter knows. */
const looks: Record<Exclude<Age, "animal">, string> = {
  woman: "年轻女子，长发",
  man: "年轻男子，短发",
  girl: "小女孩，双马尾",
  boy: "小男孩，短发",
  grandmother: "白发老奶奶",
  grandfather: "白发老爷爷",
};

const women = new Set<Age>(["woman", "girl", "grandmother"]);
export const genderOf = ({ age }: Role) =>
  age === "animal" ? "动物" : women.has(age) ? "女" : "男";

const clothes = {
  old: {
    男: ["深青色汉服", "白色汉服", "墨蓝色汉服"],
    女: ["浅粉色汉服", "浅绿色汉服", "红色汉服"],
  },
  new: {
    男: ["深蓝色大衣", "灰色毛衣", "白色衬衫", "绿色卫衣"],
    女: ["红色毛衣", "米色大衣", "蓝色连衣裙", "黄色毛衣"],
  },
};

/** What a part of a story says that someone wears: "红色的连衣裙", or "白色的" of a fox. */
export function clothesIn(
  { words }: Telling,
  role: Role,
  [first]: readonly Role[],
): string | undefined {
  if (role.age === "animal") {
    const fur = words.find(({ kind, of }) => kind === "colour" && of?.text === role.word.text);
    return fur && `${fur.text.replace(/色的?$/, "")}色的`;
  }
  // "她穿着婚纱" tells of whom the part began with.
  const pronoun = role === first && { 女: "她", 男: "他", 动物: "它" }[genderOf(role)];
  const worn = words.find(
    (word) =>
      word.kind === "clothing" &&
      word.draws.costume &&
      [role.name, pronoun].includes(nearest(words, word)?.text ?? ""),
  );
  const colour = words.find(({ kind, of }) => kind === "colour" && of === worn);
  return worn && `${colour?.text ?? ""}${worn.text}`;
}

const nearest = (words: readonly Word[], { at }: Word) =>
  words
    .filter(({ kind }) => kind === "person")
    .sort((one, other) => Math.abs(one.at - at) - Math.abs(other.at - at))[0];

/** Who is told of as a general or a nurse looks it; of the others each wears something of their own. */
export function lookOf(role: Role, index: number, isOld: boolean, worn?: string): string {
  const { name, age, word } = role;
  // An animal that has no colour of its own would change it from picture to picture.
  if (age === "animal") {
    const [own] = /[白黑灰黄]/.exec(word.text) ?? [];
    const [, wild = ""] = wildFurs.find(([sign]) => sign.test(word.text)) ?? [];
    const usual = /[猫狗兔]$/.test(word.text) ? furs[index % furs.length] : wild;
    return `${worn ?? (own ? `${own}色的` : usual)}${word.text}`;
  }
  const gender = women.has(age) ? "女" : "男";
  const wardrobe = clothes[isOld ? "old" : "new"][gender];
  const usual = word.draws.costume ? costumes[word.draws.costume] : undefined;
  const look = middleAged.test(name) ? looks[age].replace("年轻", "中年") : looks[age];
  return `${look}，${worn ?? usual ?? wardrobe[index % wardrobe.length]}`;
}

/** Nobody's father is a youth. */
const middleAged = /^老|^(?:父亲|母亲|爸爸?|妈妈?|[叔婶]+|阿姨|师傅|岳[父母]|婆婆|公公)$/;

const furs = ["白色的", "灰色的", "黄色的"];
const wildFurs: [sign: RegExp, fur: string][] = [
  [/(?<!极)熊$|松鼠$/, "棕色的"],
  [/狐狸?$/, "橘色的"],
];

const costumes: Partial<Record<NonNullable<Word["draws"]["costume"]>, string>> = {
  armour: "铠甲",
  doctor: "白大褂",
  fairy: "白色汉服",
  gown: "婚纱",
  hanfu: "汉服",
  hoodie: "卫衣",
  shirt: "白色衬衫",
  suit: "西装",
};
