import { type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { StepError } from "@/projects/StepError";
import { BusySign } from "@/ui/BusySign";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { HeaderButton } from "@/ui/HeaderButton";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import { DesktopTaskHistory } from "../execution/DesktopTaskHistory";
import { DesktopImportPanel } from "../imports/DesktopImportPanel";
import { ProjectPicker } from "../relay/ProjectPicker";
import { isLocked } from "../relay/relayedRequest";
import type { RelayPlace } from "../relay/relayRecords";
import type { ClipFlow, ClipForm } from "./clipFlow";
import {
  clipCopyModes,
  clipDurations,
  clipPackagingLevels,
  mostClips,
  mostMedia,
  originalAILanguages,
} from "./clipOptions";

const titles = {
  project: "选择项目",
  media: "选择成片素材",
  cloud: "添加团队素材",
  voice: "选择配音音色",
  language: "配音语种",
  duration: "目标时长",
  count: "生成数量",
  copy: "文案方式",
  packaging: "智能包装",
  history: "任务记录",
};
export type PickerName = keyof typeof titles;

interface ClipPickerProps {
  flow: ClipFlow;
  place: RelayPlace;
  /** What is chosen now, if anything. */
  name?: PickerName;
  onPick(name?: PickerName): void;
}

interface PartProps extends Omit<ClipPickerProps, "name"> {
  locked: boolean;
}

/** Everything that is chosen for a clip, each on a page that slides over the form. */
export function ClipPicker({ name, ...props }: ClipPickerProps) {
  const { flow, onPick } = props;
  const steps = useStore(flow.steps.state);
  const request = useStore(flow.request.store);
  const [last, setLast] = useState<PickerName>("project");
  if (name && name !== last) setLast(name);
  const close = () => onPick();
  const locked = isLocked(steps, request);
  const Content = contents[last];
  return (
    <PageOverlay
      visible={name !== undefined}
      title={titles[last]}
      backLabel="返回成片配置"
      corner={last === "media" && <HeaderButton title="完成" onPress={close} />}
      onBack={close}
    >
      <View style={styles.content}>
        <StepError steps={flow.steps} />
        <Content {...props} locked={locked} />
      </View>
      {locked && request.state !== "unconfirmed" && <BusySign />}
    </PageOverlay>
  );
}

function Projects({ flow, place, locked, onPick }: PartProps) {
  const { catalogue, projectId } = useStore(flow.store);
  return (
    <ProjectPicker
      {...place}
      capabilityId="ai_compose"
      projects={catalogue?.projects}
      chosenId={projectId}
      disabled={locked}
      onChoose={({ id }) => {
        onPick();
        void flow.choose(id);
      }}
      onNames={flow.rename}
      onReload={{ disabled: locked, press: flow.readProjects }}
    />
  );
}

const mediaAtOnce = 30;

function Media({ flow, locked, onPick }: PartProps) {
  const { catalogue, projectId, assetIds } = useStore(flow.store);
  const [shown, setShown] = useState(mediaAtOnce);
  const media = catalogue?.media.filter((item) => item.projectId === projectId) ?? [];
  const isEmpty = catalogue !== undefined && media.length === 0;
  const isFull = assetIds.length >= mostMedia;
  return (
    <>
      <View style={styles.heading}>
        <Text kind="section">
          已选择 {assetIds.length} 份素材{isFull && "，已达上限"}
        </Text>
        <Button
          kind="link"
          title="从团队素材添加 ›"
          disabled={locked || !projectId}
          onPress={() => onPick("cloud")}
        />
      </View>
      <Text kind="note">至少选择 6 份视频或图片，沿用项目里的原始素材。</Text>
      {isEmpty && <Text kind="small">此项目暂无视频或图片，可从团队素材添加。</Text>}
      <Group>
        {media.slice(0, shown).map(({ id, name, kind }) => (
          <Row
            key={id}
            title={name}
            icon={kind === "video" ? "video" : "grid"}
            selected={assetIds.includes(id)}
            isTicked
            disabled={locked || (isFull && !assetIds.includes(id))}
            onPress={() => flow.toggle(id)}
          />
        ))}
      </Group>
      {media.length > shown && (
        <Button kind="link" title="显示更多素材" onPress={() => setShown(shown + mediaAtOnce)} />
      )}
    </>
  );
}

/** Files of the team come into the project, and are chosen there like all others. */
function TeamMedia({ flow, place, locked, onPick }: PartProps) {
  const projectId = useStore(flow.store, (state) => state.projectId);
  if (!projectId) return null;
  const { accountId, teamId } = place;
  return (
    <DesktopImportPanel
      key={`${accountId}:${teamId}:${projectId}`}
      {...place}
      projectId={projectId}
      disabled={locked}
      flat
      onCatalogue={() => {
        onPick("media");
        void flow.readMedia();
      }}
    />
  );
}

function Voices({ flow, locked, onPick }: PartProps) {
  const { catalogue, voiceId } = useStore(flow.store);
  if (!catalogue) return <Text kind="small">电脑在线并读取项目目录后，可在这里选择音色。</Text>;
  const { voices } = catalogue;
  if (voices.length === 0)
    return <Text kind="small">暂无可用音色，请在电脑版确认音色权限后更新项目目录。</Text>;
  return (
    <Group>
      {voices.map(({ id, name }) => (
        <Row
          key={id}
          title={name}
          icon="microphone"
          selected={id === voiceId}
          disabled={locked}
          onPress={() => {
            flow.change({ voiceId: id });
            onPick();
          }}
        />
      ))}
    </Group>
  );
}

/** Whether the computer can speak a language is said here, before anything is written for it. */
function Languages({ flow, locked, onPick }: PartProps) {
  const { catalogue, language } = useStore(flow.store);
  const spoken = catalogue?.narrationLanguages;
  return (
    <Group>
      {originalAILanguages.map((name) => {
        const found = spoken?.find(({ id }) => id === name);
        const isMissing = spoken !== undefined && !found;
        return (
          <Row
            key={name}
            title={name}
            note={isMissing ? "这台电脑没有此语种的配音" : found?.note}
            selected={name === language}
            disabled={locked || isMissing}
            onPress={() => {
              flow.change({ language: name });
              onPick();
            }}
          />
        );
      })}
    </Group>
  );
}

/** One of the settings that have a fixed list. */
const optionsOf =
  <Name extends keyof ClipForm>(
    name: Name,
    options: readonly { id: ClipForm[Name]; label: string }[],
  ) =>
  ({ flow, locked, onPick }: PartProps) => {
    const chosen = useStore(flow.store, (state) => state[name]);
    return (
      <Group>
        {options.map(({ id, label }) => (
          <Row
            key={label}
            title={label}
            selected={id === chosen}
            disabled={locked}
            onPress={() => {
              flow.change({ [name]: id });
              onPick();
            }}
          />
        ))}
      </Group>
    );
  };

const plain = <Value extends string>(values: readonly Value[]) =>
  values.map((id) => ({ id, label: id }));
const counts = Array.from({ length: mostClips }, (_, index) => index + 1);

const contents: Record<PickerName, (props: PartProps) => ReactNode> = {
  project: Projects,
  media: Media,
  cloud: TeamMedia,
  voice: Voices,
  language: Languages,
  duration: optionsOf("duration", plain(clipDurations)),
  count: optionsOf(
    "count",
    counts.map((count) => ({ id: count, label: `${count} 条` })),
  ),
  copy: optionsOf("copyMode", clipCopyModes),
  packaging: optionsOf("packaging", plain(clipPackagingLevels)),
  history: ({ place }) => <DesktopTaskHistory {...place} flat />,
};

const styles = StyleSheet.create({
  content: { gap: spaces.medium, paddingHorizontal: 12 },
  heading: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
});
