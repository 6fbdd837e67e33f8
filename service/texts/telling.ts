import { cut, nounIn } from "../../studio/studio";
import { isAside } from "./account";
import { heroOf } from "./hero";
import { isUnwelcome } from "./tone";

/** Says when, or asks for something, and so begins anew. */
const opens =
  /^(?:今[天早晚年]|昨[天晚]|前天|明[天早]|后来|现在|如今|去年|前年|那[天年时次]|这(?:几天|次|周|个月)|[上下](?:周|个?月)|第[一二三四五六\d]+[天次年]|有一?[天次]|早上|晚上|平时|周[末一二三四五六日]|另外|同时|最后|请|麻烦|希望|欢迎)/;
/** Goes on with what was said before it. */
const leans =
  /^(?:但|可是?(?!以)|不过|却|还(?!是)|也|就|都|才|再|又|而|所以|结果|于是|然后|只是|反而|并|能|会|不然|否则|没想到|(?:[他她]|我)?(?:说|喊|问))/;
/** Leads up to what comes next: "因为下雨，…". */
const begins =
  /(?:^|，)(?:但是?|不过|可是)?(?:因(?!此)|由于|虽然|尽管|如果|要是|为了|只要|等|当|趁|.{0,8}(?:说|喊|问))[^，]*$/;
/** In characters. */
const shortest = 12;
const longest = 38;

/** Whoever comes first does something: "我在旁边添火". */
function hasSubject(clause: string): boolean {
  const [first, ...others] = cut(clause);
  return /^[nr]/.test(first?.tag ?? "") && others.some(({ tag }) => /^[va]/.test(tag));
}

/** Where a chain of clauses is long enough, a new sentence begins with who or when comes next. */
export function sentencesIn(text: string, skips = (_clause: string) => false): string[] {
  return text.split(/[。！!？?\n]+/).flatMap((chain) => {
    const sentences: string[] = [];
    let open = "";
    for (const clause of chain.split(/[，,；;]\s*/).filter((each) => each && !skips(each))) {
      const isNew =
        !leans.test(clause) && !begins.test(open) && (opens.test(clause) || hasSubject(clause));
      const isFull =
        !begins.test(open) && open.length + clause.length > (leans.test(clause) ? 2 : 1) * longest;
      if (open && ((open.length >= shortest && isNew) || isFull)) {
        sentences.push(open);
        open = clause;
      } else open += open ? `，${clause}` : clause;
    }
    // "第二年就对了" needs what stands before it.
    const last = sentences.at(-1);
    if (last && open.length < 8) return [...sentences.slice(0, -1), `${last}，${open}`];
    return open ? [...sentences, open] : sentences;
  });
}

/** What users tell below a title; what only names the matter stands in that. */
export function tellingOf(text: string): string[] {
  const asked = text.replace(/^(?:讲讲|说说|聊聊|写写|记录一?下?)/, "");
  const [first = "", ...others] = sentencesIn(asked, isAside);
  const [name = "", ...clauses] = first.split("，");
  const rest = [clauses.join("，"), ...others].filter((sentence) => sentence !== "");
  const isTitle = first === name && name.length < 13 && !/[了过]/.test(name);
  const isName =
    isTitle || (nounIn(name) === name && !/了/.test(name)) || /^[^了]{2,8}那[天年次]$/.test(name);
  if (!isName || rest.length === 0) return [first, ...others];
  // Whom "他" means is said first.
  const hero = heroOf(name);
  const [begun = "", ...following] = rest;
  return [hero ? begun.replace(/(?<!其)[他她](?!们)/, hero) : begun, ...following];
}

/** Says what came of it. */
const outcome =
  /还是|终于|居然|原来|第一次|自己|[都也](?:说|.*了$)|就.*了$|没想到|\d分|第一名|\d[个人单台场件]|[了完成][\d一两三四五六七八九十]/;

/** What happened, and what was most about it: "我妈第一次学会骑电动车，今天自己骑去买菜了". */
export function gistOf(text: string): string {
  const isAhead = (clause: string) =>
    /^(?:要(?!是)|下(?:周|个?月)|明[天年]|准备|打算|想)/.test(clause);
  const told = sentencesIn(text, (clause) => isAside(clause) || isAhead(clause));
  const [first = text, ...others] = told.join("，").split("，");
  const weigh = (clause: string, index: number) =>
    (outcome.test(clause) ? 2 : 0) -
    (isUnwelcome(clause) || /耽误|投诉/.test(clause) ? 3 : 0) +
    (index === others.length - 1 ? 1.5 : 0);
  const [most] = others
    .map((clause, index) => ({ clause, weight: weigh(clause, index) }))
    .sort((one, other) => other.weight - one.weight);
  return most && most.weight > 0 ? `${first}，${most.clause}` : first;
}

/** What is done one after another: "从洗红薯、打浆到挂起来晾干", "先焯水再炒". */
export function stepsIn(text: string): string[] {
  const [, begun, last] =
    /从([^，。]{2,}?)(?:一直)?(?:到|再?到最后)([^，。、]{2,})/.exec(text) ?? [];
  const isDone = (step: string) => cut(step).some(({ tag }) => tag.startsWith("v"));
  const among = (steps: string[], least: number) =>
    steps.length >= least && steps.filter(isDone).length * 2 >= steps.length ? steps : [];
  if (begun && last) return among([...begun.split("、"), last], 2);
  const clauses = text.split(/[，。]/);
  const counted = clauses.filter((clause) => /^(?:先|再|然后|接着|最后)/.test(clause));
  if (counted[0]?.startsWith("先")) return among(counted, 2);
  return (
    clauses.map((clause) => among(clause.split("、"), 4)).find((steps) => steps.length > 0) ?? []
  );
}
