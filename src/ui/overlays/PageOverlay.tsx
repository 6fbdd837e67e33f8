import type { ComponentProps } from "react";
import { Modal } from "react-native";
import { mediaViewport } from "../mediaViewport";
import { Page } from "../Page";
import { SafePage } from "../SafePage";
import { useTheme } from "../theme";

interface PageOverlayProps extends ComponentProps<typeof Page> {
  visible: boolean;
}

/** A page that slides over another one. The back button closes it too. */
export function PageOverlay({ visible, ...page }: PageOverlayProps) {
  const theme = useTheme();
  return (
    <Modal
      visible={visible}
      animationType="slide"
      backdropColor={theme.page}
      onShow={mediaViewport.notify}
      onRequestClose={page.onBack}
    >
      <SafePage>
        <Page {...page} />
      </SafePage>
    </Modal>
  );
}
