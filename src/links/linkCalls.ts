import { taskService } from "@/paid/taskService";
import type { LinkContext } from "./linkContext";
import type { LinkPaid, LinkSource } from "./linkRecords";

const longest = 120_000;

/** The calls for a link: the first three for what is behind it, the others for its words. */
export function linkCalls(accountId: string, { teamId, profileId, purpose }: LinkContext) {
  const serviceOf = (path: string) =>
    taskService({ accountId, teamId, path, noun: "链接", deadline: 30_000 });
  const sound = serviceOf("mobile/link-audio");
  const words = serviceOf("mobile/link-text");
  const source = ({ requestId, url }: LinkSource) => ({ profileId, purpose, requestId, url });
  const paid = ({ requestId, quote }: LinkPaid) => ({
    profileId,
    requestId,
    quoteToken: quote.quoteToken,
  });
  return {
    submitSource: (link: LinkSource) => sound.post("submit", source(link), longest),
    querySource: sound.query,
    cancelSource: (link: LinkSource) => sound.post("cancel", source(link), longest),
    options: () => words.get("options"),
    quote: (link: LinkSource) =>
      words.post("quote", { profileId, sourceRequestId: link.requestId }, longest),
    submitPaid: (order: LinkPaid) => words.post("submit", paid(order), longest),
    queryPaid: words.query,
    cancelPaid: (order: LinkPaid) => words.post("cancel", paid(order), longest),
    /** What was ordered for a source, from whichever phone. */
    findPaid: (link: LinkSource) => words.get(`sources/${link.requestId}`, { profileId }),
  };
}
