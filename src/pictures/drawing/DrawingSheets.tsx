/*
 * Turns the sheet named in flow.view into what is shown over the page. Most names stand for
 * content of the common Sheet, but the upload is a page of its own, which watches the same store
 * and opens itself.
 */
import { useStore } from "zustand";
import { Sheet } from "@/ui/overlays/Sheet";
import { Composer } from "./Composer";
import type { DrawingFlow } from "./drawingFlow";
import { ExampleDetail } from "./ExampleDetail";
import { ModelPicker } from "./ModelPicker";
import { ReferenceUpload } from "./ReferenceUpload";
import { StyleAndRatio } from "./StyleAndRatio";

interface DrawingSheetsProps {
  flow: DrawingFlow;
  accountId: string;
  teamId: number;
  onBilling(): void;
}

/** What comes up over the page, one at a time. */
export function DrawingSheets({ flow, accountId, teamId, onBilling }: DrawingSheetsProps) {
  const { sheet, example } = useStore(flow.view);
  // Upload has an entry without content, so every name can be looked up here.
  const contents = {
    composer: <Composer flow={flow} accountId={accountId} teamId={teamId} onBilling={onBilling} />,
    options: <StyleAndRatio flow={flow} />,
    models: <ModelPicker flow={flow} />,
    example: example && <ExampleDetail flow={flow} example={example} />,
    upload: undefined,
  };
  // Without content the Sheet gets no name: this holds for an upload and for an example that isn't
  // set.
  const content = sheet && contents[sheet];
  return (
    <>
      <Sheet
        name={content && sheet}
        closeLabel={sheet === "composer" ? "收起图片描述" : "关闭绘图选项"}
        onClose={() => flow.show(undefined)}
      >
        {content}
      </Sheet>
      <ReferenceUpload flow={flow} accountId={accountId} teamId={teamId} />
    </>
  );
}
