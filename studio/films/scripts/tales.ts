import { isAmongElders, readWish } from "../../words/readWish";

/** In tales about bears a "熊妈妈" is one of them. */
const withParents = (script: string) =>
  script.replace(/(\p{Script=Han})(?:妈妈|爸爸|奶奶|爷爷)/gu, (same, kind: string) =>
    script.split(kind).length > 2 && readWish(`大${kind}`).head?.kind === "animal"
      ? `大${kind}`
      : same,
  );

/** Where only animals are told of, she is one of them: "兔妈妈抱住了她". */
export function inTale(wish: string): string {
  const script = withParents(wish);
  const { words } = readWish(script);
  const isPeopled = words.some(
    ({ kind, part, text, draws }) =>
      kind === "person" && part !== "of" && !draws.animal && !/^[他她]/.test(text),
  );
  const isTale = !isPeopled && words.some(({ draws }) => draws.animal);
  return isTale ? script.replace(/“[^”]*”|[他她]/g, (sign) => (sign[1] ? sign : "它")) : script;
}

const amongChildren = /小朋友|小伙伴|小学|幼儿园|儿童|作业|考试|书包|[上放]学/;

/** So a boy is as old as a girl whom he may marry. */
const amongGrown = /女孩|女生|姑娘|女友|女朋友|大学|\d岁/;

/** Among children a "男孩" is one of them. */
export const withChildren = (script: string) =>
  script.replace(/(?<!小)[男女]孩/g, (who) => {
    const isAmongThem = amongChildren.test(script) || isAmongElders(script);
    return isAmongThem || (who === "男孩" && !amongGrown.test(script)) ? `小${who}` : who;
  });
