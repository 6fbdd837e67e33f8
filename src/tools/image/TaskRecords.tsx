/*
 * Shows the earlier results of a tool in an overlay, where a row can be opened for its card or, in
 * choosing mode, ticked for hiding. TaskRecords holds two pieces of local state, the id of the
 * opened row and the list of chosen ids, and the parts below it only read them or report presses
 * back. The rows come from the flow's history store, while errors and the busy state come from its
 * steps. Choosing starts with an empty list and ends with undefined, so those two values must
 * never be mixed up. An opening of the overlay also triggers one reading of the history.
 */
import { type ReactNode, useEffect, useRef, useState } from "react";
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import type { Steps } from "@/core/steps";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { OrlimCover } from "@/ui/OrlimCover";
import { orlim } from "@/ui/palettes";
import { ToolButton } from "@/ui/tool/ToolButton";
import { ToolError } from "@/ui/tool/ToolError";
import { ToolOverlay } from "@/ui/tool/ToolOverlay";
import { type Readable, useHeld, useWaiting } from "@/ui/tool/toolControls";
import { UIIcon } from "@/ui/UIIcon";
import { HideDialog, type HideQuestion } from "./HideDialog";

const empty = require("../../../assets/orlim-apk/video/ic_empty.png");

/**
 * The id is appended to row and choice without a separator, so a wording that needs a space must
 * end with one.
 */
export interface RecordsWords {
  title: string;
  backLabel: string;
  manage: string;
  /** Stands before the request's id in the label of a row. */
  row: string;
  /** The same while rows are chosen. */
  choice: string;
  more: string;
  hide: { title: string; label: string };
  /** Asked before rows are hidden. Without a question they go at once. */
  question?: HideQuestion;
  /** Leads from one record back to all. */
  back: string;
  /** Heads a record that has a page of its own. Without a title it opens within the list. */
  opened?: string;
}

export interface RecordRow {
  requestId: string;
  /** Of the finished picture. */
  imageUrl: string | null;
}

/**
 * What the list needs from a tool's flow. refreshHistory and moreHistory are taken off the object
 * and called on their own, so an implementation must not depend on being called as a method of the
 * flow.
 */
interface RecordsFlow<Row> {
  steps: Steps;
  store: Readable<{ receipt?: { requestId: string } }>;
  history: Readable<{ rows: Row[]; ready: boolean; hasMore: boolean }>;
  refreshHistory(): unknown;
  moreHistory(): unknown;
  queryHistory(row: Row): unknown;
  /**
   * Resolves to true when the rows are hidden; false keeps the choice as it is, so the user can
   * try again.
   */
  hideHistory(requestIds: string[]): Promise<boolean>;
}

interface TaskRecordsProps<Row> {
  flow: RecordsFlow<Row>;
  words: RecordsWords;
  visible: boolean;
  onClose(): void;
  describe(row: Row): { title: string; note: string };
  /** The card of the request that the tool waits for. */
  pending: ReactNode;
  /** The card of an earlier one. */
  showTask(row: Row): ReactNode;
}

/** What was made with a tool: opened one by one, or chosen to be hidden. */
export function TaskRecords<Row extends RecordRow>(props: TaskRecordsProps<Row>) {
  const { flow, words, visible, onClose, pending, showTask } = props;
  // Only the id is kept, and the row is looked up in the history at each change. An opened card
  // therefore follows updates of its row, and if the row leaves the list, the overlay falls back
  // to the list.
  const [openedId, setOpened] = useState<string>();
  // Undefined means that rows open on a press; an array, even an empty one, means that they are
  // being chosen.
  const [chosen, choose] = useState<string[]>();
  const opened = useStore(flow.history, ({ rows }) =>
    rows.find(({ requestId }) => requestId === openedId),
  );
  const error = useStore(flow.steps.state, (state) => state.error);
  useFreshRows(flow, visible);

  // Both states are reset because this component can stay mounted while invisible; otherwise the
  // next opening would start in the old record or with old ticks.
  function close() {
    setOpened(undefined);
    choose(undefined);
    onClose();
  }

  // Opens a row or toggles it, depending on the mode. With ["a", "b"] chosen, a press on "a"
  // leaves ["b"], and a press on "c" gives ["a", "b", "c"]. Opening also queries the row, so its
  // card first shows what the list knew.
  function press(row: Row) {
    const { requestId } = row;
    if (!chosen) {
      setOpened(requestId);
      flow.queryHistory(row);
    } else if (chosen.includes(requestId)) choose(chosen.filter((id) => id !== requestId));
    else choose([...chosen, requestId]);
  }

  // True when the record takes over the header, whose back control then returns to the list
  // instead of closing the overlay. Without words.opened the header stays, and a button below the
  // card leads back.
  const isApart = opened !== undefined && words.opened !== undefined;
  const header = isApart
    ? { title: words.opened ?? "", backLabel: words.back, onBack: () => setOpened(undefined) }
    : { title: words.title, backLabel: words.backLabel, onBack: close };

  // The manage toggle is left out while a record is open, so choosing can't begin there. After
  // hiding, a tool that asks a question leaves choosing mode, which also unmounts the bar with its
  // dialog; a tool without one stays in the mode with nothing ticked.
  return (
    <ToolOverlay
      {...header}
      visible={visible}
      corner={
        !opened && (
          <ManageToggle flow={flow} label={words.manage} chosen={chosen} onChange={choose} />
        )
      }
      foot={
        <View style={styles.foot}>
          <ToolError text={error} />
          {chosen && (
            <HideBar
              flow={flow}
              words={words}
              chosen={chosen}
              onDone={() => choose(words.question ? undefined : [])}
            />
          )}
        </View>
      }
    >
      {opened ? (
        <>
          {showTask(opened)}
          {!isApart && (
            <View style={styles.margin}>
              <ToolButton title={words.back} onPress={() => setOpened(undefined)} />
            </View>
          )}
        </>
      ) : (
        <>
          {pending}
          <Rows {...props} chosen={chosen} onPress={press} />
        </>
      )}
    </ToolOverlay>
  );
}

