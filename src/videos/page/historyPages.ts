import type { ServiceReply } from "@/core/net/accountClient";
import { type HistoryScope, queryVideoHistory, readVideoHistory } from "../history/videoHistory";
import type { VideoTask } from "../protocol/videoTask";

/** Reads page after page until one is good enough, none is left, or there were too many. */
export async function readHistoryPages(
  read: (path: string) => Promise<ServiceReply>,
  first: HistoryScope,
  most: number,
  isEnough: (items: VideoTask[], isScoped: boolean) => boolean,
) {
  let { page, scoped = false } = first;
  for (;;) {
    const reply = await queryVideoHistory(read, first.teamId, page, first.entry, scoped);
    scoped = reply.scoped;
    const found = readVideoHistory(reply.value, { ...first, page, scoped });
    const isLast = !found.hasMore || page - first.page + 1 >= most;
    if (isLast || isEnough(found.items, scoped)) return { ...found, page };
    page += 1;
  }
}
