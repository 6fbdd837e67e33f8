import { roleIn } from "../../picture/promptWords";

/** Something that is said in a film. */
export interface Line {
  words: string;
  /** What the script calls the speaker. */
  speaker: string;
}

/** A part of a script that is seen from one place. */
export interface Shot {
  text: string;
  lines: Line[];
}

const marks = /(?=镜头[一二三四五六七八九十\d]+)/;
const mark = /^镜头[一二三四五六七八九十\d]+|^场景/;
const sentences = /(?<=[。！？；\n]”?)(?!”)/;
const speech = /[^。！？；\n”]*?(?:[说问喊道][^，。：“]{0,3}|：|声音：)\s*“([^”]+)”/g;

/**
 * The shots of a script: those that it counts, or else its sentences. What comes before the first
 * tells of the place, and goes with each of them.
 */
export function readScreenplay(script: string): { scene: string; shots: Shot[] } {
  const [first = "", ...counted] = script.split(marks);
  const isCounted = mark.test(first) || counted.length > 0;
  if (!isCounted) return { scene: "", shots: joined(script.split(sentences).map(readShot)) };
  const isScene = !first.startsWith("镜头");
  const shots = isScene ? counted : [first, ...counted];
  return { scene: isScene ? first : "", shots: joined(shots.map(readShot)) };
}

/** "……" is a silence, which is only seen. */
const canBeSaid = (words: string) => /[\p{Script=Han}A-Za-z\d]/u.test(words);

function readShot(part: string): Shot {
  const text = part
    .replace(mark, "")
    .replace(/^(?:（([^）]*)）)?：?/, (_, view?: string) => (view ? `${view}。` : ""));
  const lines = [...text.matchAll(speech)].flatMap(([told, words = ""]) =>
    canBeSaid(words) ? [{ words, speaker: speakerIn(told) }] : [],
  );
  // "女生说" only tells whose line it is; "女生推开门，说" happens as well.
  const happens = text.replace(speech, (told, words: string) => {
    if (!canBeSaid(words)) return told;
    const [before = ""] = told.split("“");
    return before.includes("，") ? `${before.slice(0, -1)}。` : "";
  });
  return { text: happens.trim(), lines };
}

const deeds = /^.{1,4}?(?=[说问喊道笑对捧端拿走跑坐站看接抬皱：:]|的声音|$)/;

/** Who speaks, in the few signs that name them: "小兵" in "小兵捧着杯子跑进来". */
function speakerIn(told: string): string {
  const clauses = told.split("“")[0]?.trim().split("，").filter(Boolean) ?? [];
  const clause = clauses.find((one) => roleIn(one)) ?? clauses[0] ?? "";
  return deeds.exec(clause)?.[0] ?? "";
}

const isEmpty = ({ text, lines }: Shot) => !/\p{Script=Han}|\w/u.test(text) && lines.length === 0;

/** What is said after a shot belongs to it. */
function joined(shots: Shot[]): Shot[] {
  const whole: Shot[] = [];
  for (const shot of shots) {
    const before = whole.at(-1);
    if (isEmpty(shot)) continue;
    if (before && shot.text === "") before.lines.push(...shot.lines);
    else whole.push(shot);
  }
  return whole;
}
