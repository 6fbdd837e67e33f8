import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { useStore } from "zustand";
import { ChoiceRow } from "@/ui/Choices";
import { useContentWidth } from "../contentWidth";
import type { StockActor } from "../lumoActors";
import { Heading } from "../sheets/Heading";
import { ActorLink, ActorTile, TeamActorTile } from "./ActorTile";
import { actorRoleKey, hasActor } from "./creationForm";
import type { CreationPage } from "./creationPage";
import { OptionRow } from "./OptionRow";

/** Who is to be seen in the film. */
export function ActorChoice({ page }: { page: CreationPage }) {
  const stockActor = useStore(page.store, ({ form }) => form.stockActor);
  const side = Math.floor((useContentWidth() - 3 * styles.grid.gap) / 4);
  const { tool, stockActors } = page.place;
  if (tool.isGuided) {
    return (
      <View style={styles.column}>
        <Heading title="选择模特" />
        <View accessibilityRole="radiogroup" style={styles.grid}>
          <Actors page={page} actors={stockActors} style={{ width: side, height: side }} />
        </View>
      </View>
    );
  }
  const first = stockActors.slice(0, 5);
  const isFirst = first.some(({ taskId }) => taskId === stockActor?.taskId);
  const actors = stockActor && !isFirst ? [stockActor, ...first] : first;
  return (
    <View style={styles.column}>
      <Heading title="选择模特（可选）" action="全部" onPress={page.openActors} />
      <View style={styles.bleed}>
        <ChoiceRow>
          <Actors page={page} actors={actors} most={6} />
        </ChoiceRow>
      </View>
      <RoleChoice page={page} />
    </View>
  );
}

interface ActorsProps {
  page: CreationPage;
  actors: readonly StockActor[];
  /** How many of the team's photos there is room for. */
  most?: number;
  style?: StyleProp<ViewStyle>;
}

function Actors({ page, actors, most, style }: ActorsProps) {
  const { stockActor, slots } = useStore(page.store, ({ form }) => form);
  const teamActors = useStore(page.page, (state) => state.teamActors);
  const { actor: photo } = slots;
  const others = teamActors.filter(({ id }) => id !== photo?.id).slice(0, most);
  return (
    <>
      <ActorLink
        icon="user"
        title="自定义"
        label="自定义模特"
        style={style}
        onPress={() => page.show("actor")}
      />
      {photo && (
        <TeamActorTile
          isChosen
          page={page}
          file={photo}
          label={`取消模特 ${photo.name}`}
          style={style}
          onPress={() => page.removeSlot("actor")}
        />
      )}
      {actors.map((actor) => (
        <ActorTile
          key={actor.taskId}
          actor={actor}
          isChosen={actor.taskId === stockActor?.taskId}
          style={style}
          onPress={() => page.castActor(actor)}
        />
      ))}
      {others.map((file) => (
        <TeamActorTile
          key={file.id}
          page={page}
          file={file}
          label={`使用模特 ${file.name}`}
          style={style}
          onPress={() => page.setActor({ file })}
        />
      ))}
      <ActorLink
        icon="folder"
        title="团队模特照"
        style={style}
        onPress={() => page.pick("actor")}
      />
    </>
  );
}

/** A template can have several parts; somebody from elsewhere has to be given one. */
function RoleChoice({ page }: { page: CreationPage }) {
  const form = useStore(page.store, (state) => state.form);
  const { isTemplateTool, performerFields } = page.place;
  const isOwn = actorRoleKey(page.place, { ...form, actorRole: "" }) !== "";
  if (!isTemplateTool || !hasActor(form) || isOwn || performerFields.length < 2) return null;
  return (
    <OptionRow
      title="出演角色"
      options={performerFields.map(({ ai_key, name }) => ({ value: ai_key, name }))}
      value={form.actorRole}
      onChange={(actorRole) => page.edit({ actorRole })}
    />
  );
}

const styles = StyleSheet.create({
  column: { gap: 10 },
  grid: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  /** The row scrolls to the edges of the page. */
  bleed: { marginHorizontal: -12 },
});
