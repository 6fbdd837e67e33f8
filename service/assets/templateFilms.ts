import { orlimTemplatePrompts } from "@/templates/orlimTemplatePrompts";
import type { FilmSample, TemplateSource } from "@/templates/templateFamily";
import type { DanceName } from "../studio/figures/poses";
import type { Action } from "../studio/films/takes";
import type { Job } from "../studio/jobs";
import type { Bill } from "../studio/pages/bills";

type FilmSource = TemplateSource & { sample: FilmSample };

const longest = 768;
/** Films are cut in whole pairs of dots. */
const even = (length: number) => Math.round(length / 2) * 2;

export function film(source: FilmSource): Job {
  const { id, look, seed = id, ratio } = source;
  const width = even(longest * Math.min(1, ratio));
  const height = even(longest / Math.max(1, ratio));
  return { kind: "film", text: look, seed, width, height, ...actionOf(source) };
}

const dances: DanceName[] = ["swing", "arms", "spin", "sway", "jump"];

function actionOf({ id, sample, scenes, references = [] }: FilmSource): Action {
  const text = textOf(id);
  switch (sample) {
    case "speech":
      return { seconds: 0, speech: clausesOf(text, 30).join("，"), lines: clausesOf(text, 30) };
    case "dance":
      return { seconds: 6, dance: dances[id % dances.length] };
    case "song":
      return { seconds: 6, sings: true };
    case "parting":
      return { seconds: 5.5, change: "petals" };
    case "change":
      return { seconds: 5.5, change: "magic", scenes };
    case "passing":
      return { seconds: 5.5, change: "fade", scenes: references.slice(1) };
    case "offer":
      return { seconds: 5, scenes: references, lines: quotesOf(text) };
    case "story":
      return { seconds: 7.5, scenes, lines: clausesOf(text, 60) };
    default:
      return { seconds: scenes ? 6.5 : 5, scenes, lines: quotesOf(text) };
  }
}

const designs: Partial<Record<FilmSample, Bill["design"]>> = {
  offer: "offer",
  drama: "drama",
  story: "novel",
  speech: "talk",
  change: "change",
  passing: "change",
  blend: "blend",
};

/** What a film shows of itself before it plays: its first picture, or a bill. */
export function filmCover(source: FilmSource, width: number): Job {
  const { id, title, look, seed = id, sample, ratio, scenes, references } = source;
  const wish = { text: look, seed, width, height: Math.round(width / ratio) };
  const design = designs[sample];
  if (!design) return { kind: "picture", ...wish };
  const text = textOf(id);
  const line =
    sample === "speech"
      ? clausesOf(text, 12).slice(0, 2).join("，")
      : quotesOf(text).find((quote) => quote.length <= 14);
  const prints = sample === "change" ? scenes : references;
  return { kind: "bill", ...wish, design, title, line, prints };
}

function textOf(id: number): string {
  const { userPrompt = "", prompt = "" } = orlimTemplatePrompts[id] ?? {};
  return userPrompt || prompt;
}

/** How a text begins, clause by clause. */
function clausesOf(text: string, letters: number): string[] {
  const clauses = text.split(/[，。！？；：、…—“”\s]+/).filter((clause) => clause !== "");
  let length = 0;
  return clauses.filter((clause, index) => {
    length += clause.length;
    return index === 0 || length <= letters;
  });
}

/** What people say in a text, as long as it fits under a film. */
const quotesOf = (text: string) =>
  [...text.matchAll(/“([^”]{5,16})”/g)]
    .map(([, words = ""]) => words.replace(/，$/, ""))
    .slice(0, 3);
