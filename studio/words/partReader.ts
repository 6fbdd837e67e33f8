import { clausesOf, type Find, type Run, runsOf } from "./partReader/runs";

/** A part of a text, with what it is there for. */
export interface Part<Role> {
  role: Role;
  text: string;
  at: number;
}

interface Reading<Role extends string> {
  /** What a part can be there for, and the sign behind it in examples. */
  marks: Readonly<Record<Role, string>>;
  /** What is said to the reader: there it stands in brackets. */
  order: NoInfer<Role>;
  /** What something in quotation marks can be there for. */
  quoted: readonly NoInfer<Role>[];
  /** A text a line, with its marks. Strokes part clauses that belong to no text. */
  examples: string;
  /** How much more has to speak for an order than for what it may lose. */
  doubt?: number;
}

/** A run with its role, and the one before it. */
interface Step {
  sum: number;
  role?: number;
  run?: Run;
  before?: Step;
}
type Chosen = readonly { run: Run; role: number }[];

/** Whoever learns has to know the right roles by a margin. */
const margin = 10;
/** So many learn by themselves, and so often each goes through the examples: others don't repeat a chance mistake. */
const learners = 3;
const rounds = 10;

/**
 * When an example has its turn, whatever others there are: those of a kind stand together, and who reads them in a row
 * forgets the first for the last.
 */
const turnOf = (text: string) =>
  [...text].reduce((sum, sign) => Math.imul(sum ^ sign.codePointAt(0)!, 0x9e3779b1), 0);

/** What was learnt from examples. */
interface Model<Role extends string> {
  reading: Reading<Role>;
  roles: readonly Role[];
  /** Where the weights of each hint begin, and all of them. */
  places: ReadonlyMap<string, number>;
  weights: Float64Array;
  /** Where those weights are that tell of a role by the one before it, in the same clause and in the next one. */
  links: readonly number[];
}

const linkTo = <Role extends string>({ links, roles }: Model<Role>, { from }: Run, before = -1) =>
  links[before + 1 + (from === 0 ? roles.length + 1 : 0)]!;

/** How much speaks for each role of a run by itself. */
function weigh<Role extends string>(
  { reading, roles, weights }: Model<Role>,
  run: Run,
  right?: ReadonlyMap<Run, number>,
): number[] {
  const { order, doubt = 0 } = reading;
  const own = roles.map((role, index) => {
    if (right) return right.get(run) === index ? 0 : margin;
    return role === order ? -doubt : 0;
  });
  for (const hint of run.hints)
    for (let role = 0; role < own.length; role += 1) own[role]! += weights[hint + role]!;
  return own;
}

/** The runs that cover a text, with the roles that most speaks for. */
function choose<Role extends string>(
  model: Model<Role>,
  clauses: readonly Run[][],
  right?: ReadonlyMap<Run, number>,
): Chosen {
  const { reading, roles, weights } = model;
  const isQuotable = roles.map((role) => reading.quoted.includes(role));
  let reached: Step[] = [{ sum: 0 }];
  for (const runs of clauses) {
    const ways = new Map([[0, reached]]);
    for (const run of runs) {
      const steps = ways.get(run.to) ?? [];
      ways.set(run.to, steps);
      const own = weigh(model, run, right);
      // What is quoted can't have every role.
      const starts = ways.get(run.from)!.filter(Boolean);
      const before = starts.map(({ role }) => linkTo(model, run, role));
      for (let role = 0; role < own.length; role += 1) {
        if (run.isQuoted && !isQuotable[role]) continue;
        let best = steps[role]?.sum ?? Number.NEGATIVE_INFINITY;
        let way = -1;
        for (let start = 0; start < starts.length; start += 1) {
          const sum = starts[start]!.sum + weights[before[start]! + role]! + own[role]!;
          if (sum > best) [best, way] = [sum, start];
        }
        if (way >= 0) steps[role] = { sum: best, role, run, before: starts[way] };
      }
    }
    reached = ways.get(runs.at(-1)!.to)!;
  }
  const last = reached.reduce((one, other) => (other.sum > one.sum ? other : one));
  return stepsTo(last);
}

function stepsTo(last: Step): Chosen {
  const chosen: { run: Run; role: number }[] = [];
  for (let step: Step | undefined = last; step?.run; step = step.before)
    chosen.unshift({ run: step.run, role: step.role! });
  return chosen;
}

