import type { ComponentProps } from "react";
import { View } from "react-native";
import { useStore } from "zustand";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import { BusyLine } from "./BusyLine";
import { ToolNotice } from "./ToolNotice";
import { UsablePicture } from "./UsablePicture";

interface UsableResultProps extends ComponentProps<typeof UsablePicture> {
  flow: ComponentProps<typeof UsablePicture>["flow"] & ComponentProps<typeof ToolNotice>["flow"];
  view: { isOpen: boolean; close(): void };
  title: string;
  backLabel: string;
}

/** The page of a picture that was paid for, from its submission until someone makes use of it. */
export function UsableResult({ view, title, backLabel, ...picture }: UsableResultProps) {
  const { flow } = picture;
  const isPending = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  return (
    <PageOverlay
      visible={view.isOpen && isPending}
      title={title}
      backLabel={backLabel}
      onBack={view.close}
    >
      <View style={{ gap: 12, marginHorizontal: 12 }}>
        <BusyLine flow={flow} />
        <ToolNotice flow={flow} />
      </View>
      <UsablePicture {...picture} />
    </PageOverlay>
  );
}
