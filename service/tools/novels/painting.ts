/*
 * Works out which pictures and recordings a story lacks, and makes and keeps them. `needsOf`
 * compares each item with the results by the hash of its wish, so an item whose description
 * changed is needed again. `fill` takes one such need and adds a result under that same hash, by
 * which `madeFor` finds it the next time.
 */
import type { Library } from "../../library/library";
import { type MediaStore, worksOf } from "../../mediaStore";
import type { Workshop } from "../../orders/family";
import { type DrawnStage, type Item, itemsOf, madeFor } from "./items";
import type { Result, Results } from "./results";
import type { Speech } from "./wishes";
import { hashOf, type Workflow } from "./workflows";

/** What is still to be made for an item. */
export interface Need {
  item: Item;
  picture: boolean;
  speech?: Speech;
}

interface Parts {
  library: Library;
  media: MediaStore;
  results: Results;
}

type Draw = Workshop["draw"];

/** Finds what a story still lacks, and has it made. */
export function createPainting({ library, media, results }: Parts) {
  function needsOf(workflow: Workflow, kind: DrawnStage): Need[] {
    const found = results.all(workflow);
    return itemsOf(workflow, kind)
      .map((item) => {
        const made = madeFor(item, found);
        // The speech is left out both when it is recorded already and when the item has none.
        return { item, picture: !made.picture, speech: made.recording ? undefined : item.speech };
      })
      .filter(({ picture, speech }) => picture || speech);
  }

  /** Each part counts as soon as it is there. */
  async function fill(draw: Draw, requestId: string, workflow: Workflow, need: Need) {
    const { item, picture, speech } = need;
    const add = (kind: Result["kind"], wish: object, made: Partial<Result>) =>
      results.add(workflow, requestId, {
        kind,
        itemId: item.id,
        origin: hashOf(wish),
        fileId: null,
        content: "",
        cues: "",
        ...made,
      });
    // Stored before the picture is begun, so if the drawing fails the recording stays, and the
    // next look at the needs asks for the picture alone.
    if (speech) {
      const sound = await draw({ kind: "speech", ...speech, format: "m4a" });
      // Made from the same wish as the sound and kept in one result with it, since captions are
      // timed by these cues.
      const cues = await draw({ kind: "cues", of: speech });
      const arrival = await media.receive([sound]);
      const content = media.keep(arrival, worksOf(workflow.teamId));
      add("speech", speech, { content, cues: cues.toString() });
    }
    if (picture) {
      const fileId = await save(workflow, requestId, item, await draw(item.picture));
      add(item.kind, item.picture, { fileId });
    }
  }

  /** The pictures of a story lie in a folder of their own. */
  async function save(
    workflow: Workflow,
    requestId: string,
    { kind, id }: Item,
    picture: Uint8Array,
  ) {
    const { teamId, workflowId } = workflow;
    // The key holds only the story's id, so it is the same for each picture of the story,
    // whichever request drew it.
    const folder = library.createFolder(teamId, `novel ${workflowId}`, {
      parentId: library.items.root(teamId).id,
      name: folderName(workflow),
      size: 0,
    });
    const { record } = await library.add(teamId, {
      name: `${kind === "scene" ? "分镜" : "角色"}${id}.jpg`,
      content: [picture],
      requestId: `novel ${requestId} ${kind} ${id}`,
      parentId: folder.id,
    });
    return record.id;
  }

  return { needsOf, fill };
}

/** The beginning of the story tells one folder from the next. */
function folderName({ source }: Workflow) {
  // Takes the first run of letters and digits, so "老魏在街边收摊。一个…" gives "老魏在街边收摊". A story with
  // neither gives an empty beginning.
  const beginning = source.content.match(/[\p{L}\p{N}]+/u)?.[0] ?? "";
  // Spreading counts whole characters, so the cut at 12 can't split one that takes two code units.
  return `故事素材-${[...beginning].slice(0, 12).join("")}`;
}
