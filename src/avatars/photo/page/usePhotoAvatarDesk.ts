/*
 * Binds the desk to a React screen: one hook creates the four flows and joins them, the other
 * boils their stores down to what the page shows. The film and the two speeches are read in the
 * same way through useFlowState and then merged, so any one of them can hold the form. The
 * character flow is part of the desk but is left out of that state.
 */
import { useState } from "react";
import { useStore } from "zustand";
import { useLocked, useWaiting } from "@/paid/toolControls";
import { useFlow } from "@/ui/useFlow";
import { type CharacterScope, createCharacterFlow } from "../character/characterFlow";
import { createPhotoAvatarFlow } from "../film/photoAvatarFlow";
import { createAnchorSpeechFlow } from "../speech/anchorSpeechFlow";
import { createTeamSpeechFlow } from "../speech/teamSpeechFlow";
import { createPhotoAvatarDesk, type PhotoAvatarDesk } from "./photoAvatarDesk";

/**
 * The caller leaves out the scope field of CharacterScope; the rest is handed on to each flow.
 */
type Scope = Omit<CharacterScope, "scope">;

const usePhotoAvatar = (scope: Scope) => useFlow(() => createPhotoAvatarFlow(scope));
const usePhotoCharacterGeneration = (scope: Scope) => useFlow(() => createCharacterFlow(scope));
const usePhotoAvatarSpeechGeneration = (scope: Scope) =>
  useFlow(() => createAnchorSpeechFlow(scope));
const usePhotoAvatarTeamSpeech = (scope: Scope) => useFlow(() => createTeamSpeechFlow(scope));

/** Another account, team or template needs another screen. */
export function usePhotoAvatarDesk(scope: Scope): PhotoAvatarDesk {
  const film = usePhotoAvatar(scope);
  const character = usePhotoCharacterGeneration(scope);
  const anchorSpeech = usePhotoAvatarSpeechGeneration(scope);
  const teamSpeech = usePhotoAvatarTeamSpeech(scope);
  // React keeps the desk of the first render, so its functions stay the same from render to
  // render. It stays tied to the flows it was given then.
  const [desk] = useState(() =>
    createPhotoAvatarDesk({ film, character, anchorSpeech, teamSpeech }),
  );
  return desk;
}

/** How the film and its speeches stand, as far as the page shows it. */
export function useDeskState({ film, anchorSpeech, teamSpeech }: PhotoAvatarDesk) {
  const own = useFlowState(film);
  const anchor = useFlowState(anchorSpeech);
  const team = useFlowState(teamSpeech);
  const all = [own, anchor, team];
  // Compared with undefined, so any id that is set counts as a choice.
  const hasTeamVoice = useStore(film.store, ({ form }) => form.teamVoiceId !== undefined);
  // Who lets an anchor speak needs no voices of the team, unless their speech holds the form.
  const teamError = hasTeamVoice || team.isLocked ? team.error : "";
  // One flow is enough to set a flag. Of the errors the first that isn't empty is shown, the
  // film's before the anchor's and the team's. A failed read of team voices stays hidden while an
  // anchor is chosen and the team's speech doesn't hold the form.
  return {
    disabled: all.some(({ isLocked }) => isLocked),
    isAtWork: all.some(({ isWaiting }) => isWaiting),
    isPending: all.some((flow) => flow.isPending),
    error: own.error || anchor.error || teamError,
  };
}

/**
 * The three flows that useFlowState can read alike; each has a store with a receipt and steps with
 * an error.
 */
type Flow = PhotoAvatarDesk["film" | "anchorSpeech" | "teamSpeech"];

/**
 * Calls hooks, so it must run for the same flows in the same order on each render.
 */
function useFlowState(flow: Flow) {
  return {
    isLocked: useLocked(flow),
    isWaiting: useWaiting(flow),
    isPending: useStore(flow.store, ({ receipt }: { receipt?: object }) => receipt !== undefined),
    error: useStore(flow.steps.state, ({ error }) => error),
  };
}
