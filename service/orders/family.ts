import type { EntryTarget } from "@/core/entryCheck";
import type { Painter } from "../../studio/studio";
import type { Library } from "../library/library";
import { refuse } from "../refusal";
import type { Price } from "../teams/wallet";
import type { Examples } from "./examples";
import type { FileType } from "./fileTypes";
import type { Offer } from "./offers";
import type { Quote } from "./quotes";
import type { TaskReading } from "./taskReadings";
import type { Words } from "./words";

/** Tools that share a path of the account service, and answer there in the same way. */
export interface Family {
  /** All that phones ask of it begins so: "mobile/image". */
  path: string;
  /** Stands between the path and what is asked for, where that isn't a slash. */
  joint?: "-";
  /** What its tools make, as its messages call it. */
  noun: string;
  /** The parts of the app that lead to it, where that isn't the one with all tools. */
  entries?: EntryTarget[];
  /** The first one is meant by requests that name none. */
  tools: Tool[];
  /** What names the tool of an order, where that stands deeper in it. */
  nameOf?(order: object): object;
  /** What phones can ask for beside prices, submits and the state of a request. */
  offers: Offer[];
  /** Work begins a moment later, also without files, so that users can take an order back. */
  waitsToBegin?: true;
  /** How phones are told of a task, where it isn't the usual way. */
  recordOf?(reading: TaskReading): object;
  /** What phones are told of a request that never came, where that isn't an error. */
  unsentRecord?(request: { teamId: number; requestId: string }): object;
  /** For phones that can't close a request: what can't be paid any more has failed. */
  failsUnpaid?: true;
  /** Its work costs nothing: a submit brings the order itself, without a price to agree to. */
  isFree?: true;
  /** Its phones don't ask again by themselves: a submit is answered with the result. */
  answersWithResult?: true;
  /** Its files go to the team's library only when the user asks for it. */
  savesOnRequest?: true;
  /** Its work takes so long that whoever asks meanwhile is hardly kept waiting for the result. */
  takesLong?: true;
  /** How people read its texts, where those are made for phones. */
  legible?(text: string): string;
  /** The story that was ordered to be told, and the tab that it was written in. */
  storyOf?(order: Quote): { content: string; insId: number } | undefined;
  /** A phone that sends a request again wants it to go on, should it rest. */
  resume?(request: { teamId: number; requestId: string }): void;
  /** Where its messages say something else than the others. */
  words?: Partial<Words>;
}

export interface Tool {
  /** The fields that name it on its path. All that is said of a task repeats them. */
  name: Record<string, string | number>;
  /** For the team's ledger and the names of the files. */
  title: string;
  /** Reads what a phone orders, or refuses it with a reason for the user. */
  readOrder(request: unknown, workshop: Workshop): Order | Promise<Order>;
}

/** What a tool can use to fill an order. */
export interface Workshop {
  /** The team that orders, and the member who does it. */
  teamId: number;
  accountId: string;
  /** A file of the team, if it can be used. */
  file(id: number): TeamFile;
  /** Measures a picture of the catalogs. */
  example: Examples;
  /** The studio. */
  draw: Painter["draw"];
}

/** A file of the team's library, as tools measure and bind it. */
export type TeamFile = ReturnType<Library["file"]>;

export interface Order {
  /** At most one price for each bucket. */
  prices: Price[];
  /** What the user wrote. There are things that nobody may order. */
  prompt?: string;
  /** The team's files that are needed until the work begins. */
  files?: TeamFile[];
  /** What the quote says of the order, beside its price. */
  quote: object;
  /** What every record of the task repeats, in the very words of the first one. */
  record: object;
  /**
   * Users see a proof of the result before they pay: what is made twice has to change nothing. Where chance has a
   * say, they may ask for another.
   */
  proof?: "certain" | "varied";
  /**
   * The seed decides what the order leaves open. After a restart the same is made again. What takes long
   * tells now and then how much is done, 0 to 1.
   */
  make(seed: number, tell: (done: number) => void): Promise<Result>;
}

/** Files go to the team's library, texts stay with the task. */
export interface Result {
  file?: { content: Uint8Array; type: FileType };
  text?: string;
  /** The points that it came to, where that can be less than the price. */
  points?: number;
  /** The work rests, and goes on when someone asks for it. */
  isResting?: true;
}

/** The tool that a request names. Addresses give numbers as text; who names no tool means the first. */
export function toolOf({ tools, nameOf }: Family, fields: object): Tool {
  const given = new Map<string, unknown>(Object.entries({ ...fields, ...nameOf?.(fields) }));
  const names = [...new Set(tools.flatMap(({ name }) => Object.keys(name)))];
  if (!names.some((field) => given.has(field))) return tools[0] ?? refuse(404, notOpen);
  const isNamed = ({ name }: Tool) =>
    names.every((field) =>
      [name[field], String(name[field])].some((own) => own === given.get(field)),
    );
  return tools.find(isNamed) ?? refuse(404, notOpen);
}

const notOpen = "此功能暂未开放";

/** Tasks and quotes hold the name of their tool as text. */
export const toolNamed = (tools: Tool[], name: string) =>
  tools.find((tool) => JSON.stringify(tool.name) === name);
