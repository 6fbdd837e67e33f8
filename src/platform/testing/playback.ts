import { createStore } from "zustand/vanilla";
import { type Playback, type PlaybackState, unloaded } from "../playback";

export { type Playback, type PlaybackState, unloaded, usePlayback } from "../playback";

/** Every film and sound that was opened, for a test to move on. */
export const opened: Playback[] = [];

/** Ten seconds that play only as a test moves `state`. */
export function openScripted(): Playback {
  const state = createStore<PlaybackState>(() => ({ ...unloaded, status: "ready", duration: 10 }));
  const playback: Playback = {
    state,
    play: () => state.setState({ isPlaying: true }),
    pause: () => state.setState({ isPlaying: false }),
    seek: (position) => state.setState({ position }),
    close: () => {},
  };
  opened.push(playback);
  return playback;
}
