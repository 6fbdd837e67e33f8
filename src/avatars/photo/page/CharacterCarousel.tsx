import { useRef } from "react";
import { ScrollView, StyleSheet } from "react-native";
import { mediaViewport } from "@/ui/mediaViewport";
import { whileScrolling } from "@/ui/whileScrolling";
import { AddTile } from "./AddTile";
import { CharacterTile } from "./CharacterTile";
import { type CharacterEntry, characterChange, type useCarousel } from "./characterEntries";
import { ownGroup, type PhotoAvatarPartProps } from "./photoAvatarPage";

const card = { width: 157, height: 210 };

interface CharacterCarouselProps extends PhotoAvatarPartProps {
  carousel: ReturnType<typeof useCarousel>;
}

/** Whose face speaks, among all that were looked at. */
export function CharacterCarousel({ page, service, carousel }: CharacterCarouselProps) {
  const { flow, disabled, onEdit } = service;
  const { chosen, entries } = carousel;
  const scroller = useRef<ScrollView>(null);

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
      // Whoever was chosen last stands at the end.
      onContentSizeChange={() => scroller.current?.scrollToEnd()}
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
    gap: 16,
    paddingHorizontal: 24,
    paddingVertical: 11,
  },
  turned: { transform: [{ rotate: "-8deg" }] },
});
