import type { Age } from "../figures/person";

const grown =
  /出嫁|嫁|结婚|婚[纱礼]|[上加下]班|工作|大学|工资|相亲|怀孕|孕|大肚子|[男女]朋?友|老[公婆]|媳妇|丈夫|妻子|对象|孩子|儿子|女儿|闺女|娃|老家|开车|货|店|公司|客户|打工/;
const isHers = /老公|丈夫|男朋?友|婆婆|闺蜜|嫁|孕|大肚子|我[^，。！？\n]{0,8}(?:裙|辫|口红|高跟鞋)/;
const isHusbands = /老婆|媳妇|妻子|女朋?友|岳[父母]|丈母娘/;
const isHis = /胡子|货车|送货|跑车|工地|兄弟/;
const elders = /爸|妈|爷|奶|外公|外婆|姥|老师/;
const atSchool = /我(?:今年|才)?[六七八九十]岁|上小学|幼儿园|[送接]我[上放]学/;

/** Who "我" is, by all that a text tells of them and theirs; `usual` is who they are if it tells nothing. */
export function selfIn(text: string, usual: "woman" | "man"): Age {
  // "我老婆怀孕了": her husband tells of it.
  const isWoman =
    !isHusbands.test(text) && (isHers.test(text) || (usual === "woman" && !isHis.test(text)));
  if (/老伴|孙[子女]|外孙/.test(text) && !/[爷奶姥]|外[公婆]/.test(text))
    return isHers.test(text) ? "grandmother" : "grandfather";
  const isChild = atSchool.test(text) || (elders.test(text) && !grown.test(text));
  if (isChild) return /裙|辫|粉[色红]/.test(text) ? "girl" : "boy";
  return isWoman ? "woman" : "man";
}
