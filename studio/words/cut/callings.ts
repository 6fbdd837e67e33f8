import type { Meaning } from "../meanings";
import type { Piece } from "./dictionary";

/** What people are called beside what they are. */
const title =
  /^(?:伯伯|叔叔|阿姨|小姐姐|小哥哥|大姐|大妈|哥哥|姐姐|爷爷|奶奶|小姐|兄弟|姐妹|先生|女士|师傅|小哥|大哥|大叔|大爷|少女|少年|女孩|男孩|姑娘|女生|男生)$/;

/** Whom one knows, for however long. */
const longKnown =
  /^(?:顾客|客[人户]|会员|用户|粉丝|同[学事桌窗]|.友|朋友|街坊|邻居|搭档|伙伴|部下)$/;

const old = { woman: "grandmother", man: "grandfather" } as const;

/** Someone who is called old: a "老和尚" is, but a "老顾客" has long been one. */
export function asOld(text: string, meaning: Meaning): Meaning {
  const [age = "man"] = meaning.draws.people ?? [];
  if (longKnown.test(text) || (age !== "man" && age !== "woman")) return meaning;
  return { kind: "person", draws: { ...meaning.draws, people: [old[age]] } };
}

/** Who two words tell of that are said of one: "农民伯伯", "男医生", "老渔民", "少女剑客". */
export function calledBoth(before: Piece, piece: Piece): Meaning | undefined {
  const { draws, kind } = before.meaning ?? {};
  const own = piece.meaning;
  if (kind === "person" && own && title.test(piece.text) && !title.test(before.text)) {
    const [age = "man"] = own.draws.people ?? [];
    // "双胞胎" and "女孩" are two.
    const others = draws?.people?.slice(1) ?? [];
    return { kind, draws: { ...draws, people: [age, ...others.map(() => age)] } };
  }
  const isRole = title.test(before.text) && piece.text.length > 1 && own?.draws.costume;
  if (own?.kind !== "person" || !(isRole || /^(?:[男女]性?|老)$/.test(before.text))) return;
  const { people } = draws ?? {};
  return people ? { kind: "person", draws: { ...own.draws, people } } : asOld(piece.text, own);
}
