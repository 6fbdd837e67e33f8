import { orlimTemplateData } from "@/templates/orlimTemplateData";
import { orlimTemplatePrompts } from "@/templates/orlimTemplatePrompts";
import type { Job, JobOf } from "../../studio/studio";
import { type FilmKind, type TemplateSample, templateSample } from "./samples";

type FilmSample = TemplateSample & { kind: FilmKind };
type Film = JobOf<"film">;
type Action = Omit<Film, keyof JobOf<"picture">>;

const longest = 768;
/** Films are cut in whole pairs of dots. */
const even = (length: number) => Math.round(length / 2) * 2;

export function film(sample: FilmSample): Film | JobOf<"performance"> {
  const { id, look, seed = id, ratio } = sample;
  const width = even(longest * Math.min(1, ratio));
  const height = even(longest / Math.max(1, ratio));
  const wish = { text: look, seed, width, height };
  const act = acts[sample.kind];
  if (act) return { kind: "performance", act, seconds: 6.5, ...wish };
  return { kind: "film", ...wish, ...actionOf(sample) };
}

const acts: Partial<Record<string, JobOf<"performance">["act"]>> = {
  parting: "farewell",
  clay: "clay",
};

/** What happens to the figure of a template as it ships, and so to whoever is on a photo in its place. */
export function actIn(templateId: number, prompt: string) {
  const row = orlimTemplateData.rows.find(({ id }) => id === templateId);
  return row && prompt === textOf(templateId) ? acts[templateSample(row).kind] : undefined;
}

const dances: Film["dance"][] = ["swing", "arms", "spin", "sway", "jump"];

function actionOf({ id, kind, scenes, references = [] }: FilmSample): Action {
  const text = textOf(id);
  switch (kind) {
    case "speech":
      return { seconds: 0, speech: clausesOf(text, 30).join("，"), lines: clausesOf(text, 30) };
    case "dance":
      return { seconds: 6, dance: dances[id % dances.length] };
    case "song":
      return { seconds: 6, sings: true };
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

const designs: Partial<Record<FilmKind, JobOf<"bill">["design"]>> = {
  offer: "offer",
  drama: "drama",
  story: "drama",
  speech: "talk",
  change: "change",
  passing: "change",
  blend: "blend",
};

/** What a film shows of itself before it plays: its first picture, or a bill. */
export function filmCover(sample: FilmSample, width: number): Job {
  const { id, title, look, seed = id, kind, ratio, scenes, references } = sample;
  const wish = { text: look, seed, width, height: Math.round(width / ratio) };
  // What it is like shows only after a while.
  if (kind === "clay") return { kind: "moment", act: kind, seconds: 6.5, second: 4, ...wish };
  // A photo that came to life lies at the foot of its film.
  const design = kind === "film" && references ? "blend" : designs[kind];
  if (!design) return { kind: "picture", ...wish };
  const text = textOf(id);
  const line =
    kind === "speech"
      ? clausesOf(text, 12).slice(0, 2).join("，")
      : quotesOf(text).find((quote) => quote.length <= 14);
  const prints = kind === "change" ? scenes : references;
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
