import { useRef } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { BackButton } from "@/ui/BackButton";
import { Gradient } from "@/ui/Gradient";
import { IconButton } from "@/ui/IconButton";
import { usePageWidth } from "@/ui/pageWidth";
import { veils } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import { AssistantAvatar } from "./AssistantAvatar";
import { AssistantComposer } from "./AssistantComposer";
import { type AssistantCard, assistantCards } from "./assistantCatalog";
import type { AssistantPage } from "./assistantPage";
import type { AssistantPreferences } from "./assistantPreferences";

const backdrop = require("../../assets/orlim-apk/agent/empty_bg.png");
const slogan = require("../../assets/orlim-apk/agent/empty_title.png");
const taskList = require("../../assets/orlim-apk/agent/menu.png");

interface AssistantChatProps {
  page: AssistantPage;
  preferences: AssistantPreferences;
  onBack(): void;
}

export function AssistantChat({ page, preferences, onBack }: AssistantChatProps) {
  const scroller = useRef<ScrollView>(null);
  // On a low phone the suggestions leave little room: it goes to the cards.
  const showCards = () => {
    if (page.store.getState().card) scroller.current?.scrollToEnd();
  };
  return (
    <View style={styles.page}>
      <ShippedPicture picture={backdrop} fit="stretch" style={styles.backdrop} />
      <View style={styles.header}>
        <BackButton label="返回首页" style={styles.back} onPress={onBack} />
        <AssistantAvatar size={35} />
        <View style={styles.names}>
          <Text kind="section" numberOfLines={1}>
            {preferences.nickname}
          </Text>
          <Text kind="tiny" tone="body" numberOfLines={1}>
            待命中，等待你的指令
          </Text>
        </View>
        <IconButton
          picture={taskList}
          size={24}
          label="任务列表"
          onPress={() => page.show({ isDrawerOpen: true })}
        />
      </View>
      <ScrollView
        ref={scroller}
        style={styles.page}
        contentContainerStyle={styles.content}
        onLayout={showCards}
      >
        <View accessible accessibilityRole="header" accessibilityLabel="今天想创作什么？">
          <ShippedPicture picture={slogan} style={styles.slogan} />
        </View>
        <View style={styles.cards}>
          {assistantCards.map((card) => (
            <Card key={card.key} card={card} page={page} />
          ))}
        </View>
      </ScrollView>
      <AssistantComposer page={page} font={preferences.font} />
    </View>
  );
}

function Card({ card, page }: { card: AssistantCard; page: AssistantPage }) {
  const isSelected = useStore(page.store, (state) => state.card === card.key);
  const theme = useTheme();
  return (
    <Touch
      label={card.title}
      aria-selected={isSelected}
      style={[styles.card, { borderColor: isSelected ? theme.link : veils.light }]}
      onPress={() => page.selectCard(card.key)}
    >
      <Gradient from={card.color} to={theme.page} direction="diagonal" />
      <Text tone="ink" style={styles.icon}>
        {card.icon}
      </Text>
      <Text tone="ink" numberOfLines={1} style={styles.title}>
        {card.title}
      </Text>
      {usePageWidth() >= 350 && (
        <Text tone="muted" style={styles.arrow}>
          ›
        </Text>
      )}
    </Touch>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  backdrop: {
    position: "absolute",
    top: 0,
    width: "100%",
    height: "auto",
    aspectRatio: 1125 / 861,
  },
  header: { height: 56, flexDirection: "row", alignItems: "center", paddingHorizontal: 12 },
  back: { width: 36 },
  names: { flex: 1, paddingHorizontal: 10 },
  // The slogan stands below the light in the backdrop, which grows with the page's width.
  content: { gap: 28, paddingTop: "23.6%", paddingHorizontal: 16, paddingBottom: 20 },
  slogan: { alignSelf: "center", width: "66.67%", height: 66 },
  cards: { flexDirection: "row", flexWrap: "wrap", justifyContent: "space-between", rowGap: 10 },
  card: {
    width: "48.8%",
    height: 57,
    flexDirection: "row",
    alignItems: "center",
    gap: 10,
    paddingLeft: 11,
    paddingRight: 13,
    borderRadius: 16,
    borderWidth: 1,
    overflow: "hidden",
  },
  icon: {
    width: 34,
    borderRadius: 11,
    backgroundColor: veils.light,
    fontSize: 17,
    lineHeight: 34,
    textAlign: "center",
  },
  title: { flex: 1, fontWeight: "500" },
  arrow: { fontSize: 18 },
});
