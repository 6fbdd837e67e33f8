import { type ComponentProps, type ReactNode, useRef } from "react";
import { Modal } from "react-native";
import { mediaViewport } from "../mediaViewport";
import { ListPage, Page } from "../Page";
import { SafePage } from "../SafePage";
import { useTheme } from "../theme";

interface SlidingProps {
  visible: boolean;
  onBack?(): void;
}

interface EnteredPageProps extends Omit<ComponentProps<typeof Page>, "place"> {
  /** Shows one entry of a list, which is found again where it was left. */
  isEntry?: boolean;
}

/** A page that slides over another one. The back button closes it too. */
export const PageOverlay = ({ visible, ...page }: SlidingProps & EnteredPageProps) => (
  <Sliding visible={visible} onBack={page.onBack}>
    <EnteredPage {...page} />
  </Sliding>
);

function EnteredPage({ isEntry, ...page }: EnteredPageProps) {
  const list = useRef(0);
  return <Page {...page} place={isEntry ? undefined : list} />;
}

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
