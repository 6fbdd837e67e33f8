import { readFileSync } from "node:fs";
import { join } from "node:path";
import { BEATS } from "../films/acting";
import { voices } from "../films/soundtrack";
import { readBrief, type Wish } from "../picture/brief";
import { sing } from "../sounds/music/song";
import { ageOn } from "../talking/sex";

interface SingingWish extends Wish {
  seconds: number;
  title?: string;
  photos?: readonly Uint8Array[];
}

/** What is sung, by the title of its example: a style, and two lines. */
const verses = readFileSync(join(__dirname, "songs.txt"), "utf8")
  .trim()
  .split("\n")
  .map((row) => row.split(" "));

/** The song of an example, in the voice of whoever sings it there or on the photo, or in that of its version. */
export async function songOf({ text, title = "", seed, seconds, photos }: SingingWish) {
  const { subject } = readBrief(text, seed);
  const [photo] = photos ?? [];
  const shown = subject.kind === "person" ? subject.person.age : null;
  const age = photo ? await ageOn(photo) : shown;
  const [, version = ""] = /\((.+)版\)/.exec(title) ?? [];
  const [, style = "流行", ...lines] = verses.find(([name = ""]) => title.startsWith(name)) ?? [];
  const lyrics = lines.length > 0 ? lines.join("\n") : title || "啦啦啦啦啦啦啦";
  const voice = `${age ? voices[age] : "萌"}${version}`;
  return sing({ text: style, lyrics, seed, seconds, voice, beats: BEATS });
}
