/*
 * Lays out the main form: the carousel of characters, two tabs for speech from a script or from a
 * sound, and a foot with messages, cost rules and the button to generate. What is to be made is
 * read from the flow's form and changed through the service's edit callback, while sheets, views
 * and passing messages belong to the page object. The form's mode decides which half is drawn, the
 * script with its voice or the row for a sound. Each part subscribes to just the store values it
 * shows, so the page object and the service are handed down whole.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { homeTools } from "@/home/tools";
import { CostRules } from "@/paid/CostRules";
import { typedScript } from "@/sounds/clones/records/voiceFields";
import { ScriptEditor } from "@/sounds/writing/ScriptEditor";
import { Button } from "@/ui/Button";
import { Choice } from "@/ui/Choices";
import { Gradient } from "@/ui/Gradient";
import { Group } from "@/ui/Group";
import { HeaderButton } from "@/ui/HeaderButton";
import { Notice } from "@/ui/Notice";
import { OrlimCover } from "@/ui/OrlimCover";
import { Page } from "@/ui/Page";
import { PageHeader } from "@/ui/PageHeader";
import { photoStage } from "@/ui/palettes";
import { Row } from "@/ui/Row";
import { speakerGroups, speakers } from "../photoAvatarCatalog";
import { CharacterCarousel } from "./CharacterCarousel";
import type { useCarousel } from "./characterEntries";
import { ownGroup, type PhotoAvatarPartProps } from "./photoAvatarPage";
import { VoiceFace } from "./VoiceCard";

interface FormViewProps extends PhotoAvatarPartProps {
  /**
   * Made by the caller and passed in, since both the light behind the header and the notice for a
   * template depend on whether a character is chosen.
   */
  carousel: ReturnType<typeof useCarousel>;
  onBack(): void;
  onBilling(): void;
}

/**
 * The order here is the order of the tabs. Declared constant so that each mode keeps its literal
 * type and not just string.
 */
const modes = [
  { mode: "text", title: "文案生成" },
  { mode: "audio", title: "音频生成" },
] as const;

const scriptWords = {
  field: "数字人口播文案",
  placeholder: "热点实事，人生感悟，读书分享，养生知识，禅语名言，都可以试试哦！",
  paste: "粘贴口播文案",
  clear: "清空口播文案",
  tooLong: "文案不能超过500字，请精简后粘贴",
};

/** Whose face speaks, and what is heard. */
export function FormView(props: FormViewProps) {
  const { page, service, carousel, onBack, onBilling } = props;
  const { flow, isFromTemplate, disabled, onEdit, onRecords } = service;
  // Any mode other than text draws the sound row.
  const mode = useStore(flow.store, ({ form }) => form.mode);
  return (
    <Page
      header={
        <View style={styles.header}>
          <View style={styles.light}>
            <Gradient {...photoStage[carousel.chosen ? "chosen" : "empty"]} direction="down" />
          </View>
          <PageHeader title={homeTools[346].title} backLabel="返回全部" onBack={onBack}>
            <HeaderButton title="生成记录" onPress={onRecords} />
          </PageHeader>
        </View>
      }
      foot={<Foot page={page} service={service} onBilling={onBilling} />}
    >
      <CharacterCarousel page={page} service={service} carousel={carousel} />
      <View style={styles.column}>
        {isFromTemplate && !carousel.chosen && (
          <Notice
            kind="info"
            text="同款角色的描述已填好，生成后即可让它说话"
            action={{ title: "生成同款角色", onPress: () => page.show({ view: "character" }) }}
          />
        )}
        <View accessibilityRole="tablist" style={styles.modes}>
          {modes.map((row) => (
            <Choice
              key={row.mode}
              role="tab"
              title={row.title}
              isChosen={row.mode === mode}
              disabled={disabled}
              style={styles.mode}
              onPress={() => {
                // The foot prefers the page's message to the service's error, so one left from the
                // other mode would go on hiding what comes next.
                page.say("");
                onEdit({ mode: row.mode });
              }}
            />
          ))}
        </View>
        {mode === "text" ? (
          <Script page={page} service={service} />
        ) : (
          <Sound page={page} service={service} />
        )}
      </View>
    </Page>
  );
}

