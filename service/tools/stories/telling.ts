import { cut, type Piece } from "../../../studio/studio";
import { commonWords } from "./books";
import { type Tale, usual } from "./casting";
import { eventOf, isDeed } from "./event";
import { isMaster, isShop, pronounOf, sidesOf, type Theme } from "./theme";
import { overlaps, type Span } from "./themeWords";

/** What tales of a book are like, and how closely they have to follow a theme. */
export const worldOf = (book: string, kind: string) => ({
  isFairy: book === "儿童",
  isFamily: book === "亲情",
  /** Each thing that the theme names has to play in the tale itself. */
  isStrict: kind === "情感" || kind === "治愈",
});
type World = ReturnType<typeof worldOf>;

/** Whom a tale is about: whom its theme names, if they can be, or somebody of its own. */
function heroOf({ text, words, places }: Tale, theme: Theme, { isFairy, isFamily }: World): string {
  const [own = "", mark] = usual(text, "名")?.split(/(！)/) ?? [];
  const hero = isFamily ? theme.relative : (theme.hero ?? (isFairy ? theme.wonder : undefined));
  const isWife = hero && places.妻 && hero.text.includes(places.妻);
  const isOther = isWife || (hero && text.includes("{财主}") && isMaster(hero.text));
  if (!hero || isOther || (hero.isAnimal && !isFairy)) return own;
  // Whoever comes to a bookshop isn't its owner, and a monk who meets a thief is none.
  const isHis = words.some(({ text: word }) => hero.text.includes(word));
  const isMeant = isHis || !(mark || words.some(({ text: word }) => word === own));
  return isMeant ? hero.text : own;
}

