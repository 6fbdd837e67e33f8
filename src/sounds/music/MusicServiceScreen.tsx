/*
 * Lays out the page on which music is ordered, from the first word to the list of what was made.
 * One flow is shared by all its parts: the styles and the text write to the flow's form, the foot
 * asks for a quote, the price sheet shows that quote, and the records show the tasks. While the
 * records are pending, the main button opens them instead of asking for another price.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { PriceSheet } from "@/paid/PriceSheet";
import { TaskRecords } from "@/paid/records/TaskRecords";
import { useRecords } from "@/paid/records/useRecords";
import { ToolFoot } from "@/paid/ToolFoot";
import { ToolNotice } from "@/paid/ToolNotice";
import { useLastKnown } from "@/paid/toolControls";
import { quoteWords, recordWords, taskWords } from "@/paid/toolWords";
import { templateText } from "@/templates/templateTexts";
import { HeaderButton } from "@/ui/HeaderButton";
import { Page } from "@/ui/Page";
import { Text } from "@/ui/Text";
import { useFlow } from "@/ui/useFlow";
import { MusicResult } from "./MusicResult";
import { MusicExamples, MusicText } from "./MusicText";
import { createMusicFlow, type MusicFlow, type MusicScope } from "./musicFlow";
import { styleNames } from "./musicPlan";
import { isOfSinger, musicTitle, orlimMusicCatalog, singsIn } from "./musicTool";
import { StyleChoice } from "./StyleChoice";

interface MusicServiceScreenProps {
  accountId: string;
  teamId: number;
  profileId: number;
  /** The template in whose style the music is to be made. */
  initialTemplate?: { id: number };
  onBack(): void;
  onBilling(): void;
}

const noun = "音乐";
/**
 * The shared words come first in each group and the keys after them replace theirs. "titles" is
 * spread once more, because a plain object there would drop every shared title that isn't named
 * here. For the same reason "question: undefined" has to stand after the spread: it takes away
 * whatever recordWords gives under that key.
 */
const words = {
  quote: {
    ...quoteWords(noun),
    title: "核对音乐生成报价",
    consentText: "我已核对原文、风格与算力消耗",
    confirm: "确认并开始创作",
  },
  task: {
    ...taskWords(noun),
    titles: {
      ...taskWords(noun).titles,
      processing: "音乐生成中",
      unconfirmed: "音乐生成结果待核对",
      completed: "音乐生成完成",
      failed: "音乐生成失败",
    },
    query: "核对原音乐任务",
    retrySubmit: "按原编号继续提交",
    resume: "按原编号继续提交",
    close: "关闭未提交操作",
    next: "继续创作",
  },
  records: {
    ...recordWords(noun),
    title: "生成记录",
    backLabel: "返回音乐创作",
    manage: "管理生成记录",
    hide: { title: "删除", label: "删除选中记录" },
    question: undefined,
  },
};

const useMusicGeneration = (scope: MusicScope) => useFlow(() => createMusicFlow(scope));

/** Songs from a topic or from lyrics, and music without a singer. */
export function MusicServiceScreen(props: MusicServiceScreenProps) {
  // profileId decides what the page holds: its title, its style categories, and the examples,
  // which stand only where nothing is sung. A profile without a catalog gets no style choices.
  const { accountId, teamId, profileId, initialTemplate: template, onBack, onBilling } = props;
  // Without a template both keys are left out, and the draft is the tool's own. With template
  // 221064 the key of the draft ends in ":template-221064", and the template's text fills the
  // first form, cut to 500 characters by the flow.
  const flow = useMusicGeneration({
    accountId,
    teamId,
    profileId,
    ...(template && { templateId: template.id, initialText: templateText(template.id) }),
  });
  const records = useRecords(flow);
  // The plan of the order whose receipt is held. It is shown only while there is no task; once
  // there is one, its own plan counts even if it has none, so an older task doesn't appear under
  // the title of the present order.
  const ordered = useStore(flow.store, ({ receipt }) => receipt?.binding);
  return (
    <>
      <Page
        title={musicTitle(profileId)}
        backLabel="返回全部"
        onBack={onBack}
        corner={<HeaderButton title="创作记录" onPress={records.open} />}
        foot={
          <ToolFoot
            flow={flow}
            notice={<MusicNotice flow={flow} />}
            title="开始创作"
            rules={{
              text: "算力以Tarvo当前团队的实际报价为准。音乐按完整音频的实际时长结算，多余预占退回原团队。",
              closeLabel: "关闭音乐规则",
            }}
            onGenerate={records.isPending ? records.open : () => flow.getQuote()}
            onBilling={onBilling}
          />
        }
      >
        <View style={styles.column}>
          {orlimMusicCatalog(profileId)?.map((category) => (
            <StyleChoice key={category.categoryId} flow={flow} category={category} />
          ))}
          <MusicText flow={flow} />
          {singsIn(profileId) === "nothing" && <MusicExamples flow={flow} />}
        </View>
      </Page>
      <MusicQuoteSheet flow={flow} />
      <TaskRecords
        flow={flow}
        words={words.records}
        taskWords={words.task}
        view={records}
        nameOf={(task) => task?.plan?.title ?? musicTitle(profileId)}
        show={(task) => (
          <MusicResult accountId={accountId} task={task} plan={task ? task.plan : ordered} />
        )}
      />
    </>
  );
}

/** Lyrics are sung in a style of their own: another choice can be taken back at once. */
function MusicNotice({ flow }: { flow: MusicFlow }) {
  const selected = useStore(flow.store, ({ form }) => form.selected);
  // True if a category other than the singer's has a choice; null and undefined both count as
  // none. With the choices { 5: 107, 8: 149 } of a lyrics page, 107 is a style and counts, while
  // 149 is the singer and doesn't.
  const isStyled = orlimMusicCatalog(flow.profileId)?.some(
    (category) => !isOfSinger(category) && selected[category.categoryId],
  );
  // clearStyles sets the other categories to null and leaves the singer as chosen. It needs no
  // "this", so it can be passed on bare.
  const action = { title: "取消所选风格", onPress: flow.clearStyles };
  return (
    <ToolNotice
      flow={flow}
      action={isStyled && singsIn(flow.profileId) === "own words" ? action : undefined}
    />
  );
}

/** Comes up with the price of a piece. */
function MusicQuoteSheet({ flow }: { flow: MusicFlow }) {
  // Can be undefined, and the sheet then leaves out the lines about the piece.
  const plan = useLastKnown(useStore(flow.store, ({ quote }) => quote?.plan));
  return (
    <PriceSheet
      flow={flow}
      words={words.quote}
      proof={singsIn(flow.profileId) === "our words" ? "lyrics" : undefined}
      notice="以上为最多预占。按完整音乐的实际时长结算，多余预占退回原团队。此次接收上限10分钟，实际长度与效果以模型结果为准。中断后查询原编号。"
      links={[{ title: "返回修改", label: "返回音乐修改", onPress: flow.cancelQuote }]}
    >
      {plan && (
        <>
          <Text tone="ink">{plan.title}</Text>
          <Text kind="note">
            {styleNames(plan)} · {plan.model}
          </Text>
        </>
      )}
    </PriceSheet>
  );
}

const styles = StyleSheet.create({ column: { gap: 22, paddingHorizontal: 12 } });
