import { smooth } from "../renderer/curves";
import type { Age } from "./person";

/** How old people are, as far as what they are called tells. The first that fits counts. */
const callings: readonly (readonly [years: number, called: RegExp])[] = [
  [14, /初中|中学生/],
  [17, /高中|少年|少女/],
  [48, /中年/],
  [80, /^太|白发|寿星|老寿/],
  [56, /大[妈娘爷]|老伴/],
  [22, /姑娘|小伙|小[哥姐]|大学生|青年|美女|帅哥|[男女]生|学[徒员姐长]/],
  [50, /(?<!小)[叔婶姨姑伯舅]|大[姐哥嫂]|岳|师傅|村|农|[工匠]$|司机|校长|院长|教授|主任/],
  [40, /[爸妈爹娘]$|[父母]亲|丈夫|妻子|老[公婆]|老师|教师|医生|大夫|厨师|经理|老板/],
];

const usual: Record<Age, number> = {
  girl: 8,
  boy: 8,
  woman: 26,
  man: 29,
  grandmother: 70,
  grandfather: 70,
};

/** How old someone is who is called so, where nobody tells their years. */
export const yearsCalled = (names: readonly string[]) =>
  callings.find(([, called]) => names.some((name) => called.test(name)))?.[0];

export const yearsOf = ({ age, years = usual[age] }: { age: Age; years?: number }) => years;

/** How far the years show: 0 at twenty-six, a third of it at forty, 1 from seventy on. */
export const agedBy = (years: number) => Math.min(1, Math.max(0, (years - 26) / 44));

/** How far a child has grown up: 0 with eight years, 1 with eighteen, less than nothing before. */
export const grownBy = (years: number) => Math.min(1, Math.max(-0.35, (years - 8) / 10));

/** How grey hair is. */
export const greyAt = (years: number) => smooth(45, 70, years);
