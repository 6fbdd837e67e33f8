import * as v from "valibot";
import { orlimTemplatePrompts } from "@/templates/orlimTemplatePrompts";
import type { Library } from "../library/library";
import { type Family, toolNamed } from "./family";
import type { Quotes } from "./quotes";
import type { Task, TaskStore } from "./taskStore";

interface Parts {
  library: Library;
  quotes: Quotes;
  store: TaskStore;
}

const text = v.fallback(v.optional(v.string()), undefined);
const id = v.fallback(v.optional(v.number()), undefined);
const partOf = <Entries extends v.ObjectEntries>(entries: Entries) =>
  v.fallback(v.optional(v.object(entries)), undefined);

/** Where the orders of tools say what a work is about. */
const readOrder = v.object({
  request: v.object({
    prompt: text,
    text,
    textSource: partOf({ text }),
    /** Of music. */
    body: partOf({ userPrompt: text }),
    audioId: id,
    fileId: id,
  }),
  record: v.object({
    /** Of what is sold in a film, or of who was made up. */
    name: text,
    template: partOf({ id, title: text }),
    /** Of the sample that somebody on a photo follows. */
    input: partOf({
      dance: partOf({ title: text }),
      effect: partOf({ title: text }),
      /** Of the example after which a photo was made anew. */
      operation: partOf({ originalTitle: text }),
    }),
    /** Of what is said in a video that a link leads to. */
    source: partOf({ source: partOf({ title: text }) }),
  }),
});

/** Whether a wish is more than a template offers: its title no longer tells what was made. */
function isChanged(wish: string, templateId = 0): boolean {
  const offered = orlimTemplatePrompts[templateId];
  return offered !== undefined && wish !== (offered.userPrompt || offered.prompt);
}

/** Gives works the names by which people tell them apart. */
export function createWorkNames({ library, quotes, store }: Parts) {
  function orderOf({ quoteToken }: Task) {
    const quote = quoteToken ? quotes.find(quoteToken) : undefined;
    const order = v.safeParse(readOrder, quote);
    return { quote, ...(order.success ? order.output : { request: {}, record: {} }) };
  }

  /** What a work says, sings or is made of: whoever has it knows that. */
  function contentOf(task: Task, family?: Family): string | undefined {
    const { quote, request, record } = orderOf(task);
    const { text, textSource, body, audioId, fileId = audioId } = request;
    const said =
      record.name ?? record.source?.source?.title ?? text ?? textSource?.text ?? body?.userPrompt;
    if (said) return said;
    const story = quote && family?.storyOf?.(quote);
    return story?.content ?? (fileId ? nameOfFile(task.teamId, fileId) : undefined);
  }

  /** Files of an older service are named by the time alone, but not what was made. */
  function nameOfFile(teamId: number, fileId: number): string {
    const maker = store.findByFile(teamId, fileId);
    const { name } = library.items.read(teamId, fileId);
    return (maker && contentOf(maker)) ?? name.replace(/\.[^.]*$/, "");
  }

  /** The template that a work was made after. */
  function sampleOf(task: Task): string | undefined {
    const { template, input } = orderOf(task).record;
    const { dance, effect, operation } = input ?? {};
    return template?.title ?? dance?.title ?? effect?.title ?? operation?.originalTitle;
  }

  return {
    /** As lists of works have it. Colleagues see a work, but not what its maker wished for. */
    nameOf(task: Task, family: Family, isOwn: boolean): string {
      const { record, request } = orderOf(task);
      const wish = isOwn ? request.prompt : undefined;
      const own = wish && isChanged(wish, record.template?.id) ? wish : undefined;
      const about = record.name ?? own ?? sampleOf(task) ?? wish ?? contentOf(task, family);
      return shorten(about, 60) || titleOf(task, family);
    },
    /** Of its file. */
    fileNameOf(task: Task, family: Family): string {
      const legal = (contentOf(task, family) ?? sampleOf(task))?.replace(/[\\/:*?"<>|]/g, " ");
      // Nobody ends a name with a full stop.
      const about = shorten(legal?.replace(/[\s，。、；,.;]+$/, ""), 24);
      return `${about || `${titleOf(task, family)}-${timeOf(task)}`}.${task.type}`;
    },
  };
}

const titleOf = ({ tool }: Task, { tools, noun }: Family) => toolNamed(tools, tool)?.title ?? noun;

function shorten(text = "", most: number): string {
  const letters = [...text.replace(/\s+/g, " ").trim()];
  return letters.length > most ? `${letters.slice(0, most - 1).join("")}…` : letters.join("");
}

/** The time in China, as "20261222-185330". */
const timeOf = ({ createdAt }: Task) =>
  new Date(createdAt + 8 * 3600_000)
    .toISOString()
    .replace(/[-:]|\..*/g, "")
    .replace("T", "-");
