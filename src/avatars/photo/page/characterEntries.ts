import { useState } from "react";
import { useStore } from "zustand";
import type { CloudFile } from "@/library/cloudRecords";
import type { PhotoAvatarFlow } from "../film/photoAvatarFlow";
import type { TeamCharacter } from "../film/teamCharacters";
import { photoAvatarCharacter, speakers } from "../photoAvatarCatalog";

/** A character that can be chosen: one of the catalog, or a photo of the team. */
export interface CharacterEntry {
  /** Of the catalog, or below zero after the team's file. */
  id: number;
  name: string;
  /** Empty until it is known. */
  imageUrl: string;
  file?: CloudFile;
  /** The anchor that suits a character of the catalog. */
  speakerId?: number;
}

export const ownCharacter = ({ file, imageUrl }: TeamCharacter): CharacterEntry => ({
  id: -file.id,
  name: file.name,
  imageUrl,
  file,
});

/** What the form takes over with a character. */
export const characterChange = ({ id, file }: CharacterEntry) =>
  file
    ? { characterId: undefined, characterFile: file }
    : { characterId: id, characterFile: undefined };

/** An anchor takes the place of a voice of the team. */
export const speakerChange = (speakerId: number) => ({
  speakerId,
  teamVoiceId: undefined,
  teamVoiceName: undefined,
});

/** The same with the anchor that suits it. */
export function characterWithVoice(entry: CharacterEntry) {
  const speaker = speakers.find(({ id }) => id === entry.speakerId);
  return { ...characterChange(entry), ...(speaker && speakerChange(speaker.id)) };
}

/** The form's character, and all that were chosen since the page was opened. */
export function useCarousel(flow: PhotoAvatarFlow) {
  const { characterId, characterFile: file } = useStore(flow.store, ({ form }) => form);
  const imageUrl = useStore(flow.preview, ({ url }) => url);
  const saved = useStore(flow.characters, ({ rows }) => rows);
  const [known, setKnown] = useState<CharacterEntry[]>([]);
  const chosen = file ? ownCharacter({ file, imageUrl }) : photoAvatarCharacter(characterId);
  const before = known.find(({ id }) => id === chosen?.id);
  if (chosen && !before) setKnown([...known, chosen]);
  else if (chosen?.imageUrl && before && before.imageUrl !== chosen.imageUrl)
    setKnown(known.map((entry) => (entry === before ? chosen : entry)));

  /** Addresses run out, so the newest counts. */
  function renewed(entry: CharacterEntry): CharacterEntry {
    if (entry.id === chosen?.id) return chosen;
    const row = saved.find((character) => character.file.id === entry.file?.id);
    return row ? ownCharacter(row) : entry;
  }
  // Without a picture only the chosen one is worth a card: its photo may still be on its way.
  const isShown = ({ id, imageUrl }: CharacterEntry) => imageUrl !== "" || id === chosen?.id;
  return { chosen, entries: known.map(renewed).filter(isShown) };
}
