import { type ReactElement, useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { CloudImagePreview } from "@/library/CloudImagePreview";
import { Button } from "@/ui/Button";
import { Choice, ChoiceRow } from "@/ui/Choices";
import { Notice } from "@/ui/Notice";
import { OrlimCover } from "@/ui/OrlimCover";
import { ListPage } from "@/ui/Page";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { catalogGroups, type FashionCatalogItem } from "../catalog/fashionRegistry";
import type { MaterialKind } from "../catalog/fashionTool";
import { PictureTile, tileRow, useTileSize } from "../catalog/PictureTile";
import type { FashionFlow } from "../tryOn/fashionFlow";
import type { FashionMaterial } from "./fashionMaterials";
import { type LibraryChoice, MaterialPreview } from "./MaterialPreview";
import { UploadGuide } from "./UploadGuide";

interface FashionLibraryProps {
  flow: FashionFlow;
  kind: MaterialKind;
  /** The place that a garment is for. */
  slot: 0 | 1;
  onBack(): void;
  onCreateModel(): void;
}

const words = {
  model: {
    title: "选择模特",
    own: "我的模特",
    upload: "上传模特",
    samples: "数字模特",
    one: "模特",
  },
  cloth: {
    title: "选择服装",
    own: "我的服装",
    upload: "上传服装",
    samples: "服装样例",
    one: "服装",
  },
};

interface Line {
  key: string;
  content: ReactElement;
}

const perLine = 3;

/** What the team has brought itself, and below it what the catalog has. */
export function FashionLibrary({ flow, kind, slot, onBack, onCreateModel }: FashionLibraryProps) {
  const said = words[kind];
  const shelf = flow.materials[kind];
  const { rows, hasMore } = useStore(shelf.store);
  const { busy, error: unread } = useStore(shelf.steps.state);
  const error = useStore(flow.steps.state, (state) => state.error);
  const groups = catalogGroups(kind);
  const [groupId, setGroup] = useState(groups[0]?.id);
  const [preview, setPreview] = useState<LibraryChoice>();
  const [isGuided, setGuided] = useState(false);
  const [message, setMessage] = useState("");
  const size = useTileSize(perLine);
  const { primary, muted } = useTheme();

  function choose(material: FashionMaterial) {
    const { status, file } = material;
    const isUsable = status === "ready" && file !== undefined;
    setMessage(isUsable ? "" : "原素材暂不可用，请核对云空间后重试");
    if (isUsable) setPreview({ kind: "file", file });
  }

  const upload = (
    <PictureTile
      key="upload"
      label={said.upload}
      size={size}
      onPress={() => {
        setMessage("");
        setGuided(true);
      }}
    >
      <UIIcon name="upload" size={24} color={muted} />
      <Text kind="small">{said.upload}</Text>
    </PictureTile>
  );
  const own = rows.map((material) => (
    <PictureTile
      key={material.fileId}
      label={`预览我的${said.one} ${material.fileId}`}
      size={size}
      onPress={() => choose(material)}
    >
      <MaterialPicture
        flow={flow}
        material={material}
        keeps={kind === "model" ? "top" : undefined}
      />
    </PictureTile>
  ));
  const samples = (groups.find(({ id }) => id === groupId)?.items ?? []).map((item) => (
    <PictureTile
      key={item.id}
      label={`预览${said.one}${item.name}`}
      size={size}
      isGenerated={kind === "model"}
      onPress={() => setPreview({ kind: "system", item })}
    >
      <SamplePicture item={item} height={size.height} />
    </PictureTile>
  ));

  const lines: Line[] = [
    ...linesOf("own", [upload, ...own]),
    ...(hasMore
      ? [{ key: "more", content: <Button kind="link" title="加载更多" onPress={shelf.more} /> }]
      : []),
    {
      key: "groups",
      content: (
        <View style={styles.groups}>
          <Text kind="section" style={styles.margin}>
            {said.samples}
          </Text>
          <View accessibilityRole="tablist">
            <ChoiceRow>
              {groups.map(({ id, name }) => (
                <Choice
                  key={id}
                  role="tab"
                  title={name}
                  isChosen={id === groupId}
                  onPress={() => {
                    setMessage("");
                    setGroup(id);
                  }}
                />
              ))}
            </ChoiceRow>
          </View>
        </View>
      ),
    },
    ...linesOf(`samples ${groupId}`, samples),
  ];

  return (
    <>
      <ListPage
        title={said.title}
        backLabel="返回服装商拍"
        onBack={onBack}
        top={
          <View style={styles.heading}>
            <Text kind="section">{said.own}</Text>
            {busy && <ActivityIndicator size="small" color={primary} />}
          </View>
        }
        entries={lines}
        keyOf={({ key }) => key}
        show={({ content }) => content}
        onNearEnd={shelf.more}
        foot={
          <View style={styles.foot}>
            <Notice text={message || error || unread} />
          </View>
        }
      />
      <MaterialPreview
        flow={flow}
        kind={kind}
        slot={slot}
        choice={preview}
        onClose={() => setPreview(undefined)}
      />
      <UploadGuide
        flow={flow}
        kind={kind}
        slot={slot}
        isOpen={isGuided}
        onClose={() => setGuided(false)}
        onCreateModel={onCreateModel}
      />
    </>
  );
}

/** Only the lines near the window are drawn. */
const linesOf = (name: string, tiles: ReactElement[]): Line[] =>
  Array.from({ length: Math.ceil(tiles.length / perLine) }, (_, line) => ({
    key: `${name} ${line}`,
    content: <View style={tileRow}>{tiles.slice(line * perLine, (line + 1) * perLine)}</View>,
  }));

interface MaterialPictureProps {
  flow: FashionFlow;
  material: FashionMaterial;
  keeps?: "top";
}

function MaterialPicture({ flow, material, keeps }: MaterialPictureProps) {
  const { fileId, status, file } = material;
  const gone = <Text kind="note">素材暂不可用</Text>;
  if (status !== "ready") return gone;
  return (
    <CloudImagePreview
      showsWaiting
      accountId={flow.accountId}
      teamId={flow.teamId}
      fileId={fileId}
      file={file}
      label=""
      fit="cover"
      keeps={keeps}
      whenGone={<View style={[StyleSheet.absoluteFill, styles.gone]}>{gone}</View>}
    />
  );
}

const SamplePicture = ({ item, height }: { item: FashionCatalogItem; height: number }) => (
  <OrlimCover url={item.url} height={height} />
);

const styles = StyleSheet.create({
  heading: { flexDirection: "row", gap: 10, paddingHorizontal: 12, paddingBottom: 10 },
  groups: { gap: 10, paddingTop: 10, paddingBottom: 12 },
  margin: { marginHorizontal: 12 },
  gone: { alignItems: "center", justifyContent: "center" },
  foot: { marginHorizontal: 12, marginVertical: 8 },
});
