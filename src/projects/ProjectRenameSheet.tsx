/*
 * Puts together the page on which a project gets a new name, with the wording for each state of
 * that operation. The flow holds the source that was read and the outcome; the form and the result
 * button read both through its stores instead of keeping copies. OperationPage takes the word
 * table as data and the form, result and record rows as pieces to place. The only local state is
 * the text being typed, which reaches the flow when the save button is pressed.
 */
import { useState } from "react";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Text } from "@/ui/Text";
import { useFlow } from "@/ui/useFlow";
import { OperationPage, type OperationPlace } from "./OperationPage";
import { renaming } from "./operationKinds";
import type { OperationWords } from "./operationWords";
import { createProjectRename, type ProjectRename } from "./projectRename";
import type { ProjectName } from "./reloadProjectNames";
import type { RenameIntent, renameResult } from "./renameRecords";

interface ProjectRenameSheetProps extends OperationPlace<RenameIntent> {
  project: ProjectName;
  /** The project may have another name now. */
  onChanged?(): unknown;
}

/**
 * Shared by the text for an unknown result and the unconfirmed state, so the two read the same.
 */
const unknown = "原改名结果待核对";

/**
 * The statuses are taken from the return type of renameResult, so the words are type-checked
 * against what that function can give.
 */
const words: OperationWords<RenameIntent, ReturnType<typeof renameResult>["status"]> = {
  kind: renaming,
  noun: "改名",
  title: "修改项目名称",
  fills: {
    title: "项目改名结果",
    reviewTitle: "项目改名记录",
    unknown,
    notes: {
      stopped: "停止不会删除工程或已上传文件；已提交的新名称不会回滚。",
      conflict: "保留原工程和上传。请核对原项目，或停止本次操作后重新修改。",
    },
    note: "查询不另发改名，不覆盖原工程中的创意和编辑。",
    backToResult: "返回原改名结果",
    replacing: ({ to }) => ({
      title: "核对已登记改名",
      note: `保留无法核验的本机原记录，再核对“${to}”的原进度，不会重新改名或自动继续。`,
    }),
  },
  backLabel: "返回项目选择",
  heading: ({ from, to }) => `${from} → ${to}`,
  states: {
    not_started: "尚未查到原改名记录",
    pending: "正在核对原电脑上的改名进度",
    retry: "原改名中断，等待明确继续",
    conflict: "原项目名称或版本已有变化",
    unconfirmed: unknown,
    ready: "项目名称和工程版本已保存",
    completed: "原改名已提交，请回项目列表核对当前名称",
    stopped: "本次改名已停止",
  },
  steps: {
    check: "核对原改名结果",
    continue: "继续原改名",
    resend: "重新提交原继续请求",
    stop: "停止本次改名",
    resendStop: "重新提交原停止请求",
  },
  stopping: {
    title: "停止本次改名",
    note: "确认停止本次改名？未提交的新名称将被拦住；已经提交的名称和工程不会回滚，已上传文件会保留。",
    confirm: "确认停止改名",
  },
  records: { title: "原改名记录", empty: "暂无本人在此项目的已登记改名。" },
};

/** Renames a project on the user's computer. */
export function ProjectRenameSheet(props: ProjectRenameSheetProps) {
  const { project, initialIntent, reviewOnly, onChanged, onClose } = props;
  const flow = useFlow(() =>
    createProjectRename({ ...props, projectId: project.id }, initialIntent, reviewOnly),
  );
  // Undefined until there is an outcome, which keeps the result button away.
  const status = useStore(flow.store, ({ outcome }) => outcome?.status);
  const busy = useStore(flow.steps.state, isUserBusy);
  // Waits for onChanged, whether it is missing, plain or a promise, and closes the sheet after it.
  // If it rejects, onClose isn't reached.
  async function tell() {
    await onChanged?.();
    onClose();
  }
  return (
    <OperationPage
      {...props}
      flow={flow}
      words={words}
      result={
        status &&
        renaming.ends.includes(status) && (
          <Button
            kind="main"
            title="返回项目列表"
            disabled={busy}
            onPress={() => flow.leave(tell)}
          />
        )
      }
      form={<NewName flow={flow} project={project} />}
      row={({ intent: { from, to } }) => ({
        title: `${from} → ${to}`,
        label: `核对原改名 ${to}`,
      })}
    />
  );
}

function NewName({ flow, project }: { flow: ProjectRename; project: ProjectName }) {
  const source = useStore(flow.store, (state) => state.source);
  const busy = useStore(flow.steps.state, isUserBusy);
  // Uses the plain busy flag and not isUserBusy, so the link to read the project again is hidden
  // during any running step.
  const isReading = useStore(flow.steps.state, (state) => state.busy);
  // Undefined means untouched: the field then follows the current name, even when source arrives
  // later. A field the user has emptied holds "" and stays empty, because ?? replaces only null
  // and undefined.
  const [typed, setTyped] = useState<string>();
  const current = source?.project.name ?? project.name;
  // Trimmed for comparing and sending, while the field keeps the raw text. If the current name is
  // "Demo", typing " Demo " gives "Demo" again and the save button stays disabled.
  const name = (typed ?? current).trim();
  // False while source is missing, but the save button also requires a source, so nothing is sent
  // before the project has been read.
  const isBlocked = source?.blocked === true;
  return (
    <>
      <Text kind="note">当前项目名称</Text>
      <Text kind="section">{current}</Text>
      <Field
        label="新的项目名称"
        placeholder="输入新的项目名称"
        maxLength={60}
        value={typed ?? current}
        editable={!busy && !isBlocked}
        onChangeText={setTyped}
      />
      <Text kind="note">
        由本人已授权的在线电脑保存新名称和工程版本，保留子创意标题、轨道和素材，不生成视频或扣算力。
      </Text>
      {isBlocked && <Text kind="small">此项目已有待核对改名，请先处理原操作。</Text>}
      <Button
        kind="main"
        title="保存项目名称"
        disabled={busy || !source || isBlocked || name === "" || name === current}
        onPress={() => flow.rename(name)}
      />
      {!source && !isReading && (
        <Button kind="link" title="重新核对当前项目" disabled={busy} onPress={flow.open} />
      )}
    </>
  );
}
