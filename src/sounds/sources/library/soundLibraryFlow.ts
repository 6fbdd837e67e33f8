/*
 * Reads a team's sounds page by page, plays one sample at a time and hands the chosen sound to its
 * taker. `open` starts the first read and follows the foreground; `close` has to come at the end
 * to let go of it. Whatever ends a sample goes through `stop`, which also makes an address still
 * on its way count for nothing.
 */
import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { createNewest } from "@/core/flow/newest";
import { createPagedList, type ListState, unread } from "@/core/flow/pagedList";
import { createSteps } from "@/core/flow/steps";
import { requestForAccount } from "@/core/net/accountClient";
import { demand, readBy, reader, wholeNumber } from "@/core/records";
import { cloudPreview } from "@/library/cloudCalls";
import { type CloudFile, readCloudFile } from "@/library/cloudRecords";
import { createAudition } from "@/paid/voices/audition";
import { onForegroundChange } from "@/platform/foreground";
import type { SelectSound, SoundPlace } from "../soundPlace";

interface LibraryState extends ListState<CloudFile> {
  /** The sound whose address is being asked for. */
  awaitedId?: number;
}

/**
 * The request doesn't name this size; a reply that tells another one is refused.
 */
const pageSize = 30;

function readSoundPage(reply: unknown, teamId: number, page: number) {
  const { items, total } = reader(
    v.object({
      teamId: v.literal(teamId),
      page: v.literal(page),
      size: v.literal(pageSize),
      source: v.literal("current-team-cloud-audio"),
      total: wholeNumber(),
      items: v.pipe(v.array(readBy((file) => readCloudFile(file, teamId))), v.maxLength(pageSize)),
    }),
    "原音频记录不属于当前团队或分页",
  )(reply);
  const isSound = ({ kind, status, mime }: CloudFile) =>
    kind === "file" && status === "ready" && mime.startsWith("audio/");
  // Repeated ids shrink the set: 4, 4 and 7 give 2 against 3 items, and the page is refused.
  const isEachOnce = new Set(items.map(({ id }) => id)).size === items.length;
  demand(items.every(isSound) && isEachOnce, "原音频记录类型或状态不同");
  return { items, total, size: pageSize };
}

/** All sounds of a team, to be heard and chosen from. */
export function createSoundLibrary({ accountId, teamId }: Omit<SoundPlace, "profileId">) {
  const steps = createSteps("音频记录暂不可读取");
  const store = createStore<LibraryState>(() => unread);
  const list = createPagedList<CloudFile>(
    {
      idOf: ({ id }) => id,
      async read(page) {
        const path = `mobile/audio-library?teamId=${teamId}&page=${page}`;
        return readSoundPage((await requestForAccount(accountId, path)).value, teamId, page);
      },
    },
    store,
  );
  // `stop` begins a new turn here, and `listen` watches its own to learn whether something
  // overtook it.
  const newest = createNewest();
  // Does nothing until `open` replaces it, so `close` may come first.
  let stopListening = () => {};

  const samples = createAudition({
    say: (message) => {
      if (message) steps.setError(new Error("当前声音暂不可播放，请稍后再次点击试听"));
    },
    check: (address) => address,
  });

  function stop() {
    newest.begin();
    store.setState({ awaitedId: undefined });
    samples.stop();
  }

  /** Nobody asked for this read, so whatever the user taps meanwhile comes after it. */
  const refresh = () => steps.run(list.load, true);

  return {
    steps,
    store,
    playing: samples.store,
    stop,
    refresh,
    // Once the last page is in, this gives false without a request.
    more: async () => store.getState().hasMore && steps.run(list.more, true),
    /** Addresses hold for a while only, so each hearing has its own. A second tap ends it. */
    async listen({ id }: CloudFile) {
      // Has to be read before `stop`, which ends the sample; afterwards a second tap would look
      // like a first one and start it again.
      const isPlaying = samples.store.getState().playing === id;
      stop();
      if (isPlaying) return;
      // Taken after `stop`, because that call begins the turn watched here.
      const isWanted = newest.watch();
      steps.clearError();
      store.setState({ awaitedId: id });
      try {
        const { url } = await cloudPreview(teamId, id, accountId);
        if (isWanted()) await samples.audition({ id, tryUrl: url });
      } catch (error) {
        if (isWanted()) steps.setError(error, "当前声音暂不可播放");
      }
      // When overtaken, `awaitedId` may already belong to a newer tap and must stay.
      if (isWanted()) store.setState({ awaitedId: undefined });
    },
    select(file: CloudFile, onSelect: SelectSound) {
      stop();
      return steps.run(() =>
        onSelect(file).catch((error) => {
          throw new Error(errorText(error, "原音频选择结果待核对"));
        }),
      );
    },
    open() {
      // A sound whose address is still being asked for won't begin later either.
      stopListening = onForegroundChange((isForeground) => {
        if (!isForeground) stop();
      });
      return refresh();
    },
    close() {
      stopListening();
      stop();
    },
  };
}

export type SoundLibraryFlow = ReturnType<typeof createSoundLibrary>;
