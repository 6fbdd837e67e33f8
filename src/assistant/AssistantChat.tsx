import { useRef } from "react";
import { Pressable, ScrollView, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { BackButton } from "@/ui/BackButton";
import { Gradient } from "@/ui/Gradient";
import { orlim } from "@/ui/palettes";
import { AssistantAvatar } from "./AssistantAvatar";
import { AssistantComposer } from "./AssistantComposer";
import { type AssistantCard, assistantCards } from "./assistantCards";
import type { AssistantPage } from "./assistantPage";
import type { AssistantPreferences } from "./assistantPreferences";
import { IconButton } from "./IconButton";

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
          <Text numberOfLines={1} style={styles.nickname}>
            {preferences.nickname}
          </Text>
          <Text numberOfLines={1} style={styles.status}>
            待命中，等待你的指令
          </Text>
        </View>
        <IconButton
          picture={taskList}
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
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={card.title}
      aria-selected={isSelected}
      style={({ pressed }) => [
        styles.card,
        isSelected && styles.selectedCard,
        pressed && styles.pressed,
      ]}
      onPress={() => page.selectCard(card.key)}
    >
      <Gradient from={card.color} to={orlim.page} direction="diagonal" />
      <Text style={styles.icon}>{card.icon}</Text>
      <Text numberOfLines={1} style={styles.title}>
        {card.title}
      </Text>
      <Text style={styles.arrow}>›</Text>
    </Pressable>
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
  names: { flex: 1, gap: 1, paddingHorizontal: 10 },
  nickname: { color: orlim.ink, fontSize: 16, fontWeight: "600", lineHeight: 22 },
  status: { color: orlim.secondary, fontSize: 11, lineHeight: 15 },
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
    borderColor: "#ffffff14",
    overflow: "hidden",
  },
  selectedCard: { borderColor: "#6f9bff" },
  pressed: { opacity: 0.7 },
  icon: {
    width: 34,
    borderRadius: 11,
    backgroundColor: "#ffffff12",
    color: "#dfe4ff",
    fontSize: 17,
    lineHeight: 34,
    textAlign: "center",
  },
  title: { flex: 1, color: orlim.ink, fontSize: 14, fontWeight: "500" },
  arrow: { color: orlim.muted, fontSize: 18, lineHeight: 22 },
});
