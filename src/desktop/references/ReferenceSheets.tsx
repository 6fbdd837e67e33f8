/*
 * Holds the pages that open over the form, choosing by the sheet name in the flow's store. Most of
 * them share one PageOverlay and are looked up in a table of title and content; the library picker
 * brings its own overlay and is handled apart. Each content reads what it needs from the flow's
 * stores and calls the flow back, so pages pass nothing to each other. Opening another page from
 * within one, as from the projects to the computer, only replaces the sheet name.
 */
import { type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { LibraryPicker } from "@/library/LibraryPicker";
import { MediaPreview } from "@/library/MediaPreview";
import { StepError } from "@/projects/StepError";
import { BusySign } from "@/ui/BusySign";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Notice } from "@/ui/Notice";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import { Row } from "@/ui/Row";
import { Section } from "@/ui/Section";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import { ConnectionForm } from "../relay/ConnectionForm";
import { ProjectPicker } from "../relay/ProjectPicker";
import { isOpenQuestion } from "../relay/relayedRequest";
import type { RelayPlace } from "../relay/relayRecords";
import { isLocked, type ReferenceFlow, type SheetName } from "./referenceFlow";
import { kindName } from "./referenceRecords";

interface SheetProps {
  flow: ReferenceFlow;
  place: RelayPlace;
}

const backLabel = "返回形象克隆";

/** Everything that is chosen or looked at for a likeness, each on a page that slides over the form. */
export function ReferenceSheets(props: SheetProps) {
  const { flow } = props;
  const sheet = useStore(flow.store, (state) => state.sheet);
  const busy = useStore(flow.steps.state, isUserBusy);
  // Closing sets the sheet to undefined, but the overlay still needs a title and content while it
  // goes out of view, so the last page is remembered. "project" is only a start value that makes
  // the lookup work before a page was ever opened.
  const [last, setLast] = useState<PageName>("project");
  // React allows a component to set its own state while rendering and renders it again at once, so
  // the old page isn't drawn under the new name. The comparison with last is what ends this;
  // without it the render would repeat without end. "source" and "history" leave last as it was.
  if (isPage(sheet) && sheet !== last) setLast(sheet);
  const { title, Content } = pages[last];
  return (
    <>
      <PageOverlay
        visible={isPage(sheet)}
        title={title}
        backLabel={backLabel}
        onBack={flow.closeSheet}
      >
        <View style={styles.column}>
          {/* The form for a connection says itself what went wrong. */}
          {last !== "computer" && <StepError steps={flow.steps} />}
          <Content {...props} />
        </View>
        {busy && <BusySign />}
      </PageOverlay>
      {/* The library says itself why a file can't be taken. */}
      <LibraryPicker
        visible={sheet === "source"}
        title="选择形象素材"
        backLabel={backLabel}
        error=""
        {...props.place}
        allowedMediaKinds={["image", "video"]}
        onBack={flow.closeSheet}
        onSelect={flow.chooseSource}
      />
    </>
  );
}

/**
 * While a question to the computer is open, the picker is disabled and gets no reload, so a second
 * question can't be put beside the first. The button for connecting shows both when the computer
 * is off and when no connection is known yet.
 */
function Projects({ flow, place }: SheetProps) {
  const form = useStore(flow.store);
  const steps = useStore(flow.steps.state);
  const { connection } = useStore(flow.relay.store);
  const isAsked = useIsAsked(flow);
  return (
    <>
      {!connection?.connected && (
        <Button
          title="连接执行电脑"
          disabled={isUserBusy(steps)}
          onPress={() => flow.openSheet("computer")}
        />
      )}
      <Question flow={flow} />
      <ProjectPicker
        {...place}
        capabilityId="avatar_reference"
        projects={form.catalogue?.projects}
        chosenId={form.projectId}
        disabled={isLocked(steps, form) || isAsked}
        emptyText="暂无当前团队可编辑的电脑项目。"
        onChoose={flow.chooseProject}
        onNames={flow.rename}
        onReload={isAsked ? undefined : { disabled: isUserBusy(steps), press: flow.readProjects }}
      />
    </>
  );
}

/**
 * Shared by the pages that ask the computer, so that they agree on when an answer is still
 * awaited.
 */
const useIsAsked = (flow: ReferenceFlow) => useStore(flow.catalogue, isOpenQuestion);