function Script({ page, service }: PhotoAvatarPartProps) {
  // Both callbacks answer whether they had something of their own to show. On a falsy answer the
  // page opens its sheet instead, so just one of the two comes up.
  const { flow, disabled, onEdit, showWriting, showLink } = service;
  const text = useStore(flow.store, ({ form }) => form.text);
  return (
    <>
      <ScriptEditor
        words={scriptWords}
        text={text}
        disabled={disabled}
        onText={(written) => onEdit({ text: typedScript(written) })}
        onWrite={() => showWriting() || page.openSheet("writing")}
        onLink={() => showLink() || page.openSheet("link")}
        say={page.say}
      />
      <Voice page={page} service={service} />
    </>
  );
}

/** Who reads the script. */
function Voice({ page, service }: PhotoAvatarPartProps) {
  const { flow, onTeamVoices } = service;
  const { speakerId, teamVoiceName } = useStore(flow.store, ({ form }) => form);
  // An id that the catalog doesn't know falls back to the first speaker. An empty catalog leaves
  // this undefined, which is why the uses below are optional.
  const speaker = speakers.find(({ id }) => id === speakerId) ?? speakers[0];
  // A team voice goes before the catalog's speaker, which is still looked up. The row then also
  // leaves out the speaker's picture, as it would show someone else's face beside the team voice's
  // name.
  const name = teamVoiceName ?? speaker?.name ?? "";

  function open() {
    // Opens the sheet where the present voice is to be found: under the team's own tab for a team
    // voice, else under the speaker's category. An unknown category gives the first group, and a
    // catalog without groups gives the team's tab.
    const group = speakerGroups.find(({ id }) => id === speaker?.categoryId) ?? speakerGroups[0];
    // Sheet, tab and speaker are set in one call, so the sheet doesn't first come up with the tab
    // of an earlier visit.
    page.show({
      sheet: "speakers",
      speakerGroup: teamVoiceName ? ownGroup : (group?.id ?? ownGroup),
      openSpeaker: speakerId,
    });
    // Called at each opening, whichever tab is shown first, because the team's tab can be reached
    // from there without coming back through this row.
    onTeamVoices();
  }

  return (
    <Group>
      <Row
        title={name}
        label="选择配音员"
        leading={
          <VoiceFace name={name}>
            {!teamVoiceName && <OrlimCover url={speaker?.avatar} height={42} />}
          </VoiceFace>
        }
        onPress={open}
      />
    </Group>
  );
}

function Sound({ page, service }: PhotoAvatarPartProps) {
  // With a sound in the form the row carries its name and a hint that it can be replaced; without
  // one it asks for a sound and has no note. Pressing opens the same sheet either way.
  const audio = useStore(service.flow.store, ({ form }) => form.audio);
  return (
    <Group>
      <Row
        icon="upload"
        title={audio?.name ?? "添加音频"}
        label="添加音频"
        note={audio && "点按更换"}
        onPress={() => page.openSheet("audio")}
      />
    </Group>
  );
}

function Foot({ page, service, onBilling }: PhotoAvatarPartProps & { onBilling(): void }) {
  // Shown in place of the service's error as long as it isn't empty.
  const message = useStore(page.store, (state) => state.message);
  const { isAtWork, isPending, error, onGenerate } = service;
  function generate() {
    page.stop();
    // Emptied before generating starts, or an old message would cover an error that comes of it.
    page.say("");
    onGenerate();
  }
  return (
    <View style={styles.foot}>
      <Notice text={message || error} />
      {isPending && <Notice kind="info" text="有任务尚未完成，点“立即生成”查看" />}
      <CostRules title="✦ 消耗规则" onBilling={onBilling} />
      <Button kind="main" title="立即生成" isAtWork={isAtWork} onPress={generate} />
    </View>
  );
}

const styles = StyleSheet.create({
  header: { paddingHorizontal: 12 },
  light: { position: "absolute", top: 0, right: 0, left: 0, height: 430, pointerEvents: "none" },
  // The carousel keeps some room for the card that stands aslant.
  column: { gap: 14, marginTop: -10, paddingHorizontal: 16 },
  modes: { flexDirection: "row", gap: 8 },
  mode: { flex: 1 },
  foot: { gap: 8, paddingHorizontal: 12, paddingBottom: 12 },
});
