import { registerRootComponent } from "expo";
import { App } from "@/app/App";

registerRootComponent(App);

// A browser fetches what opens later while the user looks at the first page, so no tap waits for it.
setTimeout(() => import("@/app/later").catch(() => {}), 1000);
