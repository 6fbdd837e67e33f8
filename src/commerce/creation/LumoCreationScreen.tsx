import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { HeaderButton } from "@/ui/HeaderButton";
import { Notice } from "@/ui/Notice";
import { ConfirmDialog } from "@/ui/overlays/ConfirmDialog";
import { Page } from "@/ui/Page";
import { PageHeader } from "@/ui/PageHeader";
import { commerce, Themed } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { margin } from "../contentWidth";
import { LumoVideoTask } from "../records/LumoVideoTask";
import { PlainFields } from "./CreationFields";
import { CreationFoot } from "./CreationFoot";
import { CreationQuote } from "./CreationQuote";
import { CreationSheets } from "./CreationSheets";
import { CreationSteps } from "./CreationSteps";
import { type CreationPage, enterCreationPage, leaveCreationPage } from "./creationPage";
import type { CreationPlace, CreationScope } from "./creationPlace";
import { ProductFields } from "./ProductFields";
import { TemplateFields } from "./TemplateFields";

interface LumoCreationScreenProps extends CreationScope {
  onTemplate(templateId: number): void;
  onBack(): void;
  onBilling(): void;
}

/** A film that sells something: each tool and template has a form and an order of its own. */
export const LumoCreationScreen = (props: LumoCreationScreenProps) => {
  const { accountId, teamId, toolId, templateId } = props;
  return (
    <Themed value={commerce}>
      <Creation key={`${accountId}:${teamId}:${toolId}:${templateId}`} {...props} />
    </Themed>
  );
};

const titleOf = ({ tool }: CreationPlace, isSource: boolean) =>
  isSource ? "上传商品图" : (tool.title ?? tool.name);

/** What the page is about at the moment. Another view begins at its top. */
function useView({ store, page, place }: CreationPage): string {
  const isPending = useStore(store, ({ receipt }) => receipt !== undefined);
  const isQuoted = useStore(store, ({ quote }) => quote !== undefined);
  const isSource = useStore(page, (state) => state.isSource);
  const step = useStore(page, (state) => state.step);
  if (isPending) return "task";
  if (isQuoted) return "quote";
  if (isSource) return "source";
  return place.tool.isGuided ? `step ${step}` : "form";
}

function Creation({ onTemplate, onBack, onBilling, ...scope }: LumoCreationScreenProps) {
  const { accountId, teamId, toolId, templateId } = scope;
  const page = useFlow(() => enterCreationPage({ accountId, teamId, toolId, templateId }));
  const view = useView(page);
  const error = useStore(page.steps.state, (state) => state.error);
  const isForm = view !== "task" && view !== "quote";
  const [leaving, setLeaving] = useState<() => void>();

  /** Asks first where something would be lost. */
  function leave(go: () => void) {
    const leaveForGood = () => {
      leaveCreationPage(page);
      go();
    };
    if (page.isLosing()) setLeaving(() => leaveForGood);
    else leaveForGood();
  }

  return (
    <>
      <Page
        key={view}
        header={
          <View style={styles.head}>
            <PageHeader
              title={titleOf(page.place, view === "source")}
              backLabel="返回"
              onBack={() => page.goBack() || leave(onBack)}
            >
              {isForm && <Corner page={page} isSource={view === "source"} />}
            </PageHeader>
            {view.startsWith("step") && <CreationSteps page={page} />}
            {/* Whoever has scrolled down to the last field sees both too. */}
            <BusyLine flow={page} />
            <Notice text={error} />
          </View>
        }
        foot={isForm && <CreationFoot page={page} />}
      >
        <View style={styles.content}>
          {view === "task" && <Task page={page} />}
          {view === "quote" && <CreationQuote page={page} onBilling={onBilling} />}
          {isForm && <Form page={page} />}
        </View>
      </Page>
      <CreationSheets page={page} onTemplate={(id) => leave(() => onTemplate(id))} />
      <ConfirmDialog
        visible={leaving !== undefined}
        title="离开当前创作？"
        note="已填写的内容不会保留。"
        confirmLabel="离开"
        onConfirm={() => leaving?.()}
        onCancel={() => setLeaving(undefined)}
      />
    </>
  );
}

function Corner({ page, isSource }: { page: CreationPage; isSource: boolean }) {
  const isWaiting = useWaiting(page);
  if (isSource)
    return (
      <HeaderButton title="如何获取链接" disabled={isWaiting} onPress={() => page.show("help")} />
    );
  if (page.place.cases.length === 0) return null;
  return <HeaderButton title="案例" disabled={isWaiting} onPress={() => page.show("cases")} />;
}

function Form({ page }: { page: CreationPage }) {
  const { tool, isTemplateTool } = page.place;
  const isWaiting = useWaiting(page);
  const Fields = isTemplateTool ? TemplateFields : tool.isGuided ? ProductFields : PlainFields;
  return (
    <View style={[styles.form, { pointerEvents: isWaiting ? "none" : "auto" }]}>
      <Fields page={page} />
      <ReadAgain page={page} />
    </View>
  );
}

/** Without the team's models there is no price. */
function ReadAgain({ page }: { page: CreationPage }) {
  const isRead = useStore(page.store, ({ ready }) => ready);
  const hasModels = useStore(page.models, ({ items }) => items !== undefined);
  const isBusy = useStore(page.steps.state, ({ busy }) => busy);
  if (isBusy || (isRead && hasModels)) return null;
  return <Button title="重新读取" onPress={page.open} />;
}

/** What became of the order. */
function Task({ page }: { page: CreationPage }) {
  const { receipt, task, isUnsent } = useStore(page.store);
  const error = useStore(page.steps.state, (state) => state.error);
  const isWaiting = useWaiting(page);
  if (!receipt) return null;
  const isUnheard = !receipt.id && !task && error !== "";
  return (
    <>
      <LumoVideoTask
        accountId={page.scope.accountId}
        task={task}
        receiptRequestId={receipt.requestId}
        receiptInput={receipt.binding}
        busy={isWaiting}
        queryUnavailable={error !== ""}
        isUnsent={isUnsent}
        onQuery={page.query}
        onCancel={page.cancel}
        onArchive={task?.id ? page.archive : undefined}
        onNext={page.next}
      />
      {isUnheard && (
        <Button title="按原编号重试提交" disabled={isWaiting} onPress={page.retrySubmit} />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  head: { gap: 8, paddingHorizontal: margin, paddingBottom: 8 },
  content: { gap: 16, paddingHorizontal: margin },
  form: { gap: 22 },
});
