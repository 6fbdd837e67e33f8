import type { Piece } from "../../../studio/studio";
import { compose } from "../../texts/compose";
import { createDice } from "../../texts/dice";
import { type Cast, castOf, guest, master } from "./cast";
import { type Plot, plots } from "./plots/book";
import { castings, isAny, overlaps, type Role, rolesIn, type Words } from "./roles";
import { calledAfter, isAside, isTold, openingFor } from "./taleFor";
import { isToldOf, type Theme } from "./theme";

/** What leads from one role to the next, or only colours one, needs no line of its own. */
const link =
  /^(?:成为|成了|变成|当上|自学|学会|逆袭|走进|考上|选择|竟然?|居然|原来|其实|有|是|重点|米其林|胆小|爱笑|智斗|巧[治斗]|赶出?|出门|报恩|报答|贪.|吝啬|小气|黑心|狠心|狡猾|可恶|受伤|可怜|善良|勤劳|年轻|神秘|普通|平凡|沉默|倔强|调皮|可爱|淘气|胖|奇怪|搬走|带回来|老?夫妻|老两口|脱贫|无名|陌生|留下|收到|响起|夜遇|惊艳|全场|不装了|回乡|返乡|传来|传出|听到|听见|送来|留给|送给|送我|隐形|藏)/;

/** Whether a story takes up each word of its theme, and doesn't only repeat it. */
function isWhole(
  { name, pieces }: Theme,
  roles: readonly Role[],
  cast: Cast,
  story: string,
  also: readonly Words[],
) {
  const told = story.replace(cast.first, "");
  const taken = [
    ...also,
    // No carp is a mermaid.
    ...[cast.hero, told.includes(cast.friend.slice(-2)) ? cast.friend : ""].map((text) => ({
      at: text ? name.indexOf(text) : -1,
      text,
    })),
  ].filter(({ at }) => at >= 0);
  const isPlayed = (piece: Piece) =>
    roles.some(
      ({ named, sign }) =>
        named.some((words) => overlaps(piece, words)) && isToldOf(piece, story, sign),
    );
  const isTaken = (piece: Piece) =>
    link.test(piece.text) ||
    told.includes(piece.text) ||
    (isAside(piece) && story.includes(piece.text)) ||
    isPlayed(piece) ||
    taken.some((words) => overlaps(piece, words));
  return pieces.every(
    (piece) => isTaken(piece) || (!isTold(piece) && !/^[丢偷骗抢寄赢输逃]$/.test(piece.text)),
  );
}

/** "环卫工人的女儿" sweeps no streets, and nobody knows "独居女孩收到早餐". */
const isOthers = (name: string, { text, roles }: Plot) =>
  (roles.includes("旧物") && !name.includes("的")) ||
  (roles.includes("留物") && /书店|图书馆|书摊/.test(name)) ||
  (roles.includes("上门") && /[男女小]孩|孩子|学生/.test(name)) ||
  /(?:[人员工师傅]|农民|保姆)的(?:女儿|儿子|孩子)/.test(name) ||
  (text.includes("{first}") && /^[他她我]|(?:收到|捡到|发现|买了)(?!的)/.test(name));

interface Telling {
  plot: Plot;
  theme: Theme;
  kind: string;
  seed: number;
}

/** Tells a plot with these roles, if that takes all that the theme names. */
function tell({ plot, theme, kind, seed }: Telling, roles: readonly Role[]): string | undefined {
  const isFairy = kind.startsWith("儿童");
  const cast = castOf(theme.name, plot, roles, isFairy);
  const script = plot.text + roles.flatMap(({ lines }) => lines).join();
  const isIn = (slots: RegExp) => slots.test(script);
  const isHeroIn = isIn(/\{(?:hero|他)\}/);
  // Nobody meets themselves.
  const isAlone = roles.some(
    ({ role, named }) =>
      plot.roles.includes(`${role}?`) &&
      named.length > 0 &&
      named.every(({ text }) => cast.hero.includes(text)),
  );
  const isMaster = master.test(cast.friend);
  if ((isHeroIn && !cast.hero) || isAlone || (plot.roles.includes("foe") && !isMaster))
    return undefined;
  const lines = roles.flatMap(({ role, call, named, lines }) => [
    [role, [named[0]?.text || call || ""]],
    ...lines.map((line, index) => [role + (index + 1), [line]]),
  ]);
  const tables = {
    hero: [cast.hero],
    他: [calledAfter(cast.hero, isFairy)],
    first: [cast.first],
    friend: [cast.friend],
    她: [calledAfter(cast.friend)],
    foe: [master.exec(cast.friend)?.[0] ?? ""],
    ...Object.fromEntries(lines),
  };
  const text = openingFor(kind, theme.name, seed) + plot.text.replaceAll(" / ", "\n");
  const story = compose({ text, tables, room: 0, dice: createDice(seed) });
  const told = {
    hero: isHeroIn ? cast.hero : "",
    friend: isIn(/\{(?:friend|她|foe)\}/) ? cast.friend : "",
    first: cast.first,
  };
  // A village boy who left school comes from both, and one is told.
  const leading = plot.roles.includes(">") ? (roles[0]?.role ?? "") : "";
  const also = rolesIn(leading, plot.parts.get(leading), theme)
    .flatMap(({ named }) => named)
    .filter(({ at }) => at < cast.first.length);
  return isWhole(theme, roles, told, story, also) ? story : undefined;
}

/** The story that is made of what a theme names, by the first plot that takes all of it. */
export function storyFor(
  theme: Theme,
  kind: string,
  seed: number,
  /** Whether each role must have lines of its own, and not those for any. */
  isExact: boolean,
): string | undefined {
  for (const plot of plots.filter((each) => each.kinds.test(kind) && !isOthers(theme.name, each)))
    for (const roles of castings(plot, theme, createDice(seed))) {
      const told =
        isExact && roles.some(isAny) ? undefined : tell({ plot, theme, kind, seed }, roles);
      if (told) return told;
    }
  return undefined;
}

/** What is usual where somebody works, for a story whose steps its user has planned. */
export function settingOf(theme: Theme, kind: string): string {
  const { person, beast } = theme;
  const street = plots.find(({ roles }) => roles[0] === "手艺" && roles.includes("难处?"));
  const [work] = rolesIn("手艺", street?.parts.get("手艺"), theme);
  if (!work || beast || !kind.startsWith("治愈")) return "";
  const who = person && !guest.test(person) ? person : (work.call ?? "");
  return (work.lines[0] ?? "").replaceAll("{hero}", who).replaceAll("{他}", calledAfter(who));
}
