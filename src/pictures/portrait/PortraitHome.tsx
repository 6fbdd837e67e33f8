import { FlatList, Pressable, ScrollView, StyleSheet, Text, View } from "react-native";
import { HeaderButton } from "@/ui/HeaderButton";
import { mediaViewport } from "@/ui/mediaViewport";
import { OrlimCover } from "@/ui/OrlimCover";
import { Page } from "@/ui/Page";
import { orlim } from "@/ui/palettes";
import { whileScrolling } from "@/ui/whileScrolling";
import { PortraitCover } from "./PortraitCover";
import { portrait } from "./portrait";
import type { PortraitPage, PortraitTemplate, PortraitViewProps } from "./portraitPage";

/** The channels of the gallery, each with a row of its styles. */
export const PortraitHome = ({ page, onBack }: PortraitViewProps) => (
  <Page
    title="人像写真"
    backLabel="返回全部"
    onBack={onBack}
    corner={<HeaderButton title="创作记录" onPress={() => page.showRecords(true)} />}
    place={page.places.home}
  >
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={styles.strip}
      {...whileScrolling(mediaViewport.notify)}
    >
      {portrait.headList.map(({ id, name, imageUrl }) => (
        <Pressable
          key={id}
          accessibilityRole="button"
          accessibilityLabel={name}
          style={({ pressed }) => [styles.banner, pressed && styles.pressed]}
          onPress={() => page.openChannel(id)}
        >
          <OrlimCover url={imageUrl} height={65} />
          <Text style={styles.bannerName}>{name}</Text>
        </Pressable>
      ))}
    </ScrollView>
    {portrait.detailList.map((channel) => (
      <Channel key={channel.id} page={page} {...channel} />
    ))}
  </Page>
);

interface ChannelProps {
  page: PortraitPage;
  id: number;
  name: string;
  detailList: PortraitTemplate[];
}

const Channel = ({ page, id, name, detailList }: ChannelProps) => (
  <View>
    <View style={styles.heading}>
      <Text accessibilityRole="header" style={styles.name}>
        {name}
      </Text>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`${name}更多`}
        style={styles.more}
        onPress={() => page.openChannel(id)}
      >
        <Text style={styles.moreText}>更多 ›</Text>
      </Pressable>
    </View>
    <FlatList
      horizontal
      showsHorizontalScrollIndicator={false}
      data={detailList}
      keyExtractor={(template) => String(template.id)}
      initialNumToRender={5}
      getItemLayout={(_, index) => ({ length: 113, offset: 113 * index, index })}
      contentContainerStyle={styles.strip}
      renderItem={({ item }) => (
        <PortraitCover
          template={item}
          width={105}
          height={145}
          onPress={() => page.openTemplate(item)}
        />
      )}
      {...whileScrolling(mediaViewport.notify)}
    />
  </View>
);

const styles = StyleSheet.create({
  strip: { gap: 8, paddingHorizontal: 12 },
  banner: { width: 145 },
  pressed: { opacity: 0.75 },
  bannerName: {
    position: "absolute",
    left: 10,
    bottom: 7,
    color: "#ffffff",
    fontSize: 13,
    fontWeight: "600",
    textShadowColor: "#000000b0",
    textShadowRadius: 5,
  },
  heading: { flexDirection: "row", alignItems: "center", paddingHorizontal: 12 },
  name: { flex: 1, color: orlim.ink, fontSize: 16, fontWeight: "600" },
  more: { height: 40, justifyContent: "center" },
  moreText: { color: orlim.muted, fontSize: 12 },
});
