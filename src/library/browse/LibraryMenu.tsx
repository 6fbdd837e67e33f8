import { View } from "react-native";
import { useStore } from "zustand";
import { Row } from "@/ui/Row";
import type { LibraryFlow } from "./libraryFlow";

interface LibraryMenuProps {
  flow: LibraryFlow;
  /** The library is there to choose a file from. */
  isSelection: boolean;
}

export function LibraryMenu({ flow, isSelection }: LibraryMenuProps) {
  const isTrash = useStore(flow.store, (state) => state.search.isTrash);
  const canEdit = useStore(flow.store, ({ summary }) => summary?.canEdit === true);
  return (
    <View style={{ paddingVertical: 8 }}>
      {!isSelection && !isTrash && canEdit && (
        <Row icon="folder" title="新建文件夹" onPress={() => flow.openEdit({ action: "create" })} />
      )}
      {!isSelection && (
        <Row
          icon={isTrash ? "folder" : "trash"}
          title={isTrash ? "返回素材" : "回收站"}
          onPress={flow.toggleTrash}
        />
      )}
      <Row icon="clock" title="刷新列表" onPress={flow.refresh} />
    </View>
  );
}
