import { createStore } from "zustand/vanilla";
import { createNewest } from "@/core/flow/newest";
import { onForegroundChange } from "@/platform/foreground";
import type { Playback } from "@/platform/playback";
import { openSound, openSpeaker } from "@/platform/sounds";

/** Something that can be heard before it is chosen. */
interface AuditionItem {
  /** Names it among all that the page offers. */
  id: number;
  tryUrl: string;
}

interface AuditionOptions {
  /** Tells the user what went wrong; nothing once something plays again. */
  say(message: string): void;
  /** Gives the address to play, or refuses it. */
  check(address: string): string;
}

/** Lets a page play one sample at a time. Whatever is asked for later ends what plays. */
export function createAudition({ say, check }: AuditionOptions) {
  const store = createStore<{ playing: number | null }>(() => ({ playing: null }));
  const newest = createNewest();
  let sound: Playback | undefined;
  let stopListening = () => {};

  function stop() {
    newest.begin();
    sound?.close();
    sound = undefined;
    store.setState({ playing: null });
  }

  function play(id: number, address: string) {
    const opened = openSound(address);
    sound = opened;
    opened.state.subscribe(({ status }) => {
      if (sound !== opened || (status !== "ended" && status !== "failed")) return;
      stop();
      if (status === "failed") say("试听链接暂时无法播放，请稍后再试");
    });
    opened.play();
    store.setState({ playing: id });
  }

  /** A second tap on what plays stops it. */
  async function audition({ id, tryUrl }: AuditionItem) {
    const isPlaying = store.getState().playing === id;
    stop();
    if (isPlaying) return;
    const isWanted = newest.watch();
    try {
      const address = check(tryUrl);
      say("");
      await openSpeaker();
      if (isWanted()) play(id, address);
    } catch {
      if (!isWanted()) return;
      stop();
      say("暂时无法播放试听，请再次点击配音员");
    }
  }

  return {
    store,
    audition,
    stop,
    open() {
      stopListening = onForegroundChange((isForeground) => {
        if (!isForeground) stop();
      });
    },
    close() {
      stopListening();
      stop();
    },
  };
}
