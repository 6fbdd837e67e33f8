import { registerRootComponent } from "expo";
import { Platform } from "react-native";
import { App } from "@/app/App";

registerRootComponent(App);

// A browser fetches what opens later while the user looks at the first page, so no tap waits for it.
if (Platform.OS === "web") setTimeout(() => import("@/app/later").catch(() => {}), 1000);