const written =
  /\[(!?)([^\]]+)\]|(?<=[“「])([^”」]+?)([=#@~$&]?)(?=[”」])|([^[\]|=#@~$&^，。：！“”「」\s]+)([=#@~$&^]?)|\||([\s\S])/g;

/** "[店名叫]小满花坊@": the text, and the role of each of its signs. */
function readExample<Role extends string>(line: string, { marks, order }: Reading<Role>) {
  const roles = Object.keys(marks) as Role[];
  const told: Role[] = [];
  let text = "";
  for (const [, vain, said, quote, own, plain, mark, gap = ""] of line.matchAll(written)) {
    const sign = (said ? vain : own || mark) || "";
    const marked = roles.find((role) => role !== order && marks[role] === sign) ?? order;
    const part = said ?? quote ?? plain ?? gap;
    told.push(...Array<Role>(part.length).fill(said && !vain ? order : marked));
    text += part;
  }
  return { text, told };
}

/** The clauses of an example, and the role of each run that has one. */
function solve<Role extends string>(line: string, reading: Reading<Role>, find: Find) {
  const { text, told } = readExample(line, reading);
  const roles = Object.keys(reading.marks);
  const right = new Map<Run, number>();
  const clauses = clausesOf(text).map((clause) => {
    const own = told.slice(clause.at, clause.at + clause.text.length);
    const isEdge = (place: number) => own[place] !== own[place - 1];
    const runs = runsOf(clause, text, find);
    for (const run of runs) {
      const [role, ...others] = own.slice(run.from, run.to);
      const isWhole = others.every((other) => other === role) && isEdge(run.from) && isEdge(run.to);
      if (role && isWhole) right.set(run, roles.indexOf(role));
    }
    return runs;
  });
  return { clauses, right };
}

/** Goes through the examples, and gives more weight to what would have told them right. */
function learn<Role extends string>(reading: Reading<Role>): Model<Role> {
  const roles = Object.keys(reading.marks) as Role[];
  const places = new Map<string, number>();
  const find: Find = (hint) => {
    // Of hints that no example has, the first weights tell nothing.
    const place = places.get(hint) ?? (places.size + 1) * roles.length;
    places.set(hint, place);
    return place;
  };
  const links = ["then", "beyond"].flatMap((link) =>
    ["", ...roles].map((role) => find(`${link} ${role}`)),
  );
  const examples = reading.examples
    .trim()
    .split("\n")
    .flatMap((line) => (line.includes("/") ? line.split("/").map((one) => `，${one}`) : line))
    .map((line) => ({ line, ...solve(line, reading, find) }));
  const size = (places.size + 1) * roles.length;
  const school = { reading, roles, places, links, examples, size };
  const learnt = Array.from({ length: learners }, (_, index) => study(school, index));
  const weights = new Float64Array(size).map(
    (_, place) => learnt.reduce((sum, own) => sum + own[place]!, 0) / learners,
  );
  return { reading, roles, places, links, weights };
}

interface School<Role extends string> extends Omit<Model<Role>, "weights"> {
  examples: readonly ({ line: string } & ReturnType<typeof solve>)[];
  size: number;
}

/** What one learner makes of all examples. */
function study<Role extends string>(
  { examples, size, ...school }: School<Role>,
  learner: number,
): Float64Array {
  const weights = new Float64Array(size);
  const sums = new Float64Array(size);
  const model = { ...school, weights };
  let step = 0;
  const change = (all: Chosen, by: number) => {
    for (const [index, { run, role }] of all.entries())
      for (const hint of [...run.hints, linkTo(model, run, all[index - 1]?.role)]) {
        weights[hint + role]! += by;
        sums[hint + role]! += by * step;
      }
  };
  for (let round = 0; round < rounds; round += 1) {
    const turns = examples.map((one) => ({
      ...one,
      turn: turnOf(`${learner}${round}${one.line}`),
    }));
    for (const { clauses, right } of turns.sort((one, other) => one.turn - other.turn)) {
      step += 1;
      const guess = choose(model, clauses, right);
      if (guess.every(({ run, role }) => right.get(run) === role)) continue;
      const known = Array.from(right, ([run, role]) => ({ run, role }));
      change(known, 1);
      change(guess, -1);
    }
  }
  // What was learnt early, and has held, counts more than the last corrections.
  return weights.map((weight, place) => weight - sums[place]! / step);
}

/** Learns from examples what the parts of a text are there for, when it is first asked. */
export function createPartReader<Role extends string>(reading: Reading<Role>) {
  let learnt: Model<Role> | undefined;
  /** Several ask for the parts of the same text, one after the other. */
  let last: { text: string; parts: readonly Part<Role>[] } | undefined;
  function read(text: string): Part<Role>[] {
    learnt ??= learn(reading);
    const { places, roles } = learnt;
    const clauses = clausesOf(text);
    const runs = clauses.map((clause) => runsOf(clause, text, (hint) => places.get(hint) ?? 0));
    const chosen = choose(learnt, runs);
    return clauses.flatMap((clause, index) => {
      const own = new Set(runs[index]);
      return chosen
        .filter(({ run }) => own.has(run))
        .map(({ run: { from, to }, role }) => ({
          role: roles[role]!,
          text: clause.text.slice(from, to),
          at: clause.at + from,
        }));
    });
  }
  /** The parts of a text, each with what it is there for. */
  return (text: string): readonly Part<Role>[] => {
    if (last?.text !== text) last = { text, parts: read(text) };
    return last.parts;
  };
}
