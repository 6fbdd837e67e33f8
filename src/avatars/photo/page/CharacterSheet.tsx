/*
 * Fills a sheet with picture tiles, three to a row, under a line of group tabs. The chosen tab is
 * kept in the page store, and the rest follows from whether its id belongs to a catalog group. If
 * it does, the tiles come from the catalog list; if not, they come from the team's rows in the
 * flow, behind a tile for adding one and above a note on the reading. Both ways end in the same
 * tile, which hands the picked character to the form and then closes the sheet.
 */
import { ActivityIndicator, ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useWindowSize } from "@/platform/frame";
import { mediaViewport } from "@/ui/mediaViewport";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { whileScrolling } from "@/ui/whileScrolling";
import { characterGroups } from "../photoAvatarCatalog";
import { AddTile } from "./AddTile";
import { CharacterTile, tileGap, tileMargin, useTileSize } from "./CharacterTile";
import { type CharacterEntry, characterWithVoice, ownCharacter } from "./characterEntries";
import { GroupTabs } from "./GroupTabs";
import { ownGroup, type PhotoAvatarPartProps } from "./photoAvatarPage";

/**
 * The team's own tab stands before those of the catalog. It exists only in this list for the tabs;
 * the lookup of the chosen group goes through the catalog alone.
 */
const groups = [{ id: ownGroup, name: "我的角色" }, ...characterGroups];

/** Who can speak: what the team has saved, and the characters of the catalog. */
export function CharacterSheet({ page, service }: PhotoAvatarPartProps) {
  const { flow, error } = service;
  const groupId = useStore(page.store, ({ characterGroup }) => characterGroup);
  // Stays undefined for the team's own tab, and for an id that no catalog group has. Everything
  // below takes a missing group to mean the team's characters.
  const group = characterGroups.find(({ id }) => id === groupId);
  // The scroller inside has flex 1, so it needs a sheet of fixed height to fill. A window 800 high
  // gives 512.
  const height = useWindowSize().height * 0.64;

  const scrolling = whileScrolling(({ nativeEvent }) => {
    const { contentOffset, contentSize, layoutMeasurement } = nativeEvent;
    mediaViewport.notify();
    // What is still hidden under the lower edge. With content of 1000, an offset of 500 and a
    // visible height of 420, 80 are left, so more is loaded. Content shorter than the view gives a
    // negative number and counts as near the end too.
    const below = contentSize.height - contentOffset.y - layoutMeasurement.height;
    // Catalog groups are drawn whole, so only the team's list has more to load. Events close to
    // the end can each ask again.
    if (!group && below < 100) flow.loadMoreCharacters();
  });

  return (
    <View style={[styles.sheet, { height }]}>
      <Text kind="title" style={styles.title}>
        选择角色
      </Text>
      <GroupTabs
        groups={groups}
        chosenId={groupId}
        onChoose={(id) => page.show({ characterGroup: id })}
      />
      <ScrollView key={groupId} style={styles.scroller} {...scrolling}>
        <View style={styles.grid}>
          {group ? (
            group.characterList.map((character) => (
              <Tile
                key={character.id}
                page={page}
                service={service}
                entry={character}
                label={`选择素材角色 ${character.name}`}
              />
            ))
          ) : (
            <OwnCharacters page={page} service={service} />
          )}
        </View>
        {!group && <Reading service={service} />}
      </ScrollView>
      {error !== "" && (
        <View style={styles.notice}>
          <Notice text={error} />
        </View>
      )}
    </View>
  );
}

function OwnCharacters({ page, service }: PhotoAvatarPartProps) {
  // Reads the rows from their own store, so a page that arrives later shows up here. With no rows
  // yet, the tile for adding one still stands.
  const rows = useStore(service.flow.characters, (state) => state.rows);
  return (
    <>
      <AddTile title="添加角色" style={useTileSize(3)} onPress={() => page.openSheet("add")} />
      {rows.map((character) => (
        <Tile
          key={character.file.id}
          page={page}
          service={service}
          entry={ownCharacter(character)}
          label={`选择我的角色 ${character.file.name}`}
        />
      ))}
    </>
  );
}

/** How reading the team's characters goes, where there is anything to say about it. */
function Reading({ service }: Pick<PhotoAvatarPartProps, "service">) {
  const { characterSteps, refreshCharacters } = service.flow;
  // Being busy is looked at first, so during another try the spinner takes the place of the old
  // error and its button.
  const { busy, error } = useStore(characterSteps.state);
  if (busy) return <ActivityIndicator style={styles.reading} />;
  if (error === "") return null;
  return (
    <View style={styles.notice}>
      <Notice text={error} action={{ title: "重新读取角色", onPress: refreshCharacters }} />
    </View>
  );
}

interface TileProps extends PhotoAvatarPartProps {
  entry: CharacterEntry;
  label: string;
}

function Tile({ page, service, entry, label }: TileProps) {
  const { flow, disabled, onEdit } = service;
  // Only an entry with a file gets a way to refresh its preview, because the refresh goes by the
  // file's id.
  const { name, imageUrl, file } = entry;
  function choose() {
    onEdit(characterWithVoice(entry));
    page.closeSheet();
  }
  return (
    <CharacterTile
      label={label}
      name={name}
      url={imageUrl}
      size={useTileSize(3)}
      disabled={disabled}
      onRetry={file && (() => flow.refreshCharacterPreview(file.id))}
      onPress={choose}
    />
  );
}

const styles = StyleSheet.create({
  sheet: { gap: 12, paddingTop: 20 },
  title: { paddingHorizontal: tileMargin },
  scroller: { flex: 1 },
  grid: {
    flexDirection: "row",
    flexWrap: "wrap",
    gap: tileGap,
    paddingHorizontal: tileMargin,
    paddingBottom: 16,
  },
  reading: { padding: 16 },
  notice: { paddingHorizontal: tileMargin, paddingBottom: 12 },
});
