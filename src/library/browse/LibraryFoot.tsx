import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Notice } from "@/ui/Notice";
import { Row } from "@/ui/Row";
import { useTheme } from "@/ui/theme";
import type { UploadFlow } from "../upload/uploadFlow";
import type { LibraryFlow } from "./libraryFlow";
import { useUnfinished } from "./UnfinishedUploads";
import { UploadNotes } from "./UploadNotes";

/** What there is to know, in sight however far the list has been scrolled. */
export function LibraryFoot({ flow, uploads }: { flow: LibraryFlow; uploads: UploadFlow }) {
  const error = useStore(flow.store, (state) => state.error);
  const isCovered = useStore(flow.store, ({ sheet }) => sheet === "uploads");
  const isEmpty = useStore(flow.store, ({ rows }) => rows.length === 0);
  const isQuiet = useStore(
    uploads.store,
    (state) => !state.uploading && !state.status && !state.error && !state.notice,
  );
  const unfinished = useUnfinished(uploads);
  const { surface, line } = useTheme();
  if (error === "" && isQuiet && unfinished.length === 0) return null;
  return (
    <View style={[styles.foot, { backgroundColor: surface, borderTopColor: line }]}>
      <View style={styles.notes}>
        {!isCovered && <UploadNotes uploads={uploads} />}
        <Notice
          text={error}
          action={isEmpty ? { title: "刷新列表", onPress: flow.refresh } : undefined}
        />
      </View>
      {unfinished.length > 0 && (
        <Row
          title="未确认的上传"
          value={`${unfinished.length}`}
          icon="upload"
          onPress={() => flow.openSheet("uploads")}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  foot: { paddingVertical: 8, borderTopWidth: StyleSheet.hairlineWidth },
  notes: { gap: 8, paddingHorizontal: 16 },
});
