import { registerRootComponent } from "expo";
import { Platform } from "react-native";
import { App } from "@/app/App";

const start = () => registerRootComponent(App);

// React Native's first styles hold one that only another browser knows. To tell where that failed, a browser
// reads whatever is running once more: that shall not be the whole script.
if (Platform.OS === "web") queueMicrotask(start);
else start();
