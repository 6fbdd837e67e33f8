import type { ComponentType } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { LibraryPicker } from "@/library/LibraryPicker";
import { ApkSampleVideo } from "@/ui/ApkSampleVideo";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { LumoActorSheet } from "../actors/LumoActorSheet";
import type { LumoTemplate } from "../catalog/catalogRows";
import { lumoCover, lumoMedia, lumoShopping } from "../catalog/lumoCatalog";
import { useContentWidth } from "../contentWidth";
import { LumoCopySheet } from "../copy/LumoCopySheet";
import { LumoCover } from "../feed/LumoCover";
import { Sheet } from "../sheets/Sheet";
import { ActorLink, ActorTile, actorSide } from "./ActorTile";
import { CreationOptions } from "./CreationOptions";
import type { CopyKind, CreationPage, CreationSheet } from "./creationPage";

interface CreationSheetsProps {
  page: CreationPage;
  /** Opens the page of another template. */
  onTemplate(templateId: number): void;
}
type PageProps = Pick<CreationSheetsProps, "page">;

const linkHelp =
  "在抖音单个商品的详情页点「分享 → 复制链接」，将链接或分享文案粘贴到输入框，再点「提取商品图」。公开商品图会存入当前团队素材。";

/** All that comes up over the form. */
export function CreationSheets({ page, onTemplate }: CreationSheetsProps) {
  return (
    <>
      <OpenSheet page={page} onTemplate={onTemplate} />
      <SamplePage page={page} />
      <TeamFiles page={page} />
    </>
  );
}

const sheets: Record<CreationSheet, ComponentType<CreationSheetsProps>> = {
  selling: ({ page }) => <Copy page={page} kind="selling" />,
  script: ({ page }) => <Copy page={page} kind="script" />,
  copy: ({ page }) => <Copy page={page} kind="copy" />,
  actor: CustomActor,
  portraits: AllActors,
  help: LinkHelp,
  params: Options,
  cases: Cases,
  templates: Templates,
};

function OpenSheet(props: CreationSheetsProps) {
  const sheet = useStore(props.page.page, (state) => state.sheet);
  const Shown = sheet && sheets[sheet];
  return Shown && <Shown {...props} />;
}

function LinkHelp({ page }: PageProps) {
  return (
    <Sheet title="如何获取链接" onClose={() => page.show()}>
      <Text>{linkHelp}</Text>
    </Sheet>
  );
}

function Options({ page }: PageProps) {
  const close = () => page.show();
  return (
    <Sheet
      title="生成参数"
      footer={<Button kind="main" title="完成" onPress={close} />}
      onClose={close}
    >
      <CreationOptions page={page} />
    </Sheet>
  );
}

function Cases({ page }: PageProps) {
  const play = (item: LumoTemplate) => {
    page.show();
    page.play(item);
  };
  return (
    <Sheet title="案例" onClose={() => page.show()}>
      <Tiles items={page.place.cases} onChoose={play} />
    </Sheet>
  );
}

function Templates({ page, onTemplate }: CreationSheetsProps) {
  const change = ({ id }: LumoTemplate) => {
    page.show();
    if (id !== page.place.templateId) onTemplate(id);
  };
  return (
    <Sheet title="切换模版" onClose={() => page.show()}>
      <Tiles items={lumoShopping} onChoose={change} />
    </Sheet>
  );
}

function Copy({ page, kind }: { page: CreationPage; kind: CopyKind }) {
  // A form that changes while a text is written gives another key, which refuses the text.
  const applyKey = page.applyKey();
  const isLeaving = useStore(page.page, ({ copyPurpose }) => copyPurpose !== undefined);
  return (
    <LumoCopySheet
      {...page.scope}
      input={page.copyInput(kind)}
      applyKey={applyKey}
      onSkip={isLeaving ? page.leaveCopy : undefined}
      onClose={() => page.show()}
      onUse={(content) => page.takeCopy(content, applyKey)}
    />
  );
}

function CustomActor({ page }: PageProps) {
  const { accountId, teamId, toolId, templateId = "new" } = page.scope;
  return (
    <LumoActorSheet
      accountId={accountId}
      teamId={teamId}
      scope={`${toolId}-${templateId}`}
      onClose={() => page.show()}
      onUse={(file) => {
        page.setActor({ file });
        page.show();
      }}
    />
  );
}

const leastGap = 10;

/** Spreads tiles over the whole width of a sheet. */
function useActorGap(): number {
  const width = useContentWidth();
  const columns = Math.floor((width + leastGap) / (actorSide + leastGap));
  return Math.floor((width - columns * actorSide) / (columns - 1));
}

function AllActors({ page }: PageProps) {
  const gap = useActorGap();
  const stockActor = useStore(page.store, ({ form }) => form.stockActor);
  const pending = useStore(page.page, (state) => state.pending);
  const { actor: chosen } = pending ?? { actor: stockActor };

  function pickPhoto() {
    page.show();
    page.pick("actor");
  }

  return (
    <Sheet
      tall
      title="全部模特"
      footer={
        <View style={styles.actions}>
          <Button title="选择团队模特照" onPress={pickPhoto} />
          <Button kind="main" title="确定" onPress={page.confirmActor} />
        </View>
      }
      onClose={() => page.show()}
    >
      <View accessibilityRole="radiogroup" style={[styles.tiles, { gap }]}>
        <ActorLink
          icon="user"
          title="自定义"
          label="自定义模特"
          onPress={() => page.show("actor")}
        />
        {page.place.stockActors.map((actor) => (
          <ActorTile
            key={actor.taskId}
            actor={actor}
            isChosen={actor.taskId === chosen?.taskId}
            onPress={() => page.considerActor(actor)}
          />
        ))}
      </View>
    </Sheet>
  );
}

interface TilesProps {
  items: readonly LumoTemplate[];
  onChoose(item: LumoTemplate): void;
}

function Tiles({ items, onChoose }: TilesProps) {
  const width = Math.floor((useContentWidth() - leastGap) / 2);
  return (
    <View style={styles.tiles}>
      {items.map((item) => (
        <Touch
          key={item.id}
          label={item.name}
          style={[styles.tile, { width }]}
          onPress={() => onChoose(item)}
        >
          <LumoCover url={lumoCover(item)} height={200} keeps="top" />
          <Text kind="small" numberOfLines={1}>
            {item.name}
          </Text>
        </Touch>
      ))}
    </View>
  );
}

function SamplePage({ page }: PageProps) {
  const playing = useStore(page.page, (state) => state.playing);
  if (!playing) return null;
  const { name, video } = playing;
  return (
    <Sheet title={name} onClose={() => page.play()}>
      <ApkSampleVideo url={lumoMedia(video)} label={name} height={320} />
    </Sheet>
  );
}

/** The team's library, which takes files of the phone too. */
function TeamFiles({ page }: PageProps) {
  const picker = useStore(page.page, (state) => state.picker);
  const { accountId, teamId } = page.scope;
  return (
    <LibraryPicker
      visible={picker !== ""}
      title="选择素材"
      backLabel="返回创作"
      error=""
      accountId={accountId}
      teamId={teamId}
      allowedMediaKinds={picker === "reference" ? ["video"] : ["image"]}
      onBack={() => page.pick("")}
      onSelect={page.choose}
    />
  );
}

const styles = StyleSheet.create({
  actions: { gap: 8 },
  tiles: { flexDirection: "row", flexWrap: "wrap", gap: leastGap },
  tile: { gap: 6 },
});
