/*
 * Shows one place for a picture and lets the user fill, change or empty it. What stands there
 * comes from two sources: the photo's own store, which knows whether something was just picked,
 * and the form's slot, which holds a file, a preset or null. A tap either opens the sheet that
 * asks for camera or library, or goes straight to the library where there is no camera. Both ways
 * end in flow.choosePicture with the slot number, and the cross calls flow.dropPicture.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { ChosenPhoto } from "@/paid/ChosenPhoto";
import type { PhotoInput } from "@/paid/photoInput";
import { type ToolFlow, useLocked } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Sheet } from "@/ui/overlays/Sheet";
import { veils } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { orlimPresetUrl } from "../profiles/orlimPreset";
import { type FrameSlot, frameIsFile } from "../videoForm";
import type { PictureNames } from "./pictureNames";
import { VideoReferencePreview } from "./VideoReferencePreview";

export interface PicturePlaceProps {
  flow: ToolFlow & {
    accountId: string;
    teamId: number;
    choosePicture(slot: number, from: "camera" | "library"): unknown;
    dropPicture(slot: number): unknown;
  };
  /**
   * Index of the place, handed back unchanged so that the flow knows which picture is meant.
   */
  slot: number;
  names: PictureNames;
  /** The picture may be taken now. */
  hasCamera: boolean;
  photo: PhotoInput;
  /** What the form holds at this place. */
  picture: FrameSlot;
  height: number;
  /** Below the words of the empty place. */
  note?: string;
}

/** Where a picture of the film stands, or can be put. */
export function PicturePlace(props: PicturePlaceProps) {
  const { flow, slot, names, hasCamera, photo, picture, height, note } = props;
  const [isAsking, setAsking] = useState(false);
  // The selector gives a boolean, so the place renders again when a pick appears or goes, not at
  // every change in the photo's store.
  const isPicked = useStore(photo.store, ({ picked }) => picked !== undefined);
  const disabled = useLocked(flow);
  const { surface, line } = useTheme();
  // Either source is enough, so a picked photo can already be changed or removed while the form
  // still holds null. An empty place must be null: undefined would pass this test and count as
  // filled.
  const isFilled = isPicked || picture !== null;
  // What isn't a file is a preset or null. The preset is drawn through the empty slot of
  // ChosenPhoto, since there is no file to give it; null leads on to the plus sign.
  const preset = frameIsFile(picture) ? undefined : picture;
  return (
    <View style={styles.column}>
      <View style={[styles.place, { height, backgroundColor: surface, borderColor: line }]}>
        <Touch
          label={isFilled ? names.change : names.add}
          disabled={disabled}
          faded={false}
          style={styles.whole}
          onPress={() => (hasCamera ? setAsking(true) : flow.choosePicture(slot, "library"))}
        >
          <ChosenPhoto
            flow={{ photo, accountId: flow.accountId }}
            file={frameIsFile(picture) ? picture : undefined}
            label={names.name}
            fit="contain"
            gone={<Text>原图片无法读取，点按更换</Text>}
            empty={
              preset ? (
                <VideoReferencePreview {...flow} uri={orlimPresetUrl(preset)} label={names.name} />
              ) : (
                <EmptyPlace text={names.add} note={note} />
              )
            }
          />
        </Touch>
        {isFilled && (
          <Touch
            label={names.remove}
            disabled={disabled}
            style={styles.remove}
            onPress={() => flow.dropPicture(slot)}
          >
            <View style={styles.cross}>
              <Text tone="onPrimary">×</Text>
            </View>
          </Touch>
        )}
      </View>
      {isFilled && names.caption && (
        <Text kind="note" numberOfLines={1} style={styles.caption}>
          {names.caption}
          {frameIsFile(picture) && !isPicked && ` · ${picture.name}`}
        </Text>
      )}
      <SourceSheet
        isOpen={isAsking}
        onClose={() => setAsking(false)}
        onChoose={(from) => flow.choosePicture(slot, from)}
      />
    </View>
  );
}

/**
 * Fills a place that has neither file nor preset; the note appears only where the parent gives
 * one.
 */
function EmptyPlace({ text, note }: { text: string; note?: string }) {
  const { link } = useTheme();
  return (
    <View style={styles.empty}>
      <UIIcon name="plus" size={26} color={link} />
      <Text kind="small" tone="ink">
        {text}
      </Text>
      {note && (
        <Text kind="tiny" style={styles.caption}>
          {note}
        </Text>
      )}
    </View>
  );
}

interface SourceSheetProps {
  isOpen: boolean;
  onClose(): void;
  onChoose(from: "camera" | "library"): void;
}

/** Whether the picture is taken now or is already there. */
function SourceSheet({ isOpen, onClose, onChoose }: SourceSheetProps) {
  // Returns the handler for one source. The sheet is told to close before the choice is passed on,
  // so it doesn't stay open over the camera or the library.
  const choose = (from: "camera" | "library") => () => {
    onClose();
    onChoose(from);
  };
  // Sheet is steered by its name: a name while the question is open, undefined otherwise.
  return (
    <Sheet name={isOpen ? "source" : undefined} closeLabel="关闭选项" onClose={onClose}>
      <View style={styles.sources}>
        <Button title="直接拍摄" onPress={choose("camera")} />
        <Button title="从相册选择" onPress={choose("library")} />
      </View>
    </Sheet>
  );
}

/**
 * The clipping on place keeps pictures inside the rounded border. The remove area lies over the
 * large touch area as its sibling, not its child, and its padding widens the 26 point cross to 42
 * points for the finger.
 */
const styles = StyleSheet.create({
  column: { flex: 1, gap: 6 },
  place: { borderRadius: radii.group, borderWidth: 1, overflow: "hidden" },
  whole: { width: "100%", height: "100%" },
  remove: { position: "absolute", top: 0, right: 0, padding: 8 },
  cross: {
    width: 26,
    height: 26,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radii.round,
    backgroundColor: veils.dark,
  },
  caption: { textAlign: "center" },
  empty: { flex: 1, alignItems: "center", justifyContent: "center", gap: 6, padding: 10 },
  sources: { gap: 12, padding: 16, paddingTop: 24 },
});
