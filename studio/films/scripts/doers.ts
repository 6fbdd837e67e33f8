import { isMale } from "../../figures/person";
import { createPeople, type Role } from "../../words/people";
import { isAmongElders, readWish } from "../../words/readWish";

const nobody = new Map();

/** "一双手掰开面包" is done by somebody, of whom one sees the hands. */
const hands = /(?<=^|[，。！？；\n])(?:用?(?:一[双只]|两只|双)|用)手(?![套表机链镯工指])/g;

/** Gives what only hands do to somebody: "掰开面包". */
export function withDoers(script: string): string {
  const told = script.replace(hands, "女生");
  const { words, deeds } = readWish(told, nobody);
  const isDone = deeds.some(({ who, act, what }) => !who && act.at === 0 && what);
  return isDone && !words.some(({ kind }) => /person|animal/.test(kind ?? ""))
    ? `女生${told}`
    : told;
}

/** Whom "他" means where that isn't somebody of this name. */
export const otherThan = (name: string | undefined, sign: string, roles: readonly Role[]) =>
  roles.findLast(
    (role) => role.name !== name && role.age !== "animal" && isMale(role.age) === (sign === "他"),
  )?.name ?? sign;

const answer = /(问[^“”]{0,4}：“[^”]*”[^\p{L}“”]*)([他她])(?=[^“”。！？]*：“)/gu;

/** Whoever asks doesn't answer: "妈妈问谁吃的，她指着狗说". */
export const withAnswers = (script: string) =>
  script.replace(answer, (_, asked: string, sign: string, at: number) => {
    const people = createPeople(script);
    const roles = people.rolesIn(people.read(script.slice(0, at)));
    return asked + otherThan(people.latest()[0]?.name, sign, roles);
  });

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

/** Who is "孩子" from then on: "小学生放学回家，孩子说". */
const child = /小学生|小?[男女]孩|儿子|女儿|外?孙[子女]|[弟妹]{2}/;

/** Among children a "男孩" is one of them, and nobody is two because of another name. */
export function withChildren(script: string): string {
  const [known = ""] = child.exec(script) ?? [];
  const first = script.indexOf(known);
  return script
    .replace(/(?<=^|[，。！？；：”\n和给对])孩子(?!们|的|气)/g, (who, at: number) =>
      known && at > first ? known : who,
    )
    .replace(/(?<!小)[男女]孩/g, (who) => {
      const isAmongThem = amongChildren.test(script) || isAmongElders(script);
      return isAmongThem || (who === "男孩" && !amongGrown.test(script)) ? `小${who}` : who;
    });
}
