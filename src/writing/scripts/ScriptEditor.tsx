/*
 * Lets a user write scripts above the list of stored drafts, all on one scrolling page. The editor
 * flow holds the typed fields, the drafts and the two questions that may come up, and the parts
 * here read its store and call its methods. A tap on a card goes to edit, which either fills the
 * sheet or, if something typed would be lost, sets next and so opens the confirmation. Both
 * dialogs follow the store and have no open state of their own.
 */
import { memo, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { ScriptDraft } from "@/core/storage/scriptDrafts";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Notice } from "@/ui/Notice";
import { ConfirmDialog } from "@/ui/overlays/ConfirmDialog";
import { Dialog } from "@/ui/overlays/Dialog";
import { ListPage } from "@/ui/Page";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { createScriptEditorFlow, type ScriptEditorFlow } from "./scriptEditorFlow";

interface ScriptEditorProps {
  accountId: string;
  teamId: number;
}

/** Writes scripts, and lists those that the writing tools have left. */
export function ScriptEditor({ accountId, teamId }: ScriptEditorProps) {
  const editor = useFlow(() => createScriptEditorFlow({ accountId, teamId }));
  const drafts = useStore(editor.store, (state) => state.drafts);
  // Empty while a new script is written, otherwise the id of the draft in the sheet.
  const id = useStore(editor.store, (state) => state.id);
  // Who opens a draft far down the list is to see it, at the top.
  const [top, setTop] = useState({ id, place: { current: 0 } });
  // Setting state while rendering makes React start this component again before its children are
  // drawn, so the list never shows with the old place. The new object starts at 0 again. The
  // comparison ends the loop: once top.id equals id, nothing more is set. It also applies when a
  // save or a cancel empties the id.
  if (id !== top.id) setTop({ id, place: { current: 0 } });
  return (
    <>
      <ListPage
        place={top.place}
        entries={drafts}
        keyOf={({ id }) => id}
        show={(draft) => <DraftCard draft={draft} onEdit={editor.edit} />}
        top={<Sheet editor={editor} />}
      />
      <Alert editor={editor} />
      <Replacing editor={editor} />
    </>
  );
}

/** Where a script is written. */
function Sheet({ editor }: { editor: ScriptEditorFlow }) {
  // Without a selector the sheet renders at every change of the store, keystrokes included. The
  // page around it picks only drafts and id, so typing doesn't render the list again.
  const { id, title, body, drafts, ready, isSaving, notice } = useStore(editor.store);
  // A stored draft gets other words on the save button and the link to cancel, which empties the
  // sheet without asking. The fields can be written in before the drafts are read; only saving
  // waits for ready.
  const isEditing = id !== "";
  return (
    <View style={styles.sheet}>
      <Text kind="note">本地草稿 · 按账号与团队分别保存，尚未同步云端</Text>
      <Notice text={notice} />
      <Field
        label="脚本标题"
        placeholder="脚本标题"
        value={title}
        onChangeText={(text) => editor.write({ title: text })}
      />
      <Field
        label="脚本正文"
        placeholder="写下开场、内容和结尾…"
        value={body}
        multiline
        style={styles.body}
        onChangeText={(text) => editor.write({ body: text })}
      />
      <Button
        kind="main"
        title={isSaving ? "保存中…" : isEditing ? "保存修改" : "保存脚本"}
        disabled={!ready || isSaving}
        onPress={editor.save}
      />
      {isEditing && <Button kind="link" title="取消编辑" onPress={editor.cancel} />}
      <Text kind="section">我的草稿 · {drafts.length}</Text>
    </View>
  );
}

interface DraftCardProps {
  draft: ScriptDraft;
  /**
   * Doesn't always open the draft at once: with unsaved text in the sheet the flow first keeps it
   * as next.
   */
  onEdit(draft: ScriptDraft): void;
}

/**
 * The show function is new at each render of the page, but draft and editor.edit stay the same
 * objects, so memo can skip the cards that didn't change.
 */
const DraftCard = memo(function DraftCard({ draft, onEdit }: DraftCardProps) {
  const { surface } = useTheme();
  return (
    <Touch
      label={`编辑草稿 ${draft.title}`}
      style={[styles.card, { backgroundColor: surface }]}
      onPress={() => onEdit(draft)}
    >
      <Text kind="entry" numberOfLines={1}>
        {draft.title}
      </Text>
      {/* Short first lines are alike in many drafts, and a whole story is far more than two lines show. */}
      <Text kind="small" tone="muted" numberOfLines={2}>
        {draft.body.slice(0, 200).replace(/\s+/g, " ")}
      </Text>
      <Text kind="note" tone="link">
        点击编辑
      </Text>
    </Touch>
  );
});

/**
 * Saving does nothing before ready, so an alert in that state comes from a failed read and the
 * button tries the read again. Later alerts, such as a missing title or a failed save, are just
 * dismissed.
 */
function Alert({ editor }: { editor: ScriptEditorFlow }) {
  const { alert, ready } = useStore(editor.store);
  return (
    <Dialog
      visible={alert !== undefined}
      title={alert?.title ?? ""}
      note={alert?.note}
      onClose={editor.dismiss}
    >
      <Button
        kind="main"
        title={ready ? "知道了" : "重试"}
        onPress={ready ? editor.dismiss : editor.open}
      />
    </Dialog>
  );
}

/**
 * Confirming calls edit a second time with the same draft. As next is set by then, the flow skips
 * its check, clears next and overwrites the sheet. Cancelling only clears next, so the typed text
 * stays.
 */
function Replacing({ editor }: { editor: ScriptEditorFlow }) {
  const next = useStore(editor.store, (state) => state.next);
  return (
    <ConfirmDialog
      visible={next !== undefined}
      title="当前内容尚未保存"
      note="打开另一篇草稿后，刚才写的内容不会保留。"
      confirmLabel="不保存，继续打开"
      onConfirm={() => next && editor.edit(next)}
      onCancel={editor.stay}
    />
  );
}

const styles = StyleSheet.create({
  sheet: { gap: 12, padding: 16 },
  body: { minHeight: 180, maxHeight: 320 },
  card: { gap: 4, marginHorizontal: 16, marginBottom: 10, padding: 14, borderRadius: radii.card },
});
