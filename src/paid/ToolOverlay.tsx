import type { ComponentProps } from "react";
import { Modal } from "react-native";
import { mediaViewport } from "@/ui/mediaViewport";
import { orlim } from "@/ui/palettes";
import { SafePage } from "@/ui/SafePage";
import { ToolPage } from "./ToolPage";

interface ToolOverlayProps extends ComponentProps<typeof ToolPage> {
  visible: boolean;
}

/** A page that slides over the page of its tool. The back button closes it too. */
export const ToolOverlay = ({ visible, ...page }: ToolOverlayProps) => (
  <Modal
    visible={visible}
    animationType="slide"
    backdropColor={orlim.page}
    onShow={mediaViewport.notify}
    onRequestClose={page.onBack}
  >
    <SafePage>
      <ToolPage {...page} />
    </SafePage>
  </Modal>
);
