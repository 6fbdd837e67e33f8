import type { Given } from "../../../texts/draft";
import { phrasesIn } from "./phrases";

/** Old Chinese knows no "了", one word for "very", and says "the mother" for one's own. */
const plain = (text: string) =>
  text
    .replace(/[了啊呢吧呀啦]|^请?帮?我?把?翻译成文言文[：:]?/g, "")
    .replace(
      /我的?(?=[妈爸奶爷弟妹哥姐]|老[公婆板师妈爸]|外[婆公]|[儿女][子儿]|孩子|(?:[男女]|好)?朋友|同[学事]|室友|领导|房东)/g,
      "",
    )
    .replace(/非常|特别|十分|[太真好](?=[累困饿渴冷热难想烦忙穷贵吵大小香美])/g, "很")
    .replace(/(?<!很)([累困饿冷热忙烦])[死极坏]$/, "很$1");

const say = phrasesIn("classical.txt", plain);
const marks = /[，。！？；,.!?\s]+|(?=但是|可是|不过|所以|结果|然后|于是|就是)/;

/** Nothing where a clause has a word that old Chinese isn't known for. */
export function toClassical(text: string): Given | undefined {
  const clauses = text.split(marks).filter(Boolean);
  const old = clauses.map((clause) => say(clause, 0));
  if (clauses.length === 0 || old.includes(undefined)) return undefined;
  return { 文言: [old.join("，")], 对照: clauses.map((clause, at) => `${clause} → ${old[at]}`) };
}
