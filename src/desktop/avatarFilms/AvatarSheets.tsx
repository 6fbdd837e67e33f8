/*
 * Shows one sheet at a time in a single overlay, picked from a table by the name in the flow's
 * store. The overlay adds the error, the box for a stuck request and the busy sign around the
 * content, except that sheets set apart get neither error nor box from it. The contents read the
 * catalogue and choices from the flow and hand each press back to it, so the form underneath sees
 * the result at once.
 */
import { type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { StepError } from "@/projects/StepError";
import { BusySign } from "@/ui/BusySign";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import { DesktopTaskHistory } from "../execution/DesktopTaskHistory";
import { DesktopImportPanel } from "../imports/DesktopImportPanel";
import { ConnectionForm } from "../relay/ConnectionForm";
import { ProjectPicker } from "../relay/ProjectPicker";
import { isLocked } from "../relay/relayedRequest";
import type { RelayPlace } from "../relay/relayRecords";
import { AskedComputer } from "./AskedComputer";
import type { AvatarFilmFlow, SheetName } from "./avatarFilmFlow";

interface SheetsProps {
  flow: AvatarFilmFlow;
  place: RelayPlace;
}

/**
 * The lock is worked out once by the overlay from steps and request, so the contents needn't
 * follow both stores for it.
 */
interface SheetProps extends SheetsProps {
  locked: boolean;
}

/** Everything that is chosen or looked at for a film, each on a page that slides over the form. */
export function AvatarSheets(props: SheetsProps) {
  const { flow } = props;
  const sheet = useStore(flow.store, (state) => state.sheet);
  const steps = useStore(flow.steps.state);
  const request = useStore(flow.request.store);
  // Remembers which sheet was open last. When the store's sheet becomes undefined, title and
  // content still have something to show while the overlay goes away. The first value only has to
  // be a valid name.
  const [last, setLast] = useState<SheetName>("project");
  // Setting state while rendering makes React render again with the new sheet before it shows
  // anything. The comparison is needed, since without it each render would ask for another.
  if (sheet && sheet !== last) setLast(sheet);
  const { title, isApart, Content } = sheets[last];
  const { state } = request;
  // Only these two states need a decision from the user. A pending request shows the busy sign
  // instead.
  const isStuck = state === "unconfirmed" || state === "expired";
  // Content is a component taken from the table, so going to another sheet mounts a different one,
  // and local state such as the number of sounds shown starts afresh.
  return (
    <PageOverlay
      visible={sheet !== undefined}
      title={title}
      backLabel="返回分身配置"
      onBack={flow.closeSheet}
    >
      <View style={styles.column}>
        {!isApart && <StepError steps={flow.steps} />}
        {!isApart && isStuck && <AskedComputer flow={flow} />}
        <Content {...props} locked={isLocked(steps, request)} />
      </View>
      {(isUserBusy(steps) || state === "pending") && <BusySign />}
    </PageOverlay>
  );
}

/**
 * Takes no lock from the overlay. It hands the steps to the form, which is why this sheet is
 * marked as apart. Checking uses the same flow.connect as the notice on the main form.
 */
function Computer({ flow }: SheetProps) {
  const isLoaded = useStore(flow.request.store, (request) => request.isLoaded);
  return (
    <ConnectionForm
      relay={flow.relay}
      steps={flow.steps}
      words={{
        link: "分身执行电脑一次性链接",
        check: "检查原电脑连接",
        pair: "连接本人电脑",
      }}
      isWhole
      isLoaded={isLoaded}
      note="由本人授权且在线的电脑版执行分身合成，完成后同步到团队成片。形象不会因此被训练或修改。"
      isolatedNote="隔离电脑仅编码合成测试图样，没有调用真实人物生成服务。"
      onCheck={flow.connect}
      onPair={flow.pair}
    />
  );
}

/**
 * Without a catalogue the projects are undefined and not an empty list, so the picker can tell
 * "not read yet" from "none there".
 */
function Projects({ flow, place, locked }: SheetProps) {
  const { catalogue, projectId } = useStore(flow.store);
  return (
    <ProjectPicker
      {...place}
      capabilityId="digital_avatar"
      projects={catalogue?.projects}
      chosenId={projectId}
      disabled={locked}
      emptyText="暂无当前团队可编辑的电脑项目。"
      onChoose={flow.choose}
      onNames={flow.rename}
      onReload={{ title: "更新分身项目目录", disabled: locked, press: flow.readProjects }}
    />
  );
}

/** Reads again who and what there is in the project. */
const Reload = ({ flow, locked }: SheetProps) => (
  <Button kind="link" title="更新形象与配音目录" disabled={locked} onPress={flow.readProject} />
);

function Avatars(props: SheetProps) {
  const { flow, locked } = props;
  const { catalogue, projectId, avatarId } = useStore(flow.store);
  // The catalogue may list faces of several projects, so only those of the chosen one are offered.
  // isComplete asks for the same match before a plan can be made.
  const avatars = catalogue?.avatars.filter((avatar) => avatar.projectId === projectId) ?? [];
  return (
    <>
      {avatars.length === 0 && (
        <Text kind="small">
          此项目暂无自有形象，可先到“形象克隆”保存参考形象，或在电脑版准备后更新目录。
        </Text>
      )}
      <Group>
        {avatars.map((avatar) => (
          <Row
            key={avatar.id}
            title={avatar.name}
            note={avatar.kind}
            icon="face"
            selected={avatar.id === avatarId}
            disabled={locked}
            onPress={() => flow.chooseAvatar(avatar)}
          />
        ))}
      </Group>
      <Reload {...props} />
    </>
  );
}

/**
 * Both the number shown at first and the number added by each press. With 70 sounds the list shows
 * 30, then 60, then all 70, and the button goes because 70 is not more than 90.
 */
const soundsAtOnce = 30;

function Sounds(props: SheetProps) {
  const { flow, locked } = props;
  const { catalogue, projectId, audioId } = useStore(flow.store);
  const [shown, setShown] = useState(soundsAtOnce);
  // Filtered by project like the faces, and before the slice, so the limit counts only sounds that
  // can be chosen here.
  const sounds = catalogue?.media.filter((sound) => sound.projectId === projectId) ?? [];
  return (
    <>
      <Button
        title="从团队素材添加配音"
        icon="plus"
        disabled={locked}
        onPress={() => flow.openSheet("cloud")}
      />
      {sounds.length === 0 && <Text kind="small">此项目暂无已完成配音。</Text>}
      <Group>
        {sounds.slice(0, shown).map((sound) => (
          <Row
            key={sound.id}
            title={sound.name}
            icon="microphone"
            selected={sound.id === audioId}
            disabled={locked}
            onPress={() => flow.chooseAudio(sound)}
          />
        ))}
      </Group>
      {sounds.length > shown && (
        <Button
          kind="link"
          title="更多配音"
          disabled={locked}
          onPress={() => setShown(shown + soundsAtOnce)}
        />
      )}
      <Reload {...props} />
    </>
  );
}

/** Sounds of the team come into the project, and one of them is taken at once. */
function TeamSounds({ flow, place, locked }: SheetProps) {
  const projectId = useStore(flow.store, (state) => state.projectId);
  // An import needs a project to go into, so nothing is shown without one. The check comes after
  // the hook, which has to run on every render.
  if (!projectId) return null;
  // The key gives each project a panel of its own, so nothing picked for one is carried over to
  // the next. After an import, takeSound makes the new file the chosen sound, and it refuses a
  // file of another project.
  return (
    <DesktopImportPanel
      key={projectId}
      {...place}
      projectId={projectId}
      capabilityId="digital_avatar"
      disabled={locked}
      flat
      onCatalogue={flow.readProject}
      onImported={flow.takeSound}
    />
  );
}

/**
 * Needs only the place: the history doesn't depend on the choices, the lock or the request of this
 * flow.
 */
const History = ({ place }: SheetProps) => (
  <DesktopTaskHistory {...place} capabilityId="digital_avatar" flat separateDetails />
);

interface Sheet {
  title: string;
  /** It says itself what went wrong, and needs nothing of what the computer was asked for. */
  isApart?: boolean;
  Content(props: SheetProps): ReactNode;
}

/**
 * The Record type demands an entry for each SheetName, so a new name doesn't compile until it has
 * a title and content here.
 */
const sheets: Record<SheetName, Sheet> = {
  computer: { title: "执行电脑", isApart: true, Content: Computer },
  project: { title: "选择分身项目", Content: Projects },
  avatar: { title: "选择项目形象", Content: Avatars },
  audio: { title: "选择驱动配音", Content: Sounds },
  cloud: { title: "添加团队配音", Content: TeamSounds },
  history: { title: "分身成片记录", isApart: true, Content: History },
};

const styles = StyleSheet.create({
  column: { gap: spaces.medium, paddingHorizontal: 12 },
});
