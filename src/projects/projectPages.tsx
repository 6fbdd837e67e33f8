import { useState } from "react";
import { View } from "react-native";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { copyHistory } from "./copyRecords";
import {
  CapabilityRows,
  isTeam,
  OperationRecordsPage,
  type RecordsPage,
  type RecordsPlace,
} from "./OperationRecordsPage";
import { copying, receiving, renaming, sharing } from "./operationKinds";
import { ProjectCopySheet } from "./ProjectCopySheet";
import { ProjectCreateSheet } from "./ProjectCreateSheet";
import { ProjectGrantsPanel } from "./ProjectGrantsPanel";
import { ProjectReceiveSheet } from "./ProjectReceiveSheet";
import { ProjectRenameSheet } from "./ProjectRenameSheet";
import { ProjectSettingsPanel } from "./ProjectSettingsPanel";
import { ProjectShareSheet } from "./ProjectShareSheet";
import type { ProjectCapability } from "./projectCapabilities";
import { receiveHistory } from "./receiveRecords";
import { createRecordList, type OperationRecord } from "./recordList";
import { renameHistory } from "./renameRecords";
import { shareHistory } from "./shareRecords";

type ItemOf<Read extends (...args: never[]) => { items: unknown[] }> =
  ReturnType<Read>["items"][number];

const unsettled = { accepted: "原结果待核对", stopped: "已停止" };

const renames: RecordsPage<ItemOf<typeof renameHistory>> = {
  kind: "改名",
  note: "核对本人在当前团队的原改名，或停止未完成操作。这里不新建或继续改名，已提交的名称不会回滚。",
  withoutTeam: "请返回“我的”选择当前团队，再核对本人改名记录。",
  states: { ...unsettled, ready: "已提交" },
  list: (place) => createRecordList(place, renaming.path, (value) => renameHistory(value, place)),
  titleOf: ({ intent: { from, to } }) => `${from} → ${to}`,
  labelOf: ({ intent }) => `核对项目改名 ${intent.to}`,
  sheet: (place, { intent }, onClose) => (
    <ProjectRenameSheet
      {...place}
      project={{ id: intent.projectId, name: intent.from }}
      initialIntent={intent}
      reviewOnly
      onClose={onClose}
    />
  ),
};

const shares: RecordsPage<ItemOf<typeof shareHistory>> = {
  kind: "工程共享",
  note: "核对本人在当前团队的原工程共享，或停止未完成操作。这里不生成或继续共享；撤销旧码不影响新码和已导入团队的授权。",
  withoutTeam: "请返回“我的”选择当前团队，再核对本人工程共享记录。",
  states: { ...unsettled, ready: "已生成" },
  list: (place) => createRecordList(place, sharing.path, (value) => shareHistory(value, place)),
  titleOf: ({ name }) => name || "工程共享",
  labelOf: ({ name }) => `核对项目工程共享 ${name}`,
  sheet: (place, { intent, name }, onClose) => (
    <ProjectShareSheet
      {...place}
      project={{ id: intent.projectId, name: name || "工程共享" }}
      initialIntent={intent}
      reviewOnly
      onClose={onClose}
    />
  ),
};

const receives: RecordsPage<ItemOf<typeof receiveHistory>> = {
  kind: "工程接收",
  note: "核对本人在当前团队的原工程接收，或停止未完成操作。这里不开始或继续接收；停止不会撤销已有团队授权或删除落盘文件。",
  withoutTeam: "请返回“我的”选择当前团队，再核对本人工程接收记录。",
  states: { ...unsettled, ready: "已接收" },
  list: (place) => createRecordList(place, receiving.path, (value) => receiveHistory(value, place)),
  titleOf: ({ name }) => name,
  labelOf: ({ name }) => `核对项目工程接收 ${name}`,
  sheet: (place, { intent }, onClose) => (
    <ProjectReceiveSheet {...place} initialIntent={intent} reviewOnly onClose={onClose} />
  ),
};

const copies: RecordsPage<ItemOf<typeof copyHistory>> = {
  kind: "可编辑副本",
  note: "核对本人在当前团队的副本；已归档副本可以继续安装到原授权电脑。停止不会删除已归档的工程或本机文件。",
  withoutTeam: "请返回“我的”选择当前团队，再核对本人可编辑副本记录。",
  states: { ...unsettled, published: "已归档，待安装", ready: "已安装" },
  list: (place) => createRecordList(place, copying.path, (value) => copyHistory(value, place)),
  titleOf: ({ intent }) => intent.name,
  labelOf: ({ intent }) => `核对项目可编辑副本 ${intent.name}`,
  sheet: (place, { intent }, onClose) => (
    <ProjectCopySheet
      {...place}
      receiveRequestId={intent.receiveRequestId}
      initialIntent={intent}
      reviewOnly
      onClose={onClose}
    />
  ),
};

/** Its records are listed by the sheet itself. */
function ProjectHistoryScreen({ accountId, teamId }: RecordsPlace) {
  const [chosen, setChosen] = useState<ProjectCapability>();
  if (!isTeam(teamId)) return <Notice text="请返回“我的”选择当前团队，再核对本人创建记录。" />;
  return (
    <View style={{ gap: 16 }}>
      <Text kind="small">
        核对本人在当前团队的项目创建记录。套餐失效或电脑离线时，仍可停止原创建；这里不提交创作任务。
      </Text>
      <CapabilityRows label={["核对", "创建记录"]} onOpen={setChosen} />
      {chosen && (
        <ProjectCreateSheet
          accountId={accountId}
          teamId={teamId}
          capabilityId={chosen}
          reviewOnly
          onClose={() => setChosen(undefined)}
        />
      )}
    </View>
  );
}

const records =
  <Record extends OperationRecord & { state: string }>(page: RecordsPage<Record>) =>
  (place: RecordsPlace) => <OperationRecordsPage {...place} page={page} />;

/** The pages about desktop projects, by the titles under which the settings list them. */
export const projectPages = {
  项目创建记录: ProjectHistoryScreen,
  可编辑副本记录: records(copies),
  工程接收记录: records(receives),
  工程共享授权: ({ accountId, teamId }: RecordsPlace) =>
    isTeam(teamId) && <ProjectGrantsPanel accountId={accountId} teamId={teamId} />,
  项目权限与协作: ({ accountId, teamId }: RecordsPlace) =>
    isTeam(teamId) && <ProjectSettingsPanel accountId={accountId} teamId={teamId} />,
  工程共享记录: records(shares),
  项目改名记录: records(renames),
};
