import { useState } from "react";
import { View } from "react-native";
import { useStore } from "zustand";
import { demand } from "@/core/records";
import { useNativeAudition } from "@/paid/voices/useNativeAudition";
import { BusySign } from "@/ui/BusySign";
import { Choice, ChoiceRow } from "@/ui/Choices";
import { HeaderButton } from "@/ui/HeaderButton";
import { Page } from "@/ui/Page";
import { golden, Themed, useTheme } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { NovelHistoryScreen } from "../history/NovelHistoryScreen";
import { StoryLink, useStoryLink } from "../links/StoryLink";
import { novelTab, novelTabs, novelVoices } from "../novelForm";
import { useNovelPipeline } from "../pipeline/useNovelPipeline";
import { NovelPipelineView } from "../pipeline/view/NovelPipelineView";
import { StoryHeader } from "../StoryHeader";
import { StoryWriter } from "../stories/StoryWriter";
import { FilmSettings } from "./FilmSettings";
import { SettingsSheet } from "./SettingsSheet";
import { StoryFoot } from "./StoryFoot";
import { StoryText } from "./StoryText";
import { StyleGallery } from "./StyleGallery";
import { createStoryForm, type StoryForm, type StoryFormScope } from "./storyForm";
import type { StorySheet } from "./storyParts";

interface StoryPageProps extends StoryFormScope {
  isOneClick: boolean;
  onBack(): void;
  onBilling(): void;
}

/** The first step: the story and the settings of its film. What is made of it takes the page over. */
export function StoryPage(props: StoryPageProps) {
  const { accountId, teamId, root, template, isOneClick, onBack, onBilling } = props;
  const story = useFlow(() => createStoryForm(props));
  const isReady = useStore(story.store, ({ ready }) => ready);
  const hasFailed = useStore(story.store, ({ message }) => message !== "");
  const profileId = useStore(story.store, ({ form }) => form.insId);
  const isFine = useStore(story.store, ({ form }) => form.modeId === 1);
  const theme = useTheme();
  const look = isOneClick && isFine ? golden : theme;
  const scope = { accountId, teamId, root, profileId, templateId: template?.id };
  const flow = useNovelPipeline(scope, { form: story.form, isReady });
  const isActive = useStore(flow.store, ({ active }) => active);
  const link = useStoryLink({ accountId, teamId, profileId, templateId: template?.id }, story);
  const audition = useNativeAudition(story.say, (address) => ownSample(story, address));
  const [sheet, setSheet] = useState<StorySheet>();
  const [isInHistory, setInHistory] = useState(false);

  function open(next?: StorySheet) {
    audition.stop();
    story.say("");
    setSheet(next);
  }

  function showHistory() {
    audition.stop();
    setInHistory(true);
  }

  function askForLink() {
    open(undefined);
    link.ask();
  }

  if (isActive) return <NovelPipelineView flow={flow} accountId={accountId} />;
  if (isInHistory) {
    return (
      <NovelHistoryScreen
        accountId={accountId}
        teamId={teamId}
        onBack={() => setInHistory(false)}
      />
    );
  }
  const part = { story, isOneClick, open, askForLink };
  const text = <StoryText {...part} />;
  const header = (
    <StoryHeader current="输入内容" backLabel="返回全部" onBack={onBack}>
      <HeaderButton title="生成记录" label="故事生成记录" onPress={showHistory} />
    </StoryHeader>
  );
  return (
    <>
      <Page
        header={header}
        foot={
          <StoryFoot
            story={story}
            flow={flow}
            look={look}
            isCovered={sheet !== undefined}
            onGenerate={audition.stop}
            onBilling={onBilling}
          />
        }
      >
        {isReady ? (
          <>
            {!isOneClick && <Tabs story={story} />}
            {isOneClick && text}
            <Themed value={look}>
              <StyleGallery {...part} />
            </Themed>
            {!isOneClick && text}
            <FilmSettings {...part} />
          </>
        ) : (
          !hasFailed && <BusySign />
        )}
      </Page>
      <SettingsSheet
        setting={sheet === "story" ? undefined : sheet}
        story={story}
        audition={audition}
        askForLink={askForLink}
        onClose={() => open(undefined)}
      />
      {isReady && (
        <StoryWriter
          accountId={accountId}
          teamId={teamId}
          root={root}
          templateId={template?.id}
          story={story}
          visible={sheet === "story"}
          onClose={() => open(undefined)}
        />
      )}
      <StoryLink {...link} />
      <NovelPipelineView flow={flow} accountId={accountId} />
    </>
  );
}

/** Only what this page offers is played. */
function ownSample({ form }: StoryForm, address: string): string {
  const { root, insId } = form();
  const tracks = novelTab(root, insId).music.flatMap(({ bgmList }) => bgmList);
  const isOffered =
    novelVoices.some(({ tryUrl }) => tryUrl === address) ||
    tracks.some(({ url }) => url === address);
  demand(isOffered, "试听链接不属于本页素材");
  return address;
}

function Tabs({ story }: { story: StoryForm }) {
  const insId = useStore(story.store, ({ form }) => form.insId);
  return (
    <View accessibilityRole="tablist">
      <ChoiceRow>
        {novelTabs(story.root).map((tab) => (
          <Choice
            key={tab.insId}
            role="tab"
            title={tab.name}
            isChosen={tab.insId === insId}
            onPress={() => story.chooseTab(tab.insId)}
          />
        ))}
      </ChoiceRow>
    </View>
  );
}
