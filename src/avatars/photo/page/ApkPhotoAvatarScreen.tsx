import { useStore } from "zustand";
import { ApkPhotoCharacterScreen } from "./ApkPhotoCharacterScreen";
import { CharacterView } from "./CharacterView";
import { useCarousel } from "./characterEntries";
import { FormView } from "./FormView";
import { PhotoAvatarSheets } from "./PhotoAvatarSheets";
import type { PhotoAvatarPartProps } from "./photoAvatarPage";

interface ApkPhotoAvatarScreenProps extends PhotoAvatarPartProps {
  onBack(): void;
  onBilling(): void;
}

/** Makes the face on a photo speak. New faces come from the phone, or from a description. */
export function ApkPhotoAvatarScreen(props: ApkPhotoAvatarScreenProps) {
  const { page, service } = props;
  const { character, ownPhoto, error, onGenerateCharacter } = service;
  const view = useStore(page.store, (state) => state.view);
  const photo = useStore(ownPhoto.store, ({ picked }) => picked);
  const carousel = useCarousel(service.flow);

  function leaveCharacter() {
    character.cancelQuote();
    page.backToCharacters();
  }

  function leavePhoto() {
    ownPhoto.drop();
    service.flow.steps.clearError();
    page.backToCharacters();
  }

  if (photo) {
    return (
      <ApkPhotoCharacterScreen
        photo={photo.uri}
        error={error}
        onBack={leavePhoto}
        onSave={() => ownPhoto.upload()}
      />
    );
  }
  if (view === "character") {
    return (
      <CharacterView flow={character} onBack={leaveCharacter} onGenerate={onGenerateCharacter} />
    );
  }
  return (
    <>
      <FormView {...props} carousel={carousel} />
      <PhotoAvatarSheets page={page} service={service} />
    </>
  );
}
