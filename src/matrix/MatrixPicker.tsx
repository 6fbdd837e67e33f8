import { type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { DesktopImportPanel } from "@/desktop/imports/DesktopImportPanel";
import { ProjectPicker } from "@/desktop/relay/ProjectPicker";
import type { RelayPlace } from "@/desktop/relay/relayRecords";
import { StepError } from "@/projects/StepError";
import { BusySign } from "@/ui/BusySign";
import { Group } from "@/ui/Group";
import { HeaderButton } from "@/ui/HeaderButton";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import { CatalogueCheck } from "./CatalogueCheck";
import { type MatrixAccount, matrixAccountUsable } from "./matrixAccounts";
import { isFormLocked, type MatrixFlow } from "./matrixFlow";
import { most } from "./matrixForm";
import { matrixDeclarations } from "./matrixPlatforms";

const titles = {
  project: "切换项目",
  video: "选择视频",
  account: "选择发布账号",
  declaration: "作者声明",
  cloud: "手机云视频",
};
export type PickerName = keyof typeof titles;

interface MatrixPickerProps {
  flow: MatrixFlow;
  place: RelayPlace;
  /** What is chosen now, if anything. */
  name?: PickerName;
  onClose(): void;
}

interface PartProps extends Omit<MatrixPickerProps, "name"> {
  locked: boolean;
}

/** Everything that is chosen for a publishing, each on a page that slides over the form. */
export function MatrixPicker({ name, ...props }: MatrixPickerProps) {
  const { flow, onClose } = props;
  const state = useStore(flow.store);
  const steps = useStore(flow.steps.state);
  const asked = useStore(flow.catalogue.store, (request) => request.state);
  const locked = isFormLocked(state, steps, asked);
  const [last, setLast] = useState<PickerName>("project");
  if (name && name !== last) setLast(name);
  const Content = contents[last];
  return (
    <PageOverlay
      visible={name !== undefined}
      title={titles[last]}
      backLabel="关闭矩阵选择"
      corner={<HeaderButton title="完成" onPress={onClose} />}
      onBack={onClose}
    >
      <View style={styles.column}>
        <StepError steps={flow.steps} />
        <Content {...props} locked={locked} />
      </View>
      {locked && <BusySign />}
    </PageOverlay>
  );
}

function Projects({ flow, place, locked, onClose }: PartProps) {
  const { catalogue, form } = useStore(flow.store);
  return (
    <ProjectPicker
      {...place}
      capabilityId="matrix_publishing"
      projects={catalogue?.projects}
      chosenId={form.projectId}
      disabled={locked}
      searchLabel="搜索矩阵项目"
      onChoose={({ id }) => {
        onClose();
        void flow.chooseProject(id);
      }}
      onNames={flow.rename}
      onReload={{ disabled: locked, press: flow.readCatalogue }}
    />
  );
}

/** Stands in the place of a list without entries, once it is known that there are none. */
function Nothing({ flow, text }: { flow: MatrixFlow; text: string }) {
  const isRead = useStore(flow.catalogue.store, ({ state }) => state === "completed");
  return isRead ? <Text kind="small">{text}</Text> : <CatalogueCheck flow={flow} />;
}

/** Its place among the chosen ones. */
const placeIn = (chosen: string[], id: string) =>
  chosen.includes(id) ? String(chosen.indexOf(id) + 1) : undefined;

function Videos({ flow, locked }: PartProps) {
  const { catalogue, form } = useStore(flow.store);
  const media = catalogue?.media ?? [];
  const isFull = form.assetIds.length >= most.assetIds;
  return (
    <>
      <Text kind="note">
        按点选顺序分配，已选 {form.assetIds.length} / {most.assetIds}
        {isFull && "，已达上限，可取消后换选"}
      </Text>
      {media.length === 0 && (
        <Nothing flow={flow} text="当前项目还没有视频，请先在电脑版或素材流程中准备。" />
      )}
      <Group>
        {media.map(({ id, name }) => (
          <Row
            key={id}
            icon="video"
            title={name}
            value={placeIn(form.assetIds, id)}
            selected={form.assetIds.includes(id)}
            isTicked
            disabled={locked || (isFull && !form.assetIds.includes(id))}
            onPress={() => flow.toggle("assetIds", id)}
          />
        ))}
      </Group>
    </>
  );
}

function describe(account: MatrixAccount): string {
  if (!matrixAccountUsable(account)) return "请在电脑核对登录、认证、发布开关和额度";
  const { dailyLimit, dailyUsed } = account;
  return dailyLimit === undefined ? "可发布" : `可发布 · 今日 ${dailyUsed} / ${dailyLimit}`;
}

function Accounts({ flow, locked }: PartProps) {
  const { catalogue, form } = useStore(flow.store);
  const { publishPlatform, publishAccountIds } = form;
  const isFull = publishAccountIds.length >= most.publishAccountIds;
  const accounts =
    catalogue?.publishingAccounts.filter(({ platform }) => platform === publishPlatform) ?? [];
  return (
    <>
      <Text kind="note">
        按点选顺序轮流分配视频，最多5个账号。登录失效、未认证、未开启发布或额度不足的账号不可选择。
      </Text>
      {accounts.length === 0 && (
        <Nothing flow={flow} text="当前平台还没有授权账号，请在本人电脑版添加。" />
      )}
      <Group>
        {accounts.map((account) => (
          <Row
            key={account.id}
            title={account.name}
            note={describe(account)}
            value={placeIn(publishAccountIds, account.id)}
            selected={publishAccountIds.includes(account.id)}
            isTicked
            disabled={
              locked ||
              !matrixAccountUsable(account) ||
              (isFull && !publishAccountIds.includes(account.id))
            }
            onPress={() => flow.toggle("publishAccountIds", account.id)}
          />
        ))}
      </Group>
    </>
  );
}

function Declarations({ flow, locked, onClose }: PartProps) {
  const { publishPlatform, publishDeclaration } = useStore(flow.store, ({ form }) => form);
  return (
    <Group>
      {matrixDeclarations(publishPlatform).map(({ value, label }) => (
        <Row
          key={value}
          title={label}
          selected={value === publishDeclaration}
          disabled={locked}
          onPress={() => {
            flow.change({ publishDeclaration: value });
            onClose();
          }}
        />
      ))}
    </Group>
  );
}

/** Brings a video of the team's library into the project, and chooses it. */
function TeamVideos({ flow, place, locked, onClose }: PartProps) {
  const { catalogue, form } = useStore(flow.store);
  return (
    <DesktopImportPanel
      key={form.projectId}
      {...place}
      projectId={form.projectId}
      capabilityId="matrix_publishing"
      flat
      disabled={locked || !catalogue?.matrixImportReady}
      onCatalogue={flow.readCatalogue}
      onImported={async (video) => {
        if (await flow.addVideo(video)) onClose();
      }}
    />
  );
}

const contents: Record<PickerName, (props: PartProps) => ReactNode> = {
  project: Projects,
  video: Videos,
  account: Accounts,
  declaration: Declarations,
  cloud: TeamVideos,
};

const styles = StyleSheet.create({ column: { gap: spaces.medium, paddingHorizontal: 12 } });
