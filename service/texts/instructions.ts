import { readFileSync } from "node:fs";
import { join } from "node:path";

/** From where to where a clause is told, in signs; nowhere if all of it is said to the tool. */
type Span = readonly [from: number, to: number];

/** What speaks for a clause being said to the tool as a whole, or for each place where the told part may lie. */
function hintsOf(clause: string) {
  // It's no matter how many minutes or signs it is to take.
  const text = clause.replace(/[一二两三四五六七八九十百千万半\d]/g, "0");
  const end = text.length;
  const places = Array.from({ length: end }, (_, at) => at);
  const around = (name: string, runs: string[]) => runs.map((run) => `${name} ${run}`);
  const before = (at: number) => [1, 2, 3].map((size) => text.slice(Math.max(0, at - size), at));
  const behind = (at: number) => [1, 2, 3].map((size) => text.slice(at, at + size));
  const seam = (at: number) => `${text[at - 1]}|${text[at]}`;
  return {
    whole: [
      `size ${Math.min(end >> 1, 6)}`,
      ...around("has", [...text, ...places.map((at) => text.slice(at, at + 2))]),
      ...around("first", behind(0)),
      ...around("last", before(end)),
    ],
    inside: places.map((at) => [`in ${text.slice(at, at + 2)}`]),
    opens: places.map((at) =>
      at === 0
        ? []
        : around("open", ["", ...before(at), seam(at), `${text[at - 1]} ${text[end - 1]}`]),
    ),
    closes: [...places, end].map((at) =>
      at === end
        ? []
        : around("close", ["", ...behind(at), seam(at), `${text[at]} ${text[end - 1]}`]),
    ),
  };
}

type Hints = ReturnType<typeof hintsOf>;

const weights = new Map<string, number>();
const weigh = (hints: readonly string[]) =>
  hints.reduce((sum, hint) => sum + (weights.get(hint) ?? 0), 0);

const margin = 5;
/** An order too many in a text is a smaller fault than a fact that is lost. */
const doubt = 5;

/** The part that is most surely told. Whoever learns has to know the right one by a margin. */
function toldSpan({ whole, inside, opens, closes }: Hints, right?: Span): Span {
  const isWhole = ([from, to]: Span) => from === 0 && to === inside.length;
  const lead = (span: Span) =>
    right ? (span.join() === right.join() ? 0 : margin) : isWhole(span) ? doubt : 0;
  let best: Span = [0, 0];
  let most = weigh(whole) + lead(best);
  const told = inside.map(weigh);
  const closing = closes.map(weigh);
  for (const [from, hints] of opens.entries()) {
    let weight = weigh(hints);
    for (let to = from + 1; to <= told.length; to += 1) {
      weight += told[to - 1] ?? 0;
      const all = weight + (closing[to] ?? 0) + lead([from, to]);
      if (all > most) [most, best] = [all, [from, to]];
    }
  }
  return best;
}

const hintsFor = ({ whole, inside, opens, closes }: Hints, [from, to]: Span) =>
  from === to
    ? whole
    : [...inside.slice(from, to).flat(), ...(opens[from] ?? []), ...(closes[to] ?? [])];

/** "[写一篇关于]秋天[的文章]" */
function readExample(clause: string) {
  const [, order = "", told = ""] = /^(?:\[([^\]]*)\])?([^[]*)/.exec(clause) ?? [];
  const from = told ? order.length : 0;
  const span: Span = [from, from + told.length];
  return { hints: hintsOf(clause.replace(/[[\]]/g, "")), span };
}

const rounds = 15;

/** Goes through the examples, and gives more weight to what would have told them right. */
function learn() {
  const written = readFileSync(join(__dirname, "instructions.txt"), "utf8");
  const examples = written
    .split(/[，：\n]+/)
    .flatMap((clause) => (clause ? readExample(clause) : []));
  const sums = new Map<string, number>();
  let step = 0;
  function change(hints: readonly string[], by: number) {
    for (const hint of hints) {
      weights.set(hint, (weights.get(hint) ?? 0) + by);
      sums.set(hint, (sums.get(hint) ?? 0) + by * step);
    }
  }
  for (let round = 0; round < rounds; round += 1)
    for (const { hints, span } of examples) {
      step += 1;
      const guess = toldSpan(hints, span);
      if (guess.join() === span.join()) continue;
      change(hintsFor(hints, span), 1);
      change(hintsFor(hints, guess), -1);
    }
  // What was learnt early, and has held, counts more than the last corrections.
  for (const [hint, sum] of sums) weights.set(hint, (weights.get(hint) ?? 0) - sum / step);
}

/** What a clause tells, without what is said to the tool: "我爸学跳舞" of "拍了我爸学跳舞的视频", and nothing of "帮我改改". */
export function toldPart(clause: string): string {
  if (weights.size === 0) learn();
  return clause.slice(...toldSpan(hintsOf(clause)));
}
