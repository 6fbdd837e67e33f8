import { refuse } from "../../refusal";
import { askedSeconds } from "../../texts/askedSeconds";
import { isOnlyNamed } from "../../texts/wish";

/** "和面、蒸包子、开门" are three shots, and "茶、咖啡" are things in one. */
export const withShots = (topic: string) =>
  topic.replace(/、(?=([^，、。\n]+))/g, (mark, next: string) => (isOnlyNamed(next) ? mark : "，"));

/** How long a shot usually takes; the book says so behind its name. */
const shot = /〔(\d+)秒〕/g;

/** How many times as long a shot may be before people look away. */
const longest = 2.5;

/** A script whose shots are together as long as was asked for; or else says how long they are. */
export function timed(script: string, topic: string): string {
  const total = [...script.matchAll(shot)].reduce((sum, [, seconds]) => sum + Number(seconds), 0);
  const asked = askedSeconds(topic) ?? total;
  const most = Math.floor(total * longest);
  if (asked > most) refuse(400, `这些够拍${most}秒。请再写几个要拍的画面，或者把时间改短一点。`);
  let end = 0;
  return script.replace("〔共〕", `（共${asked}秒）`).replace(shot, (_, seconds) => {
    const begins = Math.round((end * asked) / total);
    end += Number(seconds);
    return `（${Math.round((end * asked) / total) - begins}秒）`;
  });
}

/** A script for a longer film says how long it gets: as long as was asked for. */
export function withLength(script: string, topic: string): string {
  const minutes = Number(((askedSeconds(topic) ?? 0) / 60).toFixed(1));
  return minutes >= 1 ? script.replace(/(?<=脚本（约)\d+(?=分钟）)/, `${minutes}`) : script;
}