/** Reads the list once for each opening, as soon as nothing else runs or has just gone wrong. */
function useFreshRows<Row>({ steps, refreshHistory }: RecordsFlow<Row>, visible: boolean) {
  const isFree = useStore(steps.state, ({ busy, failed }) => !busy && !failed);
  // Remembers that this opening still owes a reading. As a ref it changes without another render.
  const isDue = useRef(false);
  // Must stay above the next effect: effects run in order, so an opening is marked as due before
  // the check below reads the mark. Closing early withdraws it.
  useEffect(() => {
    isDue.current = visible;
  }, [visible]);
  // If the overlay opens while a step is busy, nothing happens until isFree turns true, and then
  // the effect runs again. The mark is dropped before the call, so when the refresh itself makes
  // the steps busy and free again, it does not start a second one.
  useEffect(() => {
    if (!visible || !isFree || !isDue.current) return;
    isDue.current = false;
    refreshHistory();
  }, [visible, isFree, refreshHistory]);
}

interface ManageToggleProps {
  flow: { steps: Steps };
  label: string;
  chosen?: string[];
  onChange(chosen?: string[]): void;
}

/**
 * Switches between undefined and an empty array, the two modes of the parent. The test on chosen
 * works for an empty choice too, since an empty array is truthy.
 */
function ManageToggle({ flow, label, chosen, onChange }: ManageToggleProps) {
  const { disabled, faded } = useHeld(flow);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={chosen ? "取消管理" : label}
      disabled={disabled}
      style={[styles.toggle, faded && styles.faded]}
      onPress={() => onChange(chosen ? undefined : [])}
    >
      <Text style={styles.toggleText}>{chosen ? "× 取消" : "♢ 管理"}</Text>
    </Pressable>
  );
}

interface HideBarProps {
  /**
   * Neither of the two picked members mentions the row type, so never can stand in for it and the
   * bar needs no type parameter.
   */
  flow: Pick<RecordsFlow<never>, "steps" | "hideHistory">;
  words: RecordsWords;
  chosen: string[];
  onDone(): void;
}

function HideBar({ flow, words, chosen, onDone }: HideBarProps) {
  const held = useHeld(flow);
  const isEmpty = chosen.length === 0;
  const [isAsking, setAsking] = useState(false);
  // isAsking is not reset here. On success onDone removes the whole bar, dialog included, when
  // there is a question; on false the dialog stays open.
  const hide = async () => {
    if (await flow.hideHistory(chosen)) onDone();
  };
  // An error left from an earlier step is cleared first, so that it does not stand beside the new
  // question.
  function ask() {
    flow.steps.clearError();
    setAsking(true);
  }
  return (
    <>
      <ToolButton
        kind="main"
        {...words.hide}
        disabled={held.disabled || isEmpty}
        faded={held.faded || isEmpty}
        onPress={words.question ? ask : hide}
      />
      {words.question && (
        <HideDialog
          flow={flow}
          question={words.question}
          visible={isAsking}
          onCancel={() => setAsking(false)}
          onConfirm={hide}
        />
      )}
    </>
  );
}

interface RowsProps<Row> extends TaskRecordsProps<Row> {
  chosen?: string[];
  onPress(row: Row): void;
}

