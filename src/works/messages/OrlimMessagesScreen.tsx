/*
 * Shows the works of a team as messages, two cards to a row under a line of tabs, or asks a guest
 * to log in. For a member, TeamMessages creates one flow whose page holds rows, loading and error,
 * and whose store holds the chosen tab. The parts around the list each read what they need from
 * these two. A pressed card opens its work in the overlay above the list.
 */
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { Product } from "@/core/products";
import { Button } from "@/ui/Button";
import { EmptyList } from "@/ui/EmptyList";
import { Notice } from "@/ui/Notice";
import { ListPage } from "@/ui/Page";
import type { ScrollPlace } from "@/ui/scrollMemory";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { WorkOverlay } from "../detail/WorkOverlay";
import { MoreWorks } from "../MoreWorks";
import type { WorkWays } from "../worksPage";
import { MessageCard } from "./MessageCard";
import {
  createMessages,
  hasTasks,
  type Messages,
  type MessageTab,
  messageTabs,
} from "./messagesFlow";

interface OrlimMessagesScreenProps extends WorkWays {
  accountId?: string;
  teamId?: number;
  product?: Product;
  onLogin(): void;
  /** Keeps where the list was left, for when it is shown again. */
  place?: ScrollPlace;
}

/** Tells of running and finished work. */
export function OrlimMessagesScreen(props: OrlimMessagesScreenProps) {
  const { accountId, teamId, product, onLogin } = props;
  // Both are needed; an empty account id or a team id of 0 counts as missing and shows the guest's
  // view.
  if (accountId && teamId) {
    const scope = { accountId, teamId, product };
    // The key is made of the scope's values, so going from team 7 to team 8 drops the whole
    // component and creates a new flow. Without it, state of the former team could stay on screen.
    // Spreading the scope last gives the child both ids as required values.
    return <TeamMessages key={JSON.stringify(scope)} {...props} {...scope} />;
  }
  return (
    <View style={styles.guest}>
      <EmptyList text="登录后，正在生成和已完成的作品会显示在这里" width={120} height={120} />
      <Button kind="main" title="登录后查看任务消息" label="登录查看消息" onPress={onLogin} />
    </View>
  );
}

interface TeamMessagesProps extends OrlimMessagesScreenProps {
  accountId: string;
  teamId: number;
}

function TeamMessages(props: TeamMessagesProps) {
  const { accountId, place } = props;
  const messages = useFlow(() => createMessages(props));
  const { page, store } = messages;
  const rows = useStore(page.works, (state) => state.rows);
  const tab = useStore(store, (state) => state.tab);
  // Tabs without tasks get an empty list, which brings up NoMessages. The rows stay in the page's
  // store, so they are there at once when the reader returns.
  const works = hasTasks(tab) ? rows : [];
  // Tabs stand in the header for every tab, but the refresh line is there only where tasks are
  // listed.
  return (
    <>
      <ListPage
        place={place}
        refresh={{ isOn: false, onRefresh: page.reload }}
        header={<Tabs tab={tab} onChoose={messages.choose} />}
        top={hasTasks(tab) ? <Top messages={messages} /> : undefined}
        columns={2}
        entries={works}
        keyOf={({ id }) => id}
        show={(work) => <MessageCard accountId={accountId} work={work} onPress={page.open} />}
        empty={<NoMessages messages={messages} />}
        end={<End messages={messages} />}
      />
      <WorkOverlay {...props} page={page} backLabel="返回消息" />
    </>
  );
}

interface TabsProps {
  tab: MessageTab;
  onChoose(tab: MessageTab): void;
}

/**
 * Every tab has a mark beneath its name, coloured only for the chosen one, so the names don't move
 * when the choice changes.
 */
function Tabs({ tab, onChoose }: TabsProps) {
  const { primary } = useTheme();
  return (
    <View accessibilityRole="tablist" style={styles.tabs}>
      {messageTabs.map((name) => (
        <Touch
          key={name}
          accessibilityRole="tab"
          label={name}
          aria-selected={name === tab}
          style={styles.tab}
          onPress={() => onChoose(name)}
        >
          <Text kind="entry" tone={name === tab ? "ink" : "muted"}>
            {name}
          </Text>
          <View style={[styles.mark, name === tab && { backgroundColor: primary }]} />
        </Touch>
      ))}
    </View>
  );
}

/**
 * The only place that shows a reading error; NoMessages stays blank then. The link is disabled
 * while a read is running.
 */
function Top({ messages: { page } }: { messages: Messages }) {
  const loading = useStore(page.state, (state) => state.loading);
  const error = useStore(page.state, (state) => state.error);
  return (
    <View style={styles.top}>
      <Touch label="刷新任务消息" disabled={loading} style={styles.refresh} onPress={page.reload}>
        <Text kind="small" tone="link">
          刷新
        </Text>
      </Touch>
      <Notice text={error} />
    </View>
  );
}

/**
 * A tab listed here shows its fixed text, whatever the state of reading.
 */
const unserved: Partial<Record<MessageTab, string>> = {
  活动通知: "活动通知暂未接入",
  其他: "其他消息暂未接入",
};

function NoMessages({ messages: { page, store } }: { messages: Messages }) {
  const tab = useStore(store, (state) => state.tab);
  const isRead = useStore(page.works, (state) => state.isRead);
  const error = useStore(page.state, (state) => state.error);
  const { primary } = useTheme();
  // An empty text means that nothing can be said yet. "暂无任务消息" needs a finished read without an
  // error, so a list still on its way isn't called empty.
  const text = unserved[tab] ?? (isRead && error === "" ? "暂无任务消息" : "");
  if (text) return <EmptyList text={text} width={120} height={120} />;
  // The spinner turns until the first read is done. After an error this gives false, which React
  // draws as nothing.
  return error === "" && <ActivityIndicator color={primary} style={styles.waiting} />;
}

/**
 * The surrounding view is kept even without the button, because its padding holds the end of the
 * list clear of the bar.
 */
function End({ messages: { page, store } }: { messages: Messages }) {
  const isOfTasks = useStore(store, ({ tab }) => hasTasks(tab));
  return (
    <View style={styles.end}>
      {isOfTasks && <MoreWorks page={page} label="加载更多任务消息" />}
    </View>
  );
}

/**
 * In the guest's view the bottom padding of 140 against 24 at the top lifts the centred content by
 * 58.
 */
const styles = StyleSheet.create({
  guest: { flex: 1, justifyContent: "center", padding: 24, paddingBottom: 140 },
  tabs: { flexDirection: "row", paddingHorizontal: 12 },
  tab: { flex: 1, minHeight: 48, alignItems: "center", justifyContent: "center", gap: 6 },
  mark: { width: 22, height: 3, borderRadius: 2 },
  top: { gap: 8, paddingHorizontal: 4, paddingBottom: 8 },
  refresh: { minHeight: 40, alignSelf: "flex-end", justifyContent: "center" },
  waiting: { height: 240 },
  // The bar with the tabs floats over the end of the list.
  end: { paddingBottom: 90, paddingHorizontal: 4 },
});