/** Tells that the computer was asked, and how to go on where nothing comes. */
function Question({ flow }: { flow: ReferenceFlow }) {
  const isAsked = useIsAsked(flow);
  // Checking is offered for as long as the question is open. Sending it again is added only in the
  // "unconfirmed" state.
  const isInDoubt = useStore(flow.catalogue, ({ state }) => state === "unconfirmed");
  const busy = useStore(flow.steps.state, isUserBusy);
  if (!isAsked) return null;
  return (
    <>
      <Notice kind="info" text="正在读取原电脑目录" />
      <Button kind="link" title="核对项目读取" disabled={busy} onPress={flow.checkCatalogue} />
      {isInDoubt && (
        <Button kind="link" title="重试原目录读取" disabled={busy} onPress={flow.resendCatalogue} />
      )}
    </>
  );
}

function Computer({ flow }: SheetProps) {
  // Until the flow is ready, the form for the connection is told that it isn't loaded yet.
  const isReady = useStore(flow.store, (state) => state.isReady);
  return (
    <ConnectionForm
      relay={flow.relay}
      steps={flow.steps}
      words={{ link: "形象执行电脑一次性链接", check: "检查原电脑", pair: "连接本人电脑" }}
      isWhole
      isLoaded={isReady}
      note="由本人授权的在线电脑版保存形象，请保持原电脑在线。"
      isolatedNote="隔离电脑仅验证测试文件与流程，未训练真实人物模型。"
      onCheck={flow.connect}
      onPair={flow.pair}
    />
  );
}

const Guide = () => (
  <>
    <Section title="照片参考">
      <Text kind="small">图片不超过10MB，宽高400–7000像素。</Text>
    </Section>
    <Section title="视频参考">
      <Text kind="small">
        视频大于2秒、至8分钟，宽高至少640像素，文件不超过500MB。原视频保留，动作参考按现有规格整理为最多119秒。
      </Text>
    </Section>
    <Text kind="note">
      此处保存参考形象，不训练专属模型、不提交付费训练。口型在后续分身合成时生成。
    </Text>
  </>
);

function Avatars({ flow }: SheetProps) {
  const { catalogue, projectId } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const isAsked = useIsAsked(flow);
  // The catalogue can name avatars of more than one project, so only those of the chosen one are
  // kept. Without a catalogue the list is empty as well, which is why the words for an empty
  // project wait until no question is open and no step runs.
  const avatars = catalogue?.avatars.filter((avatar) => avatar.projectId === projectId) ?? [];
  return (
    <>
      <Question flow={flow} />
      <Group>
        {avatars.map(({ id, name, kind }) => (
          <Row key={id} icon="face" title={name} value={kindName(kind)} />
        ))}
      </Group>
      {avatars.length === 0 && !isAsked && !busy && (
        <Text kind="small">当前项目暂无已保存形象。</Text>
      )}
      {!isAsked && (
        <Button kind="link" title="更新已保存形象目录" disabled={busy} onPress={flow.readAvatars} />
      )}
    </>
  );
}

function Preview({ flow, place }: SheetProps) {
  const preview = useStore(flow.store, (state) => state.preview);
  // The flow sets the signed media and the sheet in one update, so this page normally opens with
  // something to show. The guard covers a state without it.
  if (!preview) return null;
  return <MediaPreview accountId={place.accountId} {...preview} onClose={flow.closeSheet} />;
}

/**
 * Using satisfies checks the keys against SheetName and still keeps the exact ones, so PageName
 * covers just what is listed here. A sheet name added to the flow but not here compiles, yet opens
 * no page from this table.
 */
const pages = {
  project: { title: "选择形象项目", Content: Projects },
  computer: { title: "执行电脑", Content: Computer },
  guide: { title: "素材要求", Content: Guide },
  catalogue: { title: "项目形象", Content: Avatars },
  preview: { title: "素材预览", Content: Preview },
} satisfies Partial<Record<SheetName, { title: string; Content(props: SheetProps): ReactNode }>>;
type PageName = keyof typeof pages;

/**
 * Undefined means that nothing is open. The type guard is what lets a sheet be stored as a
 * PageName above.
 */
const isPage = (sheet?: SheetName): sheet is PageName => sheet !== undefined && sheet in pages;

const styles = StyleSheet.create({
  column: { gap: spaces.medium, paddingHorizontal: 12 },
});