/**
 * Lists the history without the pending request, which has its own card above and so can't be
 * pressed or chosen here.
 */
function Rows<Row extends RecordRow>({ flow, words, describe, chosen, onPress }: RowsProps<Row>) {
  const { rows, ready, hasMore } = useStore(flow.history);
  const pendingId = useStore(flow.store, ({ receipt }) => receipt?.requestId);
  const isWaiting = useWaiting(flow);
  const held = useHeld(flow);
  const shown = rows.filter(({ requestId }) => requestId !== pendingId);
  // With rows [a], a pending and no more pages, shown is empty but nothing is drawn, because the
  // pending card already fills the page. If hasMore is true, the list goes on to its button even
  // with no row to show.
  if (shown.length === 0 && !hasMore)
    return !pendingId && <NoRows isRead={ready} isWaiting={isWaiting} />;
  return (
    <View style={styles.margin}>
      {shown.map((row) => (
        <RecordLine
          key={row.requestId}
          row={row}
          label={(chosen ? words.choice : words.row) + row.requestId}
          isChosen={chosen?.includes(row.requestId)}
          {...describe(row)}
          onPress={() => onPress(row)}
        />
      ))}
      {hasMore && (
        <View style={styles.more}>
          <ToolButton {...held} title="加载更多" label={words.more} onPress={flow.moreHistory} />
        </View>
      )}
    </View>
  );
}

/**
 * Three states: the empty picture once the list has been read, a spinner while it is awaited, and
 * otherwise a blank box, as after a reading that did not succeed.
 */
const NoRows = ({ isRead, isWaiting }: { isRead: boolean; isWaiting: boolean }) => (
  <View style={styles.empty}>
    {isRead ? (
      <>
        <ShippedPicture picture={empty} style={styles.emptyPicture} />
        <Text style={styles.note}>暂无内容</Text>
      </>
    ) : (
      isWaiting && <ActivityIndicator color={orlim.muted} />
    )}
  </View>
);

interface RecordLineProps {
  row: RecordRow;
  label: string;
  title: string;
  note: string;
  /** Undefined while nothing is to be chosen. */
  isChosen?: boolean;
  onPress(): void;
}

/**
 * isChosen has three values. Undefined gives a button with an arrow, while false and true give a
 * checkbox, so false must not be passed outside choosing mode.
 */
const RecordLine = ({ row, label, title, note, isChosen, onPress }: RecordLineProps) => (
  <Pressable
    accessibilityRole={isChosen === undefined ? "button" : "checkbox"}
    accessibilityLabel={label}
    aria-checked={isChosen}
    style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    onPress={onPress}
  >
    <View style={styles.cover}>
      {row.imageUrl ? (
        <OrlimCover url={row.imageUrl} height={72} />
      ) : (
        <UIIcon name="spark" size={20} color={orlim.muted} />
      )}
    </View>
    <View style={styles.texts}>
      <Text numberOfLines={1} style={styles.title}>
        {title}
      </Text>
      <Text style={styles.note}>{note}</Text>
    </View>
    {isChosen === undefined ? (
      <UIIcon name="arrow" size={16} color={orlim.muted} />
    ) : (
      <View style={[styles.box, isChosen && styles.ticked]}>
        {isChosen && <UIIcon name="check" size={14} color={orlim.onPrimary} />}
      </View>
    )}
  </Pressable>
);

/**
 * The cover's height of 72 repeats the height given to OrlimCover in RecordLine, so change both
 * together. The box is a circle because its radius of 11 is half its side of 22.
 */
const styles = StyleSheet.create({
  margin: { marginHorizontal: 12 },
  more: { marginTop: 12 },
  toggle: { height: 44, justifyContent: "center" },
  toggleText: { color: orlim.secondary, fontSize: 14 },
  faded: { opacity: 0.45 },
  foot: { gap: 12, marginHorizontal: 12, marginBottom: 12 },
  empty: { flex: 1, minHeight: 320, alignItems: "center", justifyContent: "center", gap: 12 },
  emptyPicture: { width: 76, height: 76 },
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingVertical: 10,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: orlim.edge,
  },
  pressed: { opacity: 0.7 },
  cover: {
    width: 54,
    height: 72,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 10,
    backgroundColor: orlim.raised,
  },
  texts: { flex: 1, gap: 6 },
  title: { color: orlim.ink, fontSize: 15 },
  note: { color: orlim.muted, fontSize: 12 },
  box: {
    width: 22,
    height: 22,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 11,
    borderWidth: 1,
    borderColor: orlim.muted,
  },
  ticked: { borderColor: orlim.primary, backgroundColor: orlim.primary },
});
