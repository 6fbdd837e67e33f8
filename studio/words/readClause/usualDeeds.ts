import type { Draws } from "../meanings";
import { isGoods } from "../roles";
import type { Deed, Word } from "../telling";
import { meaningOf } from "../vocabulary";

/** Lets an act be what it usually is with what it is done to: "撑着乌篷船" is "撑船", and "给大家分苹果" is to give. */
export function asKnown(deed: Deed) {
  const { act, what, whom } = deed;
  // "穿着雨鞋" and "穿运动鞋" are how somebody is, "穿鞋" is what they do.
  if (/^[穿戴]着$/.test(act.text) || (act.text === "穿" && /[^穿]鞋$/.test(what?.text ?? "")))
    return;
  // Whoever hides money isn't hidden.
  if (what && act.draws.pose === "hide") act.draws = {};
  if (what && deed.who?.kind === "person") handle(act, what);
  if (whom) give(act);
  const usual = what && usualDraws(act, what);
  if (!usual) return;
  Object.assign(act, { kind: "act", draws: usual });
  // What is hung up to dry is seen on its line.
  Object.assign(what, { part: "of", of: act });
}

/** What somebody has in their hands is seen, whatever it is called: "端菜", "做凳子". */
function handle(act: Word, what: Word) {
  const { pose = "" } = act.draws;
  if (/^(?:菜|饭菜|菜肴)$/.test(what.text)) Object.assign(what, meaningOf("炒青菜"));
  // "摸摸她的头", "拍拍他的肩膀".
  if (what.kind === "person" && /^(?:抚?摸(?:了?摸)?|拍(?:了?拍)?)[了着]?$/.test(act.text))
    Object.assign(act, { kind: "act", draws: { pose: "pat" } });
  // A chair that is made or given away is more than a seat.
  if (/[凳椅]/.test(what.text) && /^(?:give|carry|craft)$/.test(pose))
    what.draws = { thing: "toy 🪑" };
  // "桌上摆着月饼" tells of nobody, but whoever lays a table has their hands on it.
  if (/^(?:摆|放)[放好上到在]?$/.test(act.text) && isGoods(what) && what.draws.thing)
    Object.assign(act, { kind: "act", draws: { pose: "craft" } });
}

function give(act: Word) {
  const gift = meaningOf(`${act.text}给`);
  if (gift?.draws.pose === "give") Object.assign(act, gift);
}

/** What is known of an act and its object, by the whole of it or by how it ends: "晒被子", "撑船". */
function usualDraws({ text, draws: { pose } }: Word, what: Word): Draws | undefined {
  // "冲" is to rinse, if that is done to something, and nobody gets "最后一单".
  const isOpen = !pose || pose === "show" || /^(?:冲|送到)$/.test(text);
  if (!isOpen) return undefined;
  const verb = text.replace(/[着了在到]$/, "");
  const { thing } = what.draws;
  return [what.text, what.text.slice(-2), what.text.slice(-1)].flatMap((end) => {
    const { draws } = meaningOf(verb + end) ?? {};
    const isSame = end === what.text || (thing && draws?.thing === thing);
    return draws?.pose && isSame && !/^(?:show|give)$/.test(draws.pose) ? [draws] : [];
  })[0];
}