/** Nobody takes a dog for a customer. */
function friendOf({ text }: Tale, { friend: met, other }: Theme): string | undefined {
  const own = usual(text, "友");
  const friend = /\{[事题]/.test(text) ? other : met;
  return friend && !(own && friend.isAnimal) ? friend.text : own;
}

/** "说起外卖员救了一只猫" tells of nobody whom one could know. */
const isName = (phrase: string) =>
  !cut(phrase.split("的").at(-1) ?? "").some(
    ({ tag, meaning }) =>
      /^[vpu]/.test(tag) && meaning?.kind !== "place" && meaning?.kind !== "thing",
  );

/** Who names only what is sold means where; "流浪猫和便利店" has one shop. */
const shopOf = (word: string) => sidesOf(word).find(isShop) ?? `${word}店`;

/** What stands for the places of a tale. */
function placesOf(tale: Tale, theme: Theme, world: World): Record<string, string | undefined> {
  const { text, places } = tale;
  const hero = heroOf(tale, theme, world);
  const friend = friendOf(tale, theme);
  const sides = friend ? sidesOf(theme.text) : [theme.text];
  const first = sides.find(isShop) ?? sides[0] ?? "";
  const event = eventOf(theme);
  return {
    主题: theme.text,
    题: theme.text,
    事: event,
    首: first && isName(first) ? first : undefined,
    ...places,
    店: shopOf(places.词 ?? ""),
    名: hero || undefined,
    他: hero || !world.isFamily ? pronounOf(hero, world.isFairy) : undefined,
    谁: theme.hero?.text ?? usual(text, "谁"),
    友: friend,
    她: friend && pronounOf(friend, world.isFairy),
    财主: commonWords("财主").find((word) => theme.text.includes(word)) ?? "财主",
  };
}

const isOf = (kinds: RegExp) => (piece: Piece) => kinds.test(piece.meaning?.kind ?? "");
const isAlive = isOf(/^(?:plant|animal)$/);
const isSeen = isOf(/^(?:thing|food|plant|animal|clothing|person|place)$/);

const isLight = ({ text }: Piece) => commonWords("轻词").some((word) => text.startsWith(word));

/** What a story can't leave out. */
const isMatter = (piece: Piece) =>
  (piece.text.length > 1 || isSeen(piece)) &&
  (/^(?:[nvail]|$)/.test(piece.tag) || piece.meaning?.kind === "occasion") &&
  !isLight(piece);

/** Who an event is about and where it happens play in any tale that tells of it. */
const isSetting = (piece: Piece, { hero }: Theme) =>
  /^(?:person|place)$/.test(piece.meaning?.kind ?? "") || (hero && overlaps(hero, piece));

/** What somebody does in the end, or with what: "被裁员后开网约车" is no tale of an office. */
function heartOf(theme: Theme): Piece | undefined {
  const doer = Math.min(...[theme.hero, theme.other].flatMap((someone) => someone?.at ?? []));
  const told = theme.pieces.filter(
    (piece) =>
      (isMatter(piece) || isDeed(piece)) &&
      !isLight(piece) &&
      !/^[去来]$/.test(piece.text) &&
      !isSetting(piece, theme),
  );
  return told.findLast(({ at }) => at > doer) ?? told.at(-1);
}

/** "没来", "不敢坐" and "第一次" make another story of what happens. */
const turns = /第一.|最后一.|[没不未][有能敢肯想会再让]?./g;

/** "理发店" is told of where somebody's hair is cut, and "养鸡" where there are hens. */
function isSaidIn(story: string, piece: Piece): boolean {
  const { text } = piece;
  const parts = text.length > 2 ? [text.slice(0, 2), text.slice(-2)] : [text];
  return [...parts, ...(isAlive(piece) ? [text.slice(-1)] : [])].some((part) =>
    story.includes(part),
  );
}

/** What is named so often plays in a tale, whatever it is. */
const often = 3;
const people = ["名", "他", "谁", "友", "她", "财主", "店"];

/** "空巢老人和送牛奶的小伙子": a tale of milkmen is about the second of them. */
function ledBy({ words }: Tale, theme: Theme): Theme {
  const { hero, friend } = theme;
  const second = theme.text.length - (sidesOf(theme.text).at(-1)?.length ?? 0);
  const isSecond = hero && friend && hero.at < second && words.every(({ at }) => at >= second);
  return isSecond && words.length > 0 ? { ...theme, hero: friend, friend: hero } : theme;
}

/** How a tale is told of a theme, and how much of the theme it says; nothing if it would leave out some. */
export function tell(tale: Tale, theme: Theme, world: World) {
  const { text, words } = tale;
  const places = placesOf(tale, ledBy(tale, theme), world);
  const fill = (isSaid: (place: string) => boolean) =>
    text.replace(/\{([^{}：]+)(?:：[^{}]+)?\}/g, (written, place: string) =>
      isSaid(place) ? (places[place] ?? written) : "",
    );
  const story = fill(() => true);
  if (/\{[^{}]*\}/.test(story)) return undefined;
  // What only repeats the theme tells nothing of it, unless it plays in the tale.
  const isPlayed = (place: string) =>
    people.includes(place) ||
    (place in tale.places && text.split(`{${place}}`).length > (places[`${place}…`] ? often : 1));
  const own = fill(isPlayed);
  const wordFor = (span: Span) => words.find((each) => overlaps(each, span));
  const isEvent = /\{[事题]/.test(text);
  const isTaken = (piece: Piece) => {
    if (isSaidIn(own, piece)) return true;
    const word = wordFor(piece);
    if (!word || isEvent) return word !== undefined;
    // The lines of a part were written for the word that it was chosen by.
    return !world.isStrict || (!word.open && (tale.isMade || !isSeen(piece)));
  };
  const isTurned = [...theme.text.matchAll(turns)].every(
    ({ 0: turn, index: at }) => own.includes(turn) || wordFor({ at, text: turn }),
  );
  const heart = places.事 === undefined ? undefined : heartOf(theme);
  if (!isTurned || (heart && !wordFor(heart))) return undefined;
  const matter = theme.pieces.filter(
    (piece) => isMatter(piece) && !(isEvent && places.事 && isSetting(piece, theme)),
  );
  const said = matter.filter((piece) => isSaidIn(own, piece)).length;
  return matter.every(isTaken) ? { story, said: said + (isEvent ? 1 : 0) } : undefined;
}
