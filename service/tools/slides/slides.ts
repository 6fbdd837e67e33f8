import * as v from "valibot";
import { reader, uuid } from "@/core/records";
import { homeTools } from "@/home/tools";
import { pptMime } from "@/writing/slides/pptFileRecords";
import { formatPptOutline, pptModel, pptProfileId, readPptOutline } from "@/writing/slides/pptTask";
import { idNumber } from "../../operations";
import type { Family } from "../../orders/family";
import type { Offer } from "../../orders/offers";
import { refuse } from "../../refusal";
import { sha256Of } from "../../sha256";
import { textFamily, writers } from "../../texts/textFamily";
import { drawDeck } from "./deck/deck";
import { writeOutline } from "./outline/outline";

const readRequest = reader(v.object({ teamId: idNumber, requestId: uuid }), "请求编号无效");
const finished = v.object({ status: v.literal("completed"), content: v.string() });

/** The presentation of a finished outline: what it is, and its bytes, which are always the same. */
const presentation: Offer = ({ get, post, tasks }) => {
  const path = "requests/:requestId/document";

  async function draw({ teamId, requestId }: ReturnType<typeof readRequest>) {
    const task = await tasks.read(teamId, requestId);
    if (!v.is(finished, task)) refuse(409, "PPT方案尚未完成，暂时不能下载文件");
    const outline = readPptOutline(task.content);
    const file = await drawDeck(outline);
    return { outline, file, sha256: sha256Of(file) };
  }

  post(path, readRequest, async (request) => {
    const { outline, file, sha256 } = await draw(request);
    return {
      ...request,
      status: "completed",
      mime: pptMime,
      design: "tarvo-neutral-v1",
      originalTemplateApplied: false,
      bytes: file.length,
      sha256,
      slides: 2 + outline.textList.flatMap((chapter) => chapter.chapter_content).length,
      fileName: `${outline.title}.pptx`,
    };
  });

  get(`${path}/file`, readRequest, async (request) => {
    const { file, sha256 } = await draw(request);
    const headers = { "Content-Type": pptMime, "x-content-sha256": sha256 };
    return new Response(file, { headers });
  });
};

const outlines = textFamily({
  path: "mobile/ppt-outline",
  writtenBy: [pptModel],
  tools: [
    {
      profileId: pptProfileId,
      title: homeTools[323].pageTitle,
      mostCharacters: 6000,
      write: (topic, seed, model) => writeOutline(topic, seed, writers[model].room),
    },
  ],
  offers: [presentation],
});

export const slides: Family = { ...outlines, legible: formatPptOutline };
