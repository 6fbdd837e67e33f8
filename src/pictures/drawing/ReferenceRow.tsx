/*
 * Draws the row for the reference picture: a square that opens the choice of a photo, and beside
 * it a button to drop what is there. The form holds the saved reference and the id of a pending
 * upload, while flow.view holds the photo just picked. Both parts read these two stores and send
 * each press to the flow.
 */
import { Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { CloudImagePreview } from "@/library/CloudImagePreview";
import { useLocked } from "@/paid/toolControls";
import { Picture } from "@/platform/Picture";
import { orlim } from "@/ui/palettes";
import { UIIcon } from "@/ui/UIIcon";
import type { DrawingFlow } from "./drawingFlow";

interface ReferenceRowProps {
  flow: DrawingFlow;
  accountId: string;
  teamId: number;
}

/** The one picture that a drawing may go by. */
export function ReferenceRow(props: ReferenceRowProps) {
  const { flow } = props;
  const { pendingReferenceUpload, reference } = useStore(flow.store, ({ form }) => form);
  const picked = useStore(flow.view, (view) => view.picked);
  // One lock for both buttons, so a picture can't be replaced or dropped while the flow is locked.
  const isLocked = useLocked(flow);
  // Picks the words of both buttons: with a pending upload they speak of going on with it or
  // calling it off.
  const isPending = pendingReferenceUpload !== undefined;
  return (
    <View style={styles.row}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={isPending ? "继续上传绘图参考图片" : "上传绘图参考图片"}
        disabled={isLocked}
        style={({ pressed }) => [styles.picture, pressed && styles.pressed]}
        onPress={flow.openReference}
      >
        <ReferencePicture {...props} />
      </Pressable>
      {(isPending || reference || picked) && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={isPending ? "取消本次换图" : "移除绘图参考图片"}
          disabled={isLocked}
          style={styles.drop}
          onPress={flow.dropReference}
        >
          <Text style={styles.dropText}>{isPending ? "取消本次换图" : "移除"}</Text>
        </Pressable>
      )}
    </View>
  );
}

/**
 * Chooses by order: a pending upload, then the picked photo, then the plus sign, and last the
 * saved reference.
 */
function ReferencePicture({ flow, accountId, teamId }: ReferenceRowProps) {
  const { pendingReferenceUpload, reference } = useStore(flow.store, ({ form }) => form);
  const picked = useStore(flow.view, (view) => view.picked);
  if (pendingReferenceUpload) return <Text style={styles.resume}>继续上传</Text>;
  // The picked photo goes before the saved one, so that the user sees the new choice while the
  // form still has the old. It is drawn straight from its own address.
  if (picked) return <Picture address={picked.uri} style={styles.fill} />;
  if (!reference) return <UIIcon name="plus" size={20} color={orlim.muted} />;
  // The saved picture is a file of the cloud library, so it needs the account and the team to be
  // read.
  return (
    <CloudImagePreview
      accountId={accountId}
      teamId={teamId}
      fileId={reference.id}
      file={reference}
      fit="cover"
      label="绘图参考图片"
    />
  );
}

/**
 * The words in the square are 12 points in size: two characters take 24 of the 28 points and a
 * third doesn't fit. Four characters thus make two lines of 16, 32 points in a square of 49.
 */
const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  picture: {
    width: 49,
    height: 49,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 10,
    borderWidth: 1,
    borderStyle: "dashed",
    borderColor: "#5a6166",
    overflow: "hidden",
  },
  pressed: { opacity: 0.7 },
  fill: { width: "100%", height: "100%" },
  resume: { width: 28, color: orlim.secondary, fontSize: 12, lineHeight: 16, textAlign: "center" },
  drop: { minHeight: 44, justifyContent: "center" },
  dropText: { color: orlim.secondary, fontSize: 13 },
});
