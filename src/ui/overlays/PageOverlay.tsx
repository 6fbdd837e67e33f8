import { type ComponentProps, type ReactNode, useRef } from "react";
import { Modal } from "react-native";
import { SystemBars } from "@/platform/SystemBars";
import { windowAnimation } from "@/platform/windowAnimation";
import { mediaViewport } from "../mediaViewport";
import { ListPage, Page } from "../Page";
import { SafePage } from "../SafePage";
import { useTheme } from "../theme";
import { useGoneWindow } from "./goneWindows";

interface SlidingProps {
  visible: boolean;
  onBack?(): void;
}

/** A page that slides over another one. The back button closes it too. */
export const PageOverlay = ({
  visible,
  ...page
}: SlidingProps & Omit<ComponentProps<typeof Page>, "place">) => (
  <Sliding visible={visible} onBack={page.onBack}>
    <Page {...page} />
  </Sliding>
);

interface ListProps<Entry> extends Omit<ComponentProps<typeof ListPage<Entry>>, "place"> {
  /** An entry that was opened. It stands in place of the list, which is found again where it was left. */
  opened?: ReactNode;
}

/** The same for a list of any length. */
export const ListOverlay = <Entry,>({ visible, ...page }: SlidingProps & ListProps<Entry>) => (
  <Sliding visible={visible} onBack={page.onBack}>
    <ListOrEntry {...page} />
  </Sliding>
);

function ListOrEntry<Entry>({ opened, ...page }: ListProps<Entry>) {
  const place = useRef(0);
  return opened ? <Page {...page}>{opened}</Page> : <ListPage {...page} place={place} />;
}

/** The same for what is a page by itself. */
export function Sliding({ visible, onBack, children }: SlidingProps & { children: ReactNode }) {
  const { isDark, page } = useTheme();
  useGoneWindow(visible);
  return (
    <Modal
      visible={visible}
      animationType={windowAnimation("slide", visible)}
      backdropColor={page}
      onShow={mediaViewport.notify}
      onRequestClose={onBack}
    >
      <SystemBars isDark={isDark} />
      <SafePage>{children}</SafePage>
    </Modal>
  );
}
