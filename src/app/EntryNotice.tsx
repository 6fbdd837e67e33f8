import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Dialog } from "@/ui/overlays/Dialog";
import type { Shell } from "./shell/shell";

/** Says why a feature did not open. */
export function EntryNotice({ shell }: { shell: Shell }) {
  const { store } = shell;
  const notice = useStore(store, (state) => state.notice);
  const close = () => store.setState({ notice: undefined });
  // It comes when it is needed, so that it lies above whatever else covers the page.
  if (notice === undefined) return null;
  return (
    <Dialog title="暂时无法进入" note={notice} onClose={close}>
      <Button kind="main" title="我知道了" label="关闭功能访问提示" onPress={close} />
    </Dialog>
  );
}
