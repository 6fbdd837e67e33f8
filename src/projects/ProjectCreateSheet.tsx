/*
 * Lets the user name a new project, sends it to the flow, and follows the creation until it has
 * ended. OperationPage gets the form, the words and the ending as elements, all bound to one flow
 * made in ProjectCreateSheet. When the status is one of the kind's ends, Ending offers the ways
 * on: handing the project to onCreated, going back, or starting another. A review has none of the
 * steps that use or create a project.
 */
import { useState } from "react";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Text } from "@/ui/Text";
import { useFlow } from "@/ui/useFlow";
import { OperationPage, type OperationPlace } from "./OperationPage";
import { creating } from "./operationKinds";
import type { OperationWords } from "./operationWords";
import { createProjectCreation, type ProjectCreation } from "./projectCreation";
import type { CreatedProject, ProjectIntent, ProjectResult } from "./projectRecords";

interface ProjectCreateSheetProps extends OperationPlace<ProjectIntent> {
  /** Gets a project that is sure to be there. */
  onCreated?(project: CreatedProject): unknown;
}

/**
 * Shared by the unconfirmed status and by the time before any outcome, so that both read the same
 * to the user.
 */
const unknown = "原项目结果待核对";

/**
 * These words have fills, so stopping is asked on a sheet and an ended operation shows no steps. A
 * status missing from the notes, such as creating or retry, gets the general note.
 */
const words: OperationWords<ProjectIntent, ProjectResult["status"]> = {
  kind: creating,
  noun: "创建",
  title: "新建项目",
  fills: {
    title: "项目创建结果",
    reviewTitle: "项目创建记录",
    unknown,
    notes: {
      ready: "沿用原项目和工程，可继续添加素材与配置创作。",
      cancelled: "停止不删除已经写入的工程；迟到请求不能继续后续创建。",
      not_started: "保留同一创建编号。可明确继续原创建，或停止本次操作。",
    },
    note: "查询不会另建项目，也不会覆盖电脑上已有的编辑。",
    backToResult: "返回原项目结果",
    replacing: ({ name }) => ({
      title: "核对已登记项目",
      note: `保留无法核验的本机原记录，再核对“${name}”的已登记进度。不会重新创建或自动继续。`,
    }),
  },
  backLabel: "返回项目选择",
  heading: ({ name }) => name,
  states: {
    ready: "项目已创建，工程归档已核验",
    cancelled: "本次创建已停止",
    removed: "原工程已移除，未重新创建",
    retry: "原创建中断，等待明确继续",
    not_started: "尚未查到原创建记录",
    creating: "正在核对电脑上的原项目",
    unconfirmed: unknown,
  },
  steps: {
    check: "核对原项目结果",
    continue: "继续原项目创建",
    resend: "重新提交原继续请求",
    stop: "停止本次创建",
    resendStop: "重新提交原停止请求",
  },
  stopping: {
    title: "停止创建项目",
    note: "确认停止本次创建？后续步骤将被拦住；电脑和团队中已写入的工程会保留，不会删除。",
    confirm: "确认停止创建",
  },
  records: {
    title: "原创建记录",
    note: "选择记录核对原进度，不会新建或自动继续工程。",
    empty: "暂无可核对的已登记创建记录。",
  },
};

/** Creates a project on the user's computer. */
export function ProjectCreateSheet(props: ProjectCreateSheetProps) {
  const flow = useFlow(() => createProjectCreation(props));
  return (
    <OperationPage
      {...props}
      flow={flow}
      words={words}
      intro={
        props.reviewOnly && (
          <Text kind="small">
            这里可核对本人在当前团队的原创建记录，或停止未完成创建；不新建、继续或选用工程。
          </Text>
        )
      }
      result={<Ending flow={flow} {...props} />}
      form={<NewProject flow={flow} />}
      row={({ intent: { name } }) => ({ title: name, label: `恢复创建项目 ${name}` })}
    />
  );
}

/** Where an operation that has ended leads: to its project, to the others, or to the next one. */
function Ending(props: ProjectCreateSheetProps & { flow: ProjectCreation }) {
  // The project is handed on only if it is ready, this is no review and there is an onCreated to
  // take it. In every other ended case the main button goes back, and onClose runs only after
  // flow.leave has resolved to something truthy, so otherwise the page stays open.
  const { flow, onCreated, onClose, reviewOnly } = props;
  // Selects the status alone, so other changes to the store don't render this again.
  const status = useStore(flow.store, ({ outcome }) => outcome?.status);
  const busy = useStore(flow.steps.state, isUserBusy);
  if (!status || !creating.ends.includes(status)) return null;
  return (
    <>
      {status === "ready" && !reviewOnly && onCreated ? (
        <Button
          kind="main"
          title="使用这个项目"
          disabled={busy}
          onPress={() => flow.hand(onCreated)}
        />
      ) : (
        <Button
          kind="main"
          title="返回项目列表"
          disabled={busy}
          onPress={async () => (await flow.leave()) && onClose()}
        />
      )}
      {!reviewOnly && <Button title="新建其他项目" disabled={busy} onPress={flow.another} />}
    </>
  );
}

function NewProject({ flow }: { flow: ProjectCreation }) {
  // Nothing here looks at a pending operation; whether the form is shown is left to the page that
  // receives it.
  const busy = useStore(flow.steps.state, isUserBusy);
  // Trimming only decides whether the button is enabled. The flow gets the name as typed, with any
  // spaces around it.
  const [name, setName] = useState("");
  return (
    <>
      <Text kind="section">项目名称</Text>
      <Field
        label="手机新建项目名称"
        placeholder="输入项目名称"
        maxLength={60}
        value={name}
        editable={!busy}
        onChangeText={setName}
      />
      <Text kind="note">
        在本人已授权的在线电脑创建可编辑工程，并保存到当前团队。工程归档占用团队云空间，不生成视频或扣算力。
      </Text>
      <Button
        kind="main"
        title="创建项目"
        disabled={busy || name.trim() === ""}
        onPress={() => flow.create(name)}
      />
    </>
  );
}
