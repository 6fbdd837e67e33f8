import type { Word } from "../words/readWish";

/** Whom somebody is on or held by, and the part of them: "在妈妈怀里", "在爸爸肩膀上". */
export function bearerIn(words: readonly Word[]): { bearer: Word; body: string } | undefined {
  const at = words.findIndex(
    ({ kind, part }, index) =>
      kind === "person" &&
      part === "where" &&
      /^(?:怀[里中]|肩|脖子|背上)/.test(words[index + 1]?.text ?? ""),
  );
  const [bearer, body] = words.slice(Math.max(0, at));
  // Birds sit on shoulders too.
  const isHeld = words.some((word) => word !== bearer && isChild(word));
  return at >= 0 && bearer && body && isHeld ? { bearer, body: body.text } : undefined;
}

/** How someone carries another: "背着女儿", "把儿子扛在肩上", "骑在爸爸的肩膀上", "把女儿举过头顶". */
export function carryingIn(words: readonly Word[]): "bear" | "shoulder" | "hoist" | undefined {
  const { body = "" } = bearerIn(words) ?? {};
  if (/^[肩脖]/.test(body)) return "shoulder";
  const act = words.find(({ text }) => /^[背驮扛骑坐趴举]/.test(text));
  if (!act) return undefined;
  const { by, what, text } = act;
  const isOn = (body: RegExp) => words.some((word) => word.kind === "body" && body.test(word.text));
  // No child carries its mother.
  const isStrong = by?.kind === "person" && !isChild(by);
  if (text.startsWith("举")) {
    const isOther = words.some((word) => word !== by && isChild(word));
    return isStrong && isOther && !what?.draws.thing ? "hoist" : undefined;
  }
  const isShouldered = isStrong && text.startsWith("扛") && what && isChild(what);
  if (isShouldered || (words.some(isChild) && isOn(/[肩脖]/))) return "shoulder";
  const isOnBack = isStrong && /^[背驮]/.test(text) && what?.kind === "person";
  // Nobody is there on whose back they sit, but an elephant.
  const isPair = words.filter(({ kind }) => kind === "person").length > 1;
  return isOnBack || (isPair && isOn(/^后?背(?!后)/)) ? "bear" : undefined;
}

const isChild = ({ draws }: Word) => draws.people?.some((age) => /girl|boy/.test(age)) === true;
