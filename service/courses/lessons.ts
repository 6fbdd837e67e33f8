import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";

interface Course {
  id: string;
  title: string;
  description: string;
}

/** A part of a film: what is said, and the picture that is made of these words. */
export interface Scene {
  picture: string;
  words: string;
}

export type Lesson = Course &
  (
    | { format: "text"; content: string }
    | { format: "link"; url: string }
    | { format: "video"; scenes: Scene[] }
  );

/**
 * The lessons lie in `texts/`, one file each, in the order of their names. A title, a line that says what
 * it is about, and after an empty line the text. A link has only its address there; a film has a line for
 * each scene: the words that its picture is made of in brackets, then what is said.
 */
export const lessons: Lesson[] = readdirSync(join(__dirname, "texts"))
  .sort()
  .map((name) => readLesson(name, readFileSync(join(__dirname, "texts", name), "utf8")));

function readLesson(name: string, text: string): Lesson {
  const [title = "", description = "", , ...rest] = text.trim().split("\n");
  const course = { id: name.replace(/^\d+-|\.txt$/g, ""), title, description };
  const scenes = rest.map((line) => /^【(.+)】(.+)$/.exec(line));
  const content = rest.join("\n");
  if (content.startsWith("https://")) return { ...course, format: "link", url: content };
  if (!scenes.every((scene) => scene)) return { ...course, format: "text", content };
  return {
    ...course,
    format: "video",
    scenes: scenes.map((scene) => ({ picture: scene?.[1] ?? "", words: scene?.[2] ?? "" })),
  };
}
