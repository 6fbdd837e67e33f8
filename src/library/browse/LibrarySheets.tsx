import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Sheet } from "@/ui/overlays/Sheet";
import { MediaPreview } from "../MediaPreview";
import type { TeamMember } from "../upload/uploadSource";
import { CloudManagement } from "./CloudManagement";
import { LibraryMenu } from "./LibraryMenu";
import { currentFolderId, type LibraryFlow, type LibraryState } from "./libraryFlow";
import { UnfinishedUploads, type UploadsProps } from "./UnfinishedUploads";

interface LibrarySheetsProps extends UploadsProps {
  flow: LibraryFlow;
  member: TeamMember;
  /** The library is there to choose a file from. */
  isSelection: boolean;
}

/** What comes up over the list, one at a time. */
export function LibrarySheets({ flow, member, isSelection, ...uploads }: LibrarySheetsProps) {
  const name = useStore(flow.store, sheetName);
  const { preview, edit, summary } = useStore(flow.store);
  const folderId = useStore(flow.store, currentFolderId);
  return (
    <Sheet name={name} closeLabel="返回素材列表" onClose={flow.closeSheet}>
      {name === "menu" && <LibraryMenu flow={flow} isSelection={isSelection} />}
      {name === "uploads" && <UnfinishedUploads {...uploads} />}
      {preview && (
        <View style={styles.preview}>
          <MediaPreview {...preview} accountId={member.accountId} onClose={flow.closeSheet} />
        </View>
      )}
      {edit && summary && folderId !== undefined && (
        <CloudManagement
          accountId={member.accountId}
          teamId={member.teamId}
          rootId={summary.root.id}
          parentId={folderId}
          edit={edit}
          onClose={flow.closeEdit}
          onChanged={flow.onEdited}
          onBusy={flow.setEditBusy}
        />
      )}
    </Sheet>
  );
}

function sheetName({ sheet, preview, edit }: LibraryState): string | undefined {
  if (edit) return "file" in edit ? `${edit.action} ${edit.file.id}` : edit.action;
  return preview ? `preview ${preview.file.id}` : sheet;
}

const styles = StyleSheet.create({ preview: { padding: 16 } });
