import { useStore } from "zustand";
import { lazyScreen } from "@/ui/lazyScreen";
import { closePage } from "../shell/navigation";
import { open } from "../shell/opening";
import { sync } from "../shell/refresh";
import { openBilling } from "../shell/routing";
import type { Shell } from "../shell/shell";
import { featureRow, features } from "./features";

/** Made once, so that what was open before is there at once. */
const screens = Object.fromEntries(
  Object.entries(features).map(([kind, { load }]) => [kind, lazyScreen(load)]),
);

/** Shows the open feature. Another one is another page, so the inputs of a screen never change. */
export function FeaturePage({ shell }: { shell: Shell }) {
  const feature = useStore(shell.store, ({ openFeature }) => openFeature);
  const accountId = useStore(shell.store, ({ scope }) => scope.accountId);
  if (!feature || accountId === undefined) return null;
  const { billing = "套餐" } = featureRow(feature);
  const Screen = screens[feature.kind];
  return (
    Screen && (
      <Screen
        {...feature}
        accountId={accountId}
        onBack={() => closePage(shell)}
        onBilling={() => openBilling(shell, billing)}
        onChanged={(notice) => {
          if (notice) shell.store.setState({ notice });
          return sync(shell);
        }}
        open={(next) => open(shell, next)}
      />
    )
  );
}
