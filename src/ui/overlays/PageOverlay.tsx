import type { ComponentProps, ReactNode } from "react";
import { Modal } from "react-native";
import { mediaViewport } from "../mediaViewport";
import { ListPage, Page } from "../Page";
import { SafePage } from "../SafePage";
import { useTheme } from "../theme";

interface SlidingProps {
  visible: boolean;
  onBack?(): void;
}

/** A page that slides over another one. The back button closes it too. */
export const PageOverlay = ({ visible, ...page }: SlidingProps & ComponentProps<typeof Page>) => (
  <Sliding visible={visible} onBack={page.onBack}>
    <Page {...page} />
  </Sliding>
);

/** The same for a list of any length. */
export const ListOverlay = <Entry,>({
  visible,
  ...page
}: SlidingProps & ComponentProps<typeof ListPage<Entry>>) => (
  <Sliding visible={visible} onBack={page.onBack}>
    <ListPage {...page} />
  </Sliding>
);

/** The same for what is a page by itself. */
export function Sliding({ visible, onBack, children }: SlidingProps & { children: ReactNode }) {
  const theme = useTheme();
  return (
    <Modal
      visible={visible}
      animationType="slide"
      backdropColor={theme.page}
      onShow={mediaViewport.notify}
      onRequestClose={onBack}
    >
      <SafePage>{children}</SafePage>
    </Modal>
  );
}
