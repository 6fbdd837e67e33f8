import { readFile } from "node:fs/promises";
import type { Workshop } from "../../orders/family";
import type { UsedPicture } from "../videos/usedPictures";

/** What a picture shows, in a few words. */
export interface Subject {
  words: string;
  colour: string;
  /** What it looks like, where it is a file of the team. */
  seen?: string;
}

/** The catalog knows what it shows; a team's file may say so in its name, and is looked at as well. */
export async function subjectOf(
  { file, shows }: UsedPicture,
  { draw }: Workshop,
): Promise<Subject> {
  if (!file)
    return { words: shows ?? "", colour: /[红橙黄绿蓝紫粉白黑]色/.exec(shows ?? "")?.[0] ?? "" };
  const photo = await readFile(file.path);
  const { subject = "", colour = "" } = JSON.parse(
    (await draw({ kind: "sight", photo })).toString(),
  );
  const called = file.record.name.replace(/\.\w+$/, "");
  return { words: `${called} ${subject}`, colour, seen: subject };
}
