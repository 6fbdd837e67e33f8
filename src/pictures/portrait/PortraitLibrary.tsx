import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { TemplateChannels } from "@/templates/TemplateChannels";
import { BackButton } from "@/ui/BackButton";
import { ListPage } from "@/ui/Page";
import { usePageWidth } from "@/ui/pageWidth";
import { PortraitCover } from "./PortraitCover";
import { portrait } from "./portrait";
import type { PortraitViewProps } from "./portraitPage";

/** All styles of one channel. */
export function PortraitLibrary({ page, records, onBack }: PortraitViewProps) {
  const channelId = useStore(page.store, (state) => state.channelId);
  const isMenuOpen = useStore(page.store, ({ sheet }) => sheet === "channels");
  const height = ((usePageWidth() - 32) / 2) * (4 / 3);
  const channels = portrait.detailList;
  const channel = channels.find(({ id }) => id === channelId) ?? channels[0];
  return (
    <ListPage
      place={page.places.library}
      header={
        <View style={styles.header}>
          <BackButton label="返回写真首页" style={styles.back} onPress={onBack} />
          <View style={styles.channels}>
            <TemplateChannels
              channels={channels}
              chosen={channelId}
              sheetLabel="全部写真频道"
              isSheetOpen={isMenuOpen}
              onChoose={page.openChannel}
              onOpenSheet={() => page.showSheet("channels")}
            />
          </View>
        </View>
      }
      entries={channel?.detailList ?? []}
      keyOf={({ id }) => String(id)}
      columns={2}
      show={(template) => (
        <PortraitCover page={page} records={records} template={template} height={height} />
      )}
    />
  );
}

const styles = StyleSheet.create({
  header: { height: 52, flexDirection: "row", alignItems: "center", paddingLeft: 12 },
  back: { width: 32 },
  channels: { flex: 1, minWidth: 0 },
});
