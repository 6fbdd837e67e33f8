import { useEffect, useRef } from "react";
import { ScrollView, StyleSheet } from "react-native";
import { useStore } from "zustand";
import { mediaViewport } from "@/ui/mediaViewport";
import { usePageWidth } from "@/ui/pageWidth";
import { whileScrolling } from "@/ui/whileScrolling";
import { AddTile } from "./AddTile";
import { CharacterTile } from "./CharacterTile";
import { type CharacterEntry, characterChange, type useCarousel } from "./characterEntries";
import { ownGroup, type PhotoAvatarPartProps } from "./photoAvatarPage";

const card = { width: 157, height: 210 };
const gap = 16;
const margin = 24;

interface CharacterCarouselProps extends PhotoAvatarPartProps {
  carousel: ReturnType<typeof useCarousel>;
}

/** Whose face speaks, among all that were looked at. */
export function CharacterCarousel({ page, service, carousel }: CharacterCarouselProps) {
  const { flow, disabled, onEdit } = service;
  const { chosen, entries } = carousel;
  const scroller = useRef<ScrollView>(null);
  const isCovered = useStore(page.store, ({ sheet }) => sheet !== undefined);
  const place = entries.findIndex(({ id }) => id === chosen?.id) + 1;
  const room = usePageWidth() - card.width;

  /** Brings the chosen one to the middle, once a browser has gone back to what opened the sheet. */
  useEffect(() => {
    if (isCovered) return;
    const x = Math.max(0, margin + place * (card.width + gap) - room / 2);
    const timer = setTimeout(() => scroller.current?.scrollTo({ x }), 300);
    return () => clearTimeout(timer);
  }, [isCovered, place, room]);

  function add() {
    page.show({ sheet: "characters", characterGroup: ownGroup });
    flow.refreshCharacters();
  }

  function choose(entry: CharacterEntry) {
    page.say("");
    if (entry.id !== chosen?.id) onEdit(characterChange(entry));
    else if (!entry.imageUrl) flow.readPreview();
  }

  const retry = ({ file }: CharacterEntry) => file && (() => flow.refreshCharacterPreview(file.id));

  return (
    <ScrollView
      ref={scroller}
      horizontal
      showsHorizontalScrollIndicator={false}
      accessibilityRole="radiogroup"
      style={styles.row}
      contentContainerStyle={styles.content}
      {...whileScrolling(mediaViewport.notify)}
    >
      <AddTile title="添加数字人照片" style={[card, chosen && styles.turned]} onPress={add} />
      {entries.map((entry) => (
        <CharacterTile
          key={entry.id}
          label={`角色 ${entry.name}`}
          name={entry.name}
          url={entry.imageUrl}
          size={card}
          isChosen={entry.id === chosen?.id}
          disabled={disabled}
          onRetry={retry(entry)}
          onPress={() => choose(entry)}
        />
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  row: { flexGrow: 0 },
  content: {
    flexGrow: 1,
    justifyContent: "center",
    gap,
    paddingHorizontal: margin,
    paddingVertical: 11,
  },
  turned: { transform: [{ rotate: "-8deg" }] },
});
