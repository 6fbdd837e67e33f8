import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { HeaderButton } from "@/ui/HeaderButton";
import { PageHeader } from "@/ui/PageHeader";
import { isDarkPage, isOnTab } from "./shell/layout";
import { closeFeature, navigate } from "./shell/navigation";
import type { Shell } from "./shell/shell";

/** Of the writing tools and of their list. It stays while the page scrolls under it. */
export function WritingHeader({ shell }: { shell: Shell }) {
  const { store } = shell;
  const writing = useStore(store, ({ loginState, openFeature }) =>
    loginState === "closed" ? openFeature?.writing : undefined,
  );
  const isList = useStore(store, (state) => isOnTab(state) && state.selectedTab === "更多AI功能");
  if (writing) {
    return (
      <View style={styles.fixed}>
        <PageHeader
          title={writing.title}
          backLabel="返回更多AI功能"
          onBack={() => closeFeature(shell)}
        >
          {writing.txtToVideo && (
            <HeaderButton title="生成记录" onPress={() => store.setState({ historyOpen: true })} />
          )}
        </PageHeader>
      </View>
    );
  }
  if (!isList) return null;
  return (
    <View style={styles.fixed}>
      <PageHeader title="更多AI功能" backLabel="返回全部" onBack={() => navigate(shell, "全部")} />
    </View>
  );
}

/** The way back from the pages of works and files. */
export function LibraryHeader({ shell }: { shell: Shell }) {
  const tab = useStore(shell.store, (state) => (isOnTab(state) ? state.selectedTab : undefined));
  const returnTab = useStore(shell.store, (state) => state.returnTab);
  const _isDark = useStore(shell.store, isDarkPage);
  if (tab !== "任务" && tab !== "素材") return null;
  return (
    <PageHeader
      title={tab === "任务" ? "作品" : "素材"}
      backLabel="返回来源页面"
      onBack={() => navigate(shell, returnTab)}
    />
  );
}

const styles = StyleSheet.create({
  fixed: { paddingHorizontal: 16 },
});
