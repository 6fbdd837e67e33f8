import { refuse } from "../../refusal";
import { askedSeconds } from "../../texts/askedSeconds";
import { isOnlyNamed } from "../../texts/wish";

/** "和面、蒸包子、开门" are three shots, and "茶、咖啡" are things in one. */
export const withShots = (topic: string) =>
  topic.replace(/、(?=([^，、。\n]+))/g, (mark, next: string) => (isOnlyNamed(next) ? mark : "，"));

/** "【换底】9秒", "开场（3秒）" and "2. 折三下：…"; "【答】一条一个镜头" stands above advice, and takes longer. */
const shot =
  /^(【[^】]+】(?=\d)|【[^】]+】.+(?=\n(?!1\. |　))|中间：.+|开场|结尾|\d+\. .+?)(?:(（?)(\d+)秒(）?))?$/gm;

/** How many times as long a shot may be before people look away. */
const longest = 2.5;

/** A script whose shots are together as long as was asked for; or else says how long they are. */
export function timed(script: string, topic: string): string {
  // Where the book leaves the time open, a step takes five seconds.
  const times = Array.from(script.matchAll(shot), ([, name = "", , seconds]) =>
    Number(seconds ?? (/^[【中]/.test(name) ? 25 : 5)),
  );
  const total = times.reduce((sum, seconds) => sum + seconds, 0);
  const asked = askedSeconds(topic) ?? total;
  const most = Math.floor(total * longest);
  if (asked > most) refuse(400, `这些够拍${most}秒。请再写几个要拍的画面，或者把时间改短一点。`);
  let from = 0;
  return script
    .replace("约30秒", `${asked}秒`)
    .replace(shot, (_, name, open = "（", _s, close = "）") => {
      const begins = Math.round((from * asked) / total);
      from += times.shift() ?? 0;
      return `${name}${open}${Math.round((from * asked) / total) - begins}秒${close}`;
    });
}
