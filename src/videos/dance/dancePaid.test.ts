/*
 * Runs the shared paid-order test twice through the whole dance flow, once for a film and once for
 * a picture. Each run takes one half of the flow and lays the page's own way of opening, choosing
 * and generating over it.
 */
import type { CloudFile } from "@/library/cloudRecords";
import { testPaidOnce } from "@/paid/testing/testPaidOnce";
import type { DanceFlow } from "./danceFlow";

interface Member {
  accountId: string;
  teamId: number;
}

async function openDance(member: Member) {
  const { createDanceFlow } = await import("./danceFlow");
  return createDanceFlow(member);
}

/** What the whole tool does in place of the road that is taken. */
const onPage = ({ open, close, generate, film, selectTemplate }: DanceFlow) => ({
  open,
  close,
  getQuote: async () => generate(),
  choose(photo: CloudFile, categoryId: number, templateId: number) {
    // The photo goes in through the film half even for a picture, because the form is edited
    // there.
    film.edit({ photos: [photo, null] });
    selectTemplate(categoryId, templateId);
  },
});

testPaidOnce("a photo that dances", {
  async open(member: Member) {
    const flow = await openDance(member);
    return { ...flow.film, ...onPage(flow) };
  },
  fill: (flow, photo) => flow.choose(photo, 12, 100_528),
  giveUp: (flow) => flow.cancel(),
  finish(flow) {
    const { status, archive } = flow.store.getState().task ?? {};
    // A completed film without an archive is saved again before the next one is begun.
    return status === "completed" && !archive ? flow.retryArchive() : flow.next();
  },
});

testPaidOnce("a photo that is made anew", {
  async open(member: Member) {
    const flow = await openDance(member);
    return { ...flow.still, ...onPage(flow) };
  },
  // This template is a still, so the same generate leads to the picture half.
  fill: (flow, photo) => flow.choose(photo, 8, 100_711),
  giveUp: (flow) => flow.closeUnregistered(),
  finish: (flow) => flow.next(),
});
