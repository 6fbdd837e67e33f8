import type { Subject } from "./subject";
import { nameFrom, writeScript } from "./writeScript";

const title = "商品剧本";
const numbers = ["一", "二", "三", "四", "五"];

/** A film as short as this shows less. */
const short = 10;

function write(manner: string, { words, colour }: Subject, seconds: number, seed: number): string {
  const name = (part: string) => nameFrom(title, part, words, seed);
  const goods = name("称呼");
  return writeScript(title, words, manner, {
    seed,
    room: seconds > short ? 1 : 0,
    given: {
      主角: [name("演员")],
      门口: [name("门口")],
      商品: [goods],
      // "这支口红" with its colour.
      这件: [colour ? `${goods.slice(0, 2)}${colour}的${goods.slice(2)}` : goods],
    },
  });
}

/** What is said belongs to the shot before it. */
const numbered = (script: string) =>
  script
    .split(/\n+(?!.*说：“)/)
    .map((shot, index) => `镜头${numbers[index]}：${shot}`)
    .join("\n");

type Film = [subject: Subject, seconds: number, seed: number];

/** A film that shows goods and what they are good for. */
export const writeOffer = (...film: Film) => numbered(write("展示", ...film));

/** A short drama in which goods turn the story. */
export const writeTurn = (...film: Film) => numbered(write("剧情", ...film));

/** A visit to a shop that a picture shows from outside. */
export const writeVisit = (...film: Film) => numbered(write("探店", ...film));
