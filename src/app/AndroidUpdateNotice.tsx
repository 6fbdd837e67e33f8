import { useEffect, useState } from "react";
import { hasUpdate } from "@/account/update/androidUpdater";
import { Button } from "@/ui/Button";
import { lazyScreen } from "@/ui/lazyScreen";
import { Dialog } from "@/ui/overlays/Dialog";

const AndroidUpdatePanel = lazyScreen(async () => (await import("./later")).AndroidUpdatePanel);

/** Offers a new release once, right after the start. */
export function AndroidUpdateNotice() {
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  useEffect(() => {
    let isShown = true;
    hasUpdate().then((has) => {
      if (isShown) setOpen(has);
    });
    return () => {
      isShown = false;
    };
  }, []);

  return (
    <Dialog visible={isOpen} title="版本更新" onClose={close}>
      <AndroidUpdatePanel />
      <Button kind="link" title="稍后更新" onPress={close} />
    </Dialog>
  );
}
