/*
 * Puts the drawing page together around one flow and one page object, which all its parts share.
 * TemplatePages supplies the template to start from, and the template's id is the key of the view,
 * so another template mounts a new view. The receipt in the flow's store decides between editing,
 * with the composer bar and a blank picture, and the result. Sheets, upload and quote are mounted
 * in both cases.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { PhotoUpload } from "@/paid/PhotoUpload";
import { ModelNotice } from "@/paid/ToolNotice";
import { Arrival } from "@/ui/Arrival";
import { Sheet } from "@/ui/overlays/Sheet";
import { Page } from "@/ui/Page";
import { useFlow } from "@/ui/useFlow";
import { BlankPicture } from "../BlankPicture";
import { TemplateOrders, TemplatePages } from "../TemplateOrders";
import { useUncovered } from "../useUncovered";
import { Composer } from "./Composer";
import { ComposerBar } from "./ComposerBar";
import { DrawingQuote } from "./DrawingQuote";
import { DrawingResult } from "./DrawingResult";
import { createDrawingFlow, type DrawingScope } from "./drawingFlow";
import type { DrawingSeed } from "./drawingForm";
import { createDrawingPage, type DrawingPartProps } from "./drawingPage";
import { drawingRatio, drawingTool } from "./drawingTool";
import { ExampleDetail } from "./ExampleDetail";
import { Inspiration } from "./Inspiration";
import { StyleAndRatio } from "./StyleAndRatio";

interface ImageGenerationScreenProps extends DrawingScope {
  onBack(): void;
  onBilling(): void;
}

/** A drawing from a description, in a style and after a picture of the user's. */
export const ImageGenerationScreen = (props: ImageGenerationScreenProps) => (
  <TemplatePages initial={props.initialTemplate} onBack={props.onBack}>
    {({ template, ...page }) => (
      <DrawingView key={template?.id} {...props} {...page} initialTemplate={template} />
    )}
  </TemplatePages>
);

/**
 * What TemplatePages hands over is spread after the screen's own props, so it wins where both have
 * a name.
 */
interface DrawingViewProps extends ImageGenerationScreenProps {
  open(template: DrawingSeed): void;
}

function DrawingView(props: DrawingViewProps) {
  // The flow is created from the props, the starting template among them.
  const flow = useFlow(() => createDrawingFlow(props));
  // Made once for each mounted view, with the flow and props of its first render. Later props
  // don't reach it, which is why a new template needs a new key.
  const [page] = useState(() => createDrawingPage(flow, props));
  // The receipt, not the task, marks a drawing as pending, so the composer bar goes even before a
  // task is there.
  const isPending = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  // The blank picture takes the ratio from the form and so follows each choice at once.
  const proportionId = useStore(flow.store, ({ form }) => form.proportionId);
  const notice = (
    <View style={styles.notice}>
      <BusyLine flow={flow} />
      <ModelNotice flow={flow} noun="图像" />
    </View>
  );
  // The inspiration strip stays in both cases; the foot is false during a pending drawing, which
  // renders nothing.
  return (
    <Page
      title={drawingTool.title}
      onBack={props.onBack}
      foot={!isPending && <ComposerBar flow={flow} page={page} />}
    >
      <Inspiration page={page} />
      {isPending ? (
        <Arrival isTall>
          {notice}
          <DrawingResult flow={flow} page={page} />
        </Arrival>
      ) : (
        <>
          {notice}
          <TemplateOrders noun="图片" find={flow.templateOrders} onOpen={props.open} />
          <BlankPicture ratio={drawingRatio(proportionId).name} />
        </>
      )}
      <Sheets flow={flow} page={page} onBilling={props.onBilling} />
      <ReferenceUpload flow={flow} page={page} />
      <DrawingQuote flow={flow} />
    </Page>
  );
}

interface SheetsProps extends DrawingPartProps {
  onBilling(): void;
}

/** What comes up over the page, one at a time. */
function Sheets({ flow, page, onBilling }: SheetsProps) {
  // The example travels with the sheet's name in the same store, since its detail can't be drawn
  // without it.
  const { sheet, example } = useStore(page.store);
  // While something covers the page the sheet loses its name but stays noted in page.store, so it
  // can come back afterwards.
  const isUncovered = useUncovered(flow);
  // These are only elements: building them mounts nothing, and just the one that sheet names is
  // handed on below.
  const contents = {
    composer: <Composer flow={flow} page={page} onBilling={onBilling} />,
    options: <StyleAndRatio flow={flow} page={page} />,
    example: example && <ExampleDetail flow={flow} page={page} example={example} />,
  };
  return (
    <Sheet
      name={isUncovered ? sheet : undefined}
      most={0.82}
      closeLabel={sheet === "composer" ? "收起图片描述" : "关闭绘图选项"}
      onClose={() => page.show()}
    >
      {sheet && contents[sheet]}
    </Sheet>
  );
}

/** The form notes the upload, so that a restart doesn't lose it. */
function ReferenceUpload({ flow }: DrawingPartProps) {
  // Undefined when no upload is under way; otherwise the id by which it can be taken up again.
  const pendingId = useStore(flow.store, ({ form }) => form.pendingReferenceUpload);
  return (
    <PhotoUpload
      flow={flow}
      profileId={drawingTool.profileId}
      title="上传图片"
      backLabel="取消上传参考图"
      upload={{
        id: pendingId,
        remember: flow.rememberUpload,
        // Clears the id alone and leaves the reference in the form as it is.
        forget: () => flow.edit({ pendingReferenceUpload: undefined }),
      }}
    />
  );
}

const styles = StyleSheet.create({ notice: { gap: 8, paddingHorizontal: 12 } });
