import { useEffect, useState } from "react";
import { ActivityIndicator, ScrollView, StyleSheet, View } from "react-native";
import * as v from "valibot";
import { errorText } from "@/core/errorText";
import { RequestError, request } from "@/core/net/accountClient";
import { type RecordOf, reader } from "@/core/records";
import { useWindowSize } from "@/platform/frame";
import { Picture } from "@/platform/Picture";
import { Button } from "@/ui/Button";
import { Popup } from "@/ui/overlays/Popup";
import { usePageWidth } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";

const readProof = reader(
  v.object({
    picture: v.optional(v.pipe(v.string(), v.startsWith("data:image/jpeg;base64,"))),
    text: v.optional(v.string()),
    hasOthers: v.boolean(),
  }),
  "小样暂时没有取到",
);

interface State {
  /** The service has none of such an order. */
  isMissing?: boolean;
  failure?: string;
  proof?: RecordOf<typeof readProof>;
}

const failed = (error: unknown): State =>
  error instanceof RequestError && error.status === 404
    ? { isMissing: true }
    : { failure: errorText(error) };

/** A photo is changed for its proof as it will be for good, and people are found on it first. */
const longest = 120_000;

export type ProofKind = "picture" | "text" | "lyrics";

interface ProofProps {
  quoteToken: string;
  kind: ProofKind;
}

/** What will come of an order, before it is paid: a small picture, how the lines of a text begin, or lyrics. */
export function Proof({ quoteToken, kind }: ProofProps) {
  const [state, setState] = useState<State>({});
  const [wish, setWish] = useState({ isOther: false });
  const { raised } = useTheme();
  // The price below it stays in sight on small phones too.
  const height = Math.min(heights[kind], useWindowSize().height * 0.22);

  useEffect(() => {
    let isWanted = true;
    const show = (next: State) => isWanted && setState(next);
    request("mobile/proof", { quoteToken, ...wish }, longest)
      .then(({ value }) => show({ proof: readProof(value) }))
      .catch((error) => show(failed(error)));
    return () => {
      isWanted = false;
    };
  }, [quoteToken, wish]);

  function ask(isOther: boolean) {
    setState({});
    setWish({ isOther });
  }

  if (state.isMissing) return null;
  return (
    <View style={styles.column}>
      <View style={[styles.box, { height, backgroundColor: raised }]}>
        <Content {...state} kind={kind} onRetry={() => ask(false)} />
      </View>
      <View style={styles.row}>
        <Text kind="note" style={styles.note}>
          {state.proof && notes[kind]}
        </Text>
        {state.proof?.hasOthers && <Button kind="link" title="换一版" onPress={() => ask(true)} />}
      </View>
    </View>
  );
}

function Content({ proof, failure, kind, onRetry }: State & { kind: ProofKind; onRetry(): void }) {
  if (failure)
    return (
      <View style={styles.words}>
        <Text kind="small">{failure}</Text>
        <Button kind="link" title="重新取小样" onPress={onRetry} />
      </View>
    );
  if (!proof) return <Waiting />;
  if (proof.picture) return <ProofPicture address={proof.picture} />;
  return (
    <ScrollView nestedScrollEnabled style={styles.whole} contentContainerStyle={styles.words}>
      <Text accessibilityLabel={kind === "lyrics" ? "整首歌词" : "每行的开头"}>{proof.text}</Text>
    </ScrollView>
  );
}

function Waiting() {
  const { muted } = useTheme();
  return <ActivityIndicator color={muted} accessibilityLabel="正在准备小样" />;
}

/** It fits beside the price; a tap shows it as large as the window has room. */
function ProofPicture({ address }: { address: string }) {
  const [isLarge, setLarge] = useState(false);
  const width = usePageWidth();
  const height = useWindowSize().height * 0.8;
  const close = () => setLarge(false);
  return (
    <>
      <Touch label="放大小样" style={styles.whole} onPress={() => setLarge(true)}>
        <Picture address={address} label="成品小样" fit="contain" style={styles.whole} />
      </Touch>
      <Popup place="middle" visible={isLarge} closeLabel="收起小样" onClose={close}>
        <Touch label="收起大图" onPress={close}>
          <Picture address={address} fit="contain" style={{ width, height }} />
        </Touch>
      </Popup>
    </>
  );
}

const notes = {
  picture: "点小样可放大。确认后得到的就是这一份。",
  text: "每行先看一半，确认后得到这一份的全文。",
  lyrics: "这是整首歌词，确认后就照着它唱。",
};

const heights = { picture: 240, text: 180, lyrics: 240 };

const styles = StyleSheet.create({
  column: { gap: 4 },
  box: { justifyContent: "center", borderRadius: radii.group, overflow: "hidden" },
  whole: { flex: 1 },
  words: { padding: 12 },
  row: { minHeight: 44, flexDirection: "row", alignItems: "center", gap: 8 },
  note: { flex: 1 },
});
