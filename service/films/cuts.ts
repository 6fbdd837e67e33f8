import { execFile } from "node:child_process";
import { promisify } from "node:util";
import { ffmpeg } from "../../studio/studio";

const run = promisify(execFile);

/** Only these are read: others could name further files to be read with them. */
const readable = "mov,matroska,avi,mpegts";
const clearest = 0.25;
/** Less than this nobody can take in. */
const shortest = 0.8;
/** Nothing is looked at for longer. */
export const longestLook = 3.4;

/** The seconds at which a film goes over to another picture, in the first so many of it. */
export async function cutsIn(path: string, seconds: number): Promise<number[]> {
  const seen = `scale=320:-2,select='gt(scene,${clearest})',metadata=print:file=-`;
  const options = `-v error -format_whitelist ${readable} -t ${seconds} -i`.split(" ");
  const { stdout } = await run(ffmpeg, [...options, path, "-an", "-vf", seen, "-f", "null", "-"]);
  return [...stdout.matchAll(/pts_time:([\d.]+)/g)].map(([, time]) => Number(time));
}

/** How long each picture is seen in a film that is cut like another one, until so many seconds are full. */
export async function rhythmOf(path: string, seconds: number): Promise<number[]> {
  const times = await cutsIn(path, seconds);
  const lengths: number[] = [];
  let last = 0;
  for (const time of [...times, seconds]) {
    if (time - last < shortest) continue;
    lengths.push(time - last);
    last = time;
  }
  const rest = seconds - last;
  return lengths.flatMap((length, index) => {
    const whole = index === lengths.length - 1 ? length + rest : length;
    const looks = Math.ceil(whole / longestLook);
    return Array.from({ length: looks }, () => whole / looks);
  });
}
