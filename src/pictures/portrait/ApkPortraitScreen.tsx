import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { ChannelSheet } from "@/templates/ChannelSheet";
import { Notice } from "@/ui/Notice";
import { pageWide } from "@/ui/pageWidth";
import { PhotoNotice } from "./PhotoNotice";
import { PortraitDetail } from "./PortraitDetail";
import { PortraitHome } from "./PortraitHome";
import { PortraitLibrary } from "./PortraitLibrary";
import { portrait } from "./portrait";
import type { PortraitViewProps } from "./portraitPage";

const views = { home: PortraitHome, library: PortraitLibrary, detail: PortraitDetail };
const sheetLabels = {
  shade: "关闭写真频道",
  close: "收起全部频道",
  channel: (name: string) => `${name}频道`,
};

/** The gallery of styles, and the form of the chosen one. */
export function ApkPortraitScreen(props: PortraitViewProps) {
  const { flow, page } = props;
  const { view, sheet, channelId, openings } = useStore(page.store);
  const flowError = useStore(flow.steps.state, (state) => state.error);
  const pageError = useStore(page.store, (state) => state.error);
  const error = flowError || pageError;
  const CurrentView = views[view];
  return (
    <View style={styles.page}>
      <CurrentView key={view === "library" ? openings : view} {...props} />
      {error !== "" && (
        <View style={styles.error}>
          <Notice text={error} />
        </View>
      )}
      <ChannelSheet
        channels={portrait.detailList}
        labels={sheetLabels}
        isOpen={sheet === "channels"}
        chosen={channelId}
        onChoose={page.openChannel}
        onClose={() => page.showSheet()}
      />
      <PhotoNotice flow={flow} page={page} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  error: { ...pageWide, padding: 12, paddingTop: 0 },
});
